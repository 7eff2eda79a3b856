#include "game/data/ProfileRaces.h"

namespace Game {

FIELDS(ChampionshipSaveData, start, time, best, car, cards)
FIELDS(SeasonAccountData, Season, Left, IsPaid, Values)
FIELDS(SeasonRecordsData, LastSeasonUpdated, Accounts, GarageCogSeasonParticipated, CarCogSeasonParticipated,
       LeaguePointsSeasonParticipated, ChampPointsSeasonParticipated, ExperienceSeasonParticipated)
FIELDS(SeriesProgressData, Wins, Chapter, ResetWins)
FIELDS(RaceUnderwayData, Origin, Paid)
FIELDS(SeriesCarRewardData, CarModel, ClaimedRewards, Started, Rating, FinishCounter)
FIELDS(TuningData, CarModel, TuningPoints)
FIELDS(TournamentData, IsStarted, NeedRestart, DateLastStarted, TournamentID, UsedCars, UsedUCards, lastUCardsSet,
       Progress, Lose)
FIELDS(PvpSlot, slot, carData, name, playerID, avatar, flag, level, pvp_points, raceType, rate)

void TournamentData::Reset() {
    UsedUCards.clear();
    UsedCars.clear();
    IsStarted = false;
    Progress = 0;
}

}  // namespace Game
