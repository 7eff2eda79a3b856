#pragma once

#include "game/rules/MinigameData.h"
#include "game/rules/RaceData.h"

// Makes the descriptions of races from the player's car, his progress and the configuration: one operation for each way
// to race. The player is always the first member.
namespace Game::RaceGenerators {

using Rivals = List<Ptr<RaceMember>>;

// ----------------------------------------------------------------------------------------------------------- series
// Each of the wins in a row changes the next race of a series. There are three rivals, the weakest first; those that
// the race has no place for stay out. An automatic race is always on the first track.
using Generator = Ptr<RaceData> (*)(const Ptr<CarData>& player, const Rivals& rivals, bool autorace);
Generator OfSeries(RaceOrigin series);  // none for what is no series
bool HasTraffic(RaceOrigin series);     // its next race
Ptr<RaceData> GenerateRaceTimeTrials(const Ptr<CarData>& player, const Rivals& rivals, bool autorace = false);
Ptr<RaceData> GenerateRaceCrowdRaces(const Ptr<CarData>& player, const Rivals& rivals, bool autorace = false);
Ptr<RaceData> GenerateGhostRun(const Ptr<CarData>& player, const Rivals& rivals, bool autorace = false);
Ptr<RaceData> GenerateRaceDragRacers(const Ptr<CarData>& player, const Rivals& rivals, bool autorace = false);
Ptr<RaceData> GenerateRaceDriftTrains(const Ptr<CarData>& player, const Rivals& rivals, bool autorace = false);
Ptr<RaceData> GenerateDragNRace(const Ptr<CarData>& player, const Rivals& rivals, bool autorace = false);

// ----------------------------------------------------------------------------------------------------- single races
Ptr<RaceData> GenerateRace(const Ptr<CareerConfig>& career, const Ptr<CarData>& player);  // without its rivals
Rivals GenerateRivals(const CareerConfig& career, const CarData& player);
Ptr<RaceData> GenerateRaceTutorial(const Ptr<CarData>& player);
Ptr<RaceData> GenerateRace(const Ptr<TestDriveConfig>& testDrive);  // empty when there is no such car
Ptr<RaceData> GenerateRaceBrake(const Ptr<CarData>& player);
Ptr<DonutsConfig> GetDonutsStage();    // that the player has reached by his wins
Ptr<DonutsData> GenerateRaceDonuts();  // of that stage
CarFilter GenerateFilterDonuts();      // cars that may run them
Ptr<RaceData> GenerateDebugRace(const std::string& trackId, const Ptr<CarData>& player, const List<std::string>& bots);

// ------------------------------------------------------------------------------------------------------ competition
Ptr<RaceData> GenerateRace(const Ptr<TournamentConfig>& tournament, const TournamentData& state,
                           const Ptr<CarData>& player);
Rivals GenerateTournamentRivals(const TournamentConfig& tournament, const CarData& player);  // the weakest first
Ptr<RaceData> GenerateChampionshipRace(const ChampionshipConfig& championship, const Ptr<CarData>& player);
Ptr<RaceData> GeneratePvpRace(const PvpSlot& slot, const Ptr<CarData>& player);
Ptr<RaceData> GenerateDuelRace();  // in the player's best car
Ptr<RaceMember> GenerateDuelRival();

// ------------------------------------------------------------------------------------------------- what they share
Ptr<TrackData> GenerateTrackData(const std::string& trackId, RaceOrigin origin);  // no id: the kind's next track
RaceGoal GenerateRaceGoal(const List<std::string>& words);                        // a keyword and its parameters
std::string CheckpointsOf(const RaceGoal& goal);  // their variant on the road, or nothing
void GenerateNitroLanes(RaceData& race, int countLanes, float amount, int pointsInLane);  // evenly along the road
void GenerateChips(RaceData& race, int count);

}  // namespace Game::RaceGenerators
