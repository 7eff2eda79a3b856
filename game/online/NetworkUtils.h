#pragma once

#include "engine/core/List.h"
#include "engine/core/Pointers.h"
#include "engine/core/Task.h"
#include "game/Game.h"
#include "game/online/NetworkMessages.h"

namespace Game {
struct RaceMember;
}

// What the screens ask of the backend. The player stays in front of a dialog until it answers.
namespace Game::NetworkUtils {

// For all who ask. The log tells under the asker's name how long the step took.
template <class T>  // until there is an answer
Task<Ptr<T>> Ask(Ptr<Request> request, std::string step, std::string asker = "NetworkUtils");
template <class T>  // none, after a dialog, when it failed
Task<Ptr<T>> AskOnce(Ptr<Request> request, std::string step, std::string asker = "NetworkUtils");
Task<> ShowError(std::string dialog);  // above everything, until it is closed or the task stops

Task<> UpdateTime();  // sets the game's clock; nothing while the game is played offline
// Cars of other players with about as many league points; none while the game is played offline.
Task<List<Ptr<RaceMember>>> GetSeriesRivals();
Task<> GenerateSeriesRivalsOnline();  // these, and made-up ones where they don't suffice

}  // namespace Game::NetworkUtils
