#pragma once

#include "engine/core/List.h"
#include "engine/core/Pointers.h"
#include "engine/core/Task.h"
#include "game/Game.h"
#include "game/online/NetworkMessages.h"

namespace Game {
struct CarData;
struct RaceMember;
class RequestHandler;
}  // namespace Game

// What the screens ask of the backend. The player stays in front of a dialog until it answers.
namespace Game::NetworkUtils {

// The request once it is over. What is dropped, since the player left the game for a moment, is asked again.
Task<Ptr<RequestHandler>> Send(Ptr<Request> request);

// For all who ask. The log tells under the asker's name how long the step took.
template <class T>  // until there is an answer
Task<Ptr<T>> Ask(Ptr<Request> request, std::string step, std::string asker = "NetworkUtils");
template <class T>  // none, after a dialog, when it failed
Task<Ptr<T>> AskOnce(Ptr<Request> request, std::string step, std::string asker = "NetworkUtils");
template <class T>  // until there is one, or the player has enough of a server that gives none: the game goes on then
Task<Ptr<T>> AskOrLeave(Ptr<Request> request, std::string step);
// Above everything, until it is closed or the task stops. False when the player doesn't want to try again: he is asked
// only where something goes on without the answer.
Task<bool> ShowError(std::string dialog, bool canLeave = false);

// Sets the game's clock, which goes on without an answer. Nothing while the game is played offline.
Task<> UpdateTime();
// Cars of other players with about as many league points; none while the game is played offline.
Task<List<Ptr<RaceMember>>> GetSeriesRivals();

// Leaderboards, from the server or, without one, from the game's own.
constexpr int TopPlayersPlatformFilter = 0;  // all of them
bool HasBoards();
// None when the player has enough of a server that doesn't answer; empty where there are no boards.
Task<Ptr<ResponseTopPlayers>> GetTopPlayers(std::string board, int count, bool ascending);
template <class T>  // SeasonDefaultTopHeavyData or ChampionshipDailyTopHeavyData; none when there is nothing to read
Task<Ptr<T>> GetTopPlayerHeavyData(std::string board, std::string playerId);
// Uploads: nobody waits for them. Of a championship the run that began last.
void UpdateTopPlayerChampTime(const std::string& championship, float seconds, const Ptr<CarData>& car);
// His best run isn't on its board: the upload never arrived.
bool IsChampTimeLost(const Ptr<ResponseTopPlayers>& board, float best);
// What has changed and isn't there yet, first of the season that is over.
void UpdateTopPlayerSeasonRanks();

}  // namespace Game::NetworkUtils
