#pragma once

#include "game/data/ConfigCompetition.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/UserData.h"
#include "game/rules/RaceData.h"

// The rules of tournaments: a run climbs a stage with every win and ends at the player's wish, with the prize of the
// stage reached.
namespace Game::Tournaments {

Ptr<TournamentConfig> ConfigOf(const std::string& id);  // none when the game no longer has it
bool IsToday(const TournamentConfig& config);
bool IsOfToday(const TournamentData& data);
int Stages(const TournamentConfig& config);
int StagesReached(const TournamentConfig& config, const TournamentData& data);
struct Payout {  // of a whole run; the cards as the player's booster makes them
    int silver = 0, cards = 0;
};
Payout PayoutAfter(const TournamentConfig& config, int stages);
void UpdateTournamentsData(ProfileData& profile);  // keeps runs with a win, adds what today brings
bool IsUnlocked(const TournamentConfig& config, const TournamentData& data);  // by level; a run that goes on always is
int CountWaiting();  // runs that go on, and what a car of the player may start today

List<std::string> LastCards(const TournamentData& data, const CarData& car);  // empty places at first

bool IsStartFree(const TournamentData& data);  // the first start of a day
bool CanGoOn(const TournamentConfig& config, const TournamentData& data);
// False, and nothing changes, once its day is over; the second one also without the price.
bool Start(TournamentData& data);
bool StartPaid(TournamentData& data, const ResourceItem& price);
Ptr<LeagueCratesConfig> PrizeOf(const TournamentConfig& config, const TournamentData& data);  // none before a win
// Ends the run and pays for the stage reached. False when there is no prize for it: then the run keeps what it has.
bool Stop(const TournamentConfig& config, TournamentData& data);

// Remembers the cards for the next race; the car keeps its own.
Ptr<RaceData> MakeRace(const Ptr<TournamentConfig>& config, const Ptr<TournamentData>& run, const Ptr<CarData>& car,
                       const List<std::string>& cards);

}  // namespace Game::Tournaments
