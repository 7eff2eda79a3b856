#include "game/data/ProfileData.h"

namespace Game {

FIELDS(ProfileData, IdRelease, IdDebug, Created, Updated, IsClockBehind, UtcOffsetUpdated, UtcOffset,
       LastGameClientVersion, Flag, Nickname, SocialAccounts, TutorialProgress, TestDriveProgress, RewardedAdsTimesDay,
       ActiveCarModel, PassiveCarRewardTimer, PassiveCarRewardTimerInitialized, Resources, CarUpgradeCards,
       ReservedPrizes, ResourcesTimers, Boosters, LeagueMarket, Contracts, DailyReward, LastRaceOrigin, ShownRaceOrigin,
       MissionsSponsored, EventLuckyChipsLastDate, EventLuckyChipsProgress, DailyWinsTotal, LastEventDailyUpdate,
       LastEventDailyWinsClaim, SeasonRecords, ChallengesProgress, LastChallengeUpdate, ChallengesComplete,
       ChampionshipSave, ChampionshipLastID, ChampionshipLastUpdate, ChampionshipLastUCardsSet,
       (CurrentTournamentID, EmptyText()), LastTournamentUpdate, SeriesTournaments, PvpSlots, PvpLastUpdate,
       PvpLastSlot, PvpWins, Codes, TimeTasks, TimeSlotsTasks, LeagueCrateDailyLastTimeOpen, CrateCrown, CrateSlots,
       CrateStaticSlots, LeagueCratesNumber, ClaimedLeagueNonPeriodCrates, TracksRace, TracksGhostrun, TracksTimestrial,
       TracksDrag, TracksDragnrace, TracksDrift, TracksRaceCounter, TracksGhostrunCounter, TracksTimestrialCounter,
       TracksDragCounter, TracksDragnraceCounter, TracksDriftCounter, SeriesDragNRace, SeriesTimeRaces, SeriesDragRaces,
       SeriesDriftRaces, SeriesCrowdRaces, SeriesDonuts, SeriesGhostRaces, SeriesBrakeRaces, RaceUnderway,
       SeriesPrizePoolIndex, OldSeriesPrizePoolIndex, SeriesDonutsLastID, PathToGloryClaimed, SeriesAutoraceResults,
       SeriesCarRewards, CarTunings, Bank, NewCarsPerDayReceived, NewCarsPerDayReceivedUpdated, Achievements,
       CrateQuest, PurchasesAmount)

int ProfileData::GetResource(const std::string& id) { return Resources[id]; }

}  // namespace Game
