#pragma once

#include "game/data/ConfigCompetition.h"
#include "game/data/ConfigRaces.h"

// Challenges, tournaments and championships have days that go round, from 1 on, anew each year. A day lasts from
// reset to reset.
namespace Game::DayRotation {

int GetMaxRotationDays(const List<Ptr<ChallengeConfig>>& list);
int GetMaxRotationDays(const List<Ptr<TournamentConfig>>& list);
int GetMaxRotationDays(const List<Ptr<ChampionshipConfig>>& list);

List<Ptr<TournamentConfig>> GetCurrentTournaments(const List<Ptr<TournamentConfig>>& list);
List<Ptr<TournamentConfig>> GetTournamentsAtDeltaDay(const List<Ptr<TournamentConfig>>& list, int deltaDays);
// Those that open first come first.
List<Ptr<ChallengeConfig>> GetChallengesAtDeltaDay(const List<Ptr<ChallengeConfig>>& list, int deltaDays);
int GetChallengeUnlockLevel(const ChallengeConfig& challenge);  // of the player
// All of them when any one runs every day.
List<Ptr<ChampionshipConfig>> GetCurrentChampionships(const List<Ptr<ChampionshipConfig>>& list);

}  // namespace Game::DayRotation
