#pragma once

#include <functional>

#include "engine/core/DateTime.h"
#include "game/data/ProfileRaces.h"
#include "game/rules/RaceOrigin.h"

namespace Game {
struct RaceMember;
struct RaceMemberParameters;
}  // namespace Game

// Rules of the race series. Each kind counts its wins in a row, which make the rivals stronger: a started race puts
// them at stake, and only a win or a paid retry takes that back.
namespace Game::SeriesUtils {

SeriesProgressData* GetProgress(RaceOrigin origin);  // none for what is no series
// A race begins: from now on the wins of its series are at stake, and what it cost. Called in the step that pays, so
// that every save is right in itself.
void Begin(RaceOrigin origin, const ResourceItem& paid = {});
void End();       // it is booked, or the player left it with the game
void GiveBack();  // the game itself ended it: wins and price are the player's again
void CountWin(SeriesProgressData& series);
void KeepStreak(SeriesProgressData& series);  // a lost race doesn't count: the player paid for another try
// Wins that are still at stake are lost. Never while a race is open or starting: it may still be won.
void Validate(SeriesProgressData& series);
void Validate();  // of all series; and every car has its record for the tour
void ValidateCarPrizes();
void ResetAll();
void ResetSeriesDonutsLastID();

// ----------------------------------------------------------------------------------------------------------- rivals
inline constexpr int botsCount = 3;

// Makes the rivals of the next race, as strong as the league and the wins in a row ask for.
void GenerateSeriesRivals(const Ptr<CarData>& player, RaceOrigin origin);
// Other players, and made-up rivals in cars of their own for the places that are left.
void GenerateSeriesRivalsOnline(const List<Ptr<RaceMember>>& players);
List<Ptr<RaceMember>> HandOutRivals();  // for the next race, the weakest first; none wait afterwards

// In a car that neither the player nor the others drive.
Ptr<RaceMember> GenerateRival(const List<Ptr<RaceMember>>& others);
// All drive the player's car as their league or tournament shapes it, a little better or worse by the wins so far.
void Tune(const List<Ptr<RaceMember>>& rivals, const CarData& player, int wins,
          const std::function<void(RaceMemberParameters&)>& shape);
void SortByCog(List<Ptr<RaceMember>>& rivals);

// ------------------------------------------------------------------------------------------------- season and tours
DateTime GetCurrentSeasonStartTime();  // the last daily reset that fell on a Monday
DateTime GetCurrentSeasonEndTime();    // the first daily reset that falls on a Sunday
// Resource texts by rank of the car; the first rank has none.
List<std::string> GetAllRacingTourPrizes(const std::string& model);
List<std::string> GetAllRacingTourPrizesVIP();
int GetAdditionalRatingPoints(const std::string& model);  // of the tour, for a win

}  // namespace Game::SeriesUtils
