#pragma once

#include <deque>
#include <map>
#include <string>

#include "game/data/ProfileEconomy.h"
#include "game/data/ProfileProgress.h"
#include "game/data/ProfileRaces.h"

template <>
struct Engine::TypeOf<std::deque<bool>> : Engine::ListType<std::deque<bool>> {};

// The player's whole progress but the cars, as the save file holds it. Dates are UTC; the zero date is "never".
namespace Game {

struct ProfileData {
    std::string IdRelease;  // user id on the release backend
    std::string IdDebug;    // and on the debug backend
    DateTime Created = DateTime::UtcNow();
    DateTime Updated;                              // last save, whole seconds
    bool IsClockBehind = false;                    // at this start the device's clock was behind the last save
    DateTime UtcOffsetUpdated;                     // last change of the time zone by the player
    TimeSpan UtcOffset = DateTime::LocalOffset();  // the player's time zone
    int LastGameClientVersion = 0;                 // a * 10000 + b * 100 + c
    std::string Flag;
    std::string Nickname = "NewPlayer";
    SocialAccountsData SocialAccounts;
    TutorialStage TutorialProgress = TutorialStage::FIRST_RACE;
    int TestDriveProgress = 0;
    int RewardedAdsTimesDay = 0;
    std::string ActiveCarModel;  // races, and is shown in the hub
    DateTime PassiveCarRewardTimer;
    bool PassiveCarRewardTimerInitialized = false;

    std::map<std::string, int> Resources;  // amount by resource id
    List<Ptr<CarCardData>> CarUpgradeCards;
    std::map<std::string, int> ReservedPrizes;        // won, not yet handed out
    std::map<std::string, DateTime> ResourcesTimers;  // a unit arrives one regeneration period after it
    List<Ptr<BoosterData>> Boosters;
    MarketData LeagueMarket;
    List<Ptr<ContractData>> Contracts;
    DailyRewardData DailyReward;

    std::string LastRaceOrigin;         // name of the race origin last chosen
    List<std::string> ShownRaceOrigin;  // origins without a new-marker
    List<Ptr<MissionSponsoredData>> MissionsSponsored;
    DateTime EventLuckyChipsLastDate;
    List<int> EventLuckyChipsProgress;
    int DailyWinsTotal = 0;
    DateTime LastEventDailyUpdate;
    DateTime LastEventDailyWinsClaim;
    SeasonRecordsData SeasonRecords;
    int ChallengesProgress = 0;
    DateTime LastChallengeUpdate;
    List<int> ChallengesComplete;

    std::map<std::string, ChampionshipSaveData> ChampionshipSave;  // by championship id
    std::string ChampionshipLastID;
    DateTime ChampionshipLastUpdate;
    List<std::string> ChampionshipLastUCardsSet;
    std::string CurrentTournamentID;
    DateTime LastTournamentUpdate;
    List<Ptr<TournamentData>> SeriesTournaments;
    List<Ptr<PvpSlot>> PvpSlots;
    DateTime PvpLastUpdate;
    Ptr<PvpSlot> PvpLastSlot;  // rival of the race being played
    int PvpWins = 0;
    List<int> Codes;  // promo codes redeemed
    List<Ptr<TimeTasksData>> TimeTasks;
    List<Ptr<TimeSlotsTasksData>> TimeSlotsTasks;

    DateTime LeagueCrateDailyLastTimeOpen;
    CrateCrownData CrateCrown;
    List<Ptr<CrateSlotData>> CrateSlots;
    List<Ptr<CrateStaticSlotData>> CrateStaticSlots;
    int LeagueCratesNumber = 0;              // position in the queue of league crates, from 1
    List<int> ClaimedLeagueNonPeriodCrates;  // positions that later passes skip

    List<std::string> TracksRace, TracksGhostrun, TracksTimestrial, TracksDrag, TracksDragnrace, TracksDrift;
    int TracksRaceCounter = 0, TracksGhostrunCounter = 0, TracksTimestrialCounter = 0;
    int TracksDragCounter = 0, TracksDragnraceCounter = 0, TracksDriftCounter = 0;
    SeriesProgressData SeriesDragNRace, SeriesTimeRaces, SeriesDragRaces, SeriesDriftRaces;
    SeriesProgressData SeriesCrowdRaces, SeriesDonuts, SeriesGhostRaces, SeriesBrakeRaces;
    RaceUnderwayData RaceUnderway;
    int SeriesPrizePoolIndex = 0;
    int OldSeriesPrizePoolIndex = 0;
    int SeriesDonutsLastID = 0;
    List<int> PathToGloryClaimed;
    std::deque<bool> SeriesAutoraceResults;  // true = won; no List, whose bools have no address
    List<Ptr<SeriesCarRewardData>> SeriesCarRewards;
    List<Ptr<TuningData>> CarTunings;

    BankData Bank;
    int NewCarsPerDayReceived = 0;
    DateTime NewCarsPerDayReceivedUpdated;
    List<Ptr<AchievementItem>> Achievements;
    CrateQuestStateData CrateQuest;
    int PurchasesAmount = 0;

    int GetResource(const std::string& id);  // adds a missing id with 0
    TYPE(ProfileData)
};

}  // namespace Game
