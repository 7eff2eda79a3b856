#pragma once

#include <string>
#include <unordered_map>

#include "game/data/ConfigCars.h"
#include "game/data/ConfigCompetition.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ConfigProgression.h"
#include "game/data/ConfigRaces.h"
#include "game/data/ConfigStyling.h"
#include "game/data/ConfigTexts.h"
#include "game/data/ConfigUpgrades.h"

namespace Game {

// Every rule value of the game, one list a kind of record. Nothing changes it after loading: who needs a changed
// record copies it first.
struct Configurations {
    Configurations();  // these three stand in the source file: so many lists are long to compile
    Configurations(const Configurations&);
    ~Configurations();

    List<Ptr<CarConfig>> Cars;
    List<Ptr<CarClassConfig>> CarClasses;
    List<Ptr<CarUpgradeConfig>> CarUpgrade;
    List<Ptr<CarUpgradeStagesConfig>> CarUpgradeStages;
    List<Ptr<CarLevelConfig>> CarLevels;
    List<Ptr<CarUpgradeCardsConfig>> CarUpgradeCards;
    List<Ptr<CarUpgradeComboConfig>> CarUpgradeCardsCombo;
    List<Ptr<CarTechLevelsConfig>> CarTechLevels;
    List<Ptr<CarTuningRewardsConfig>> CarTuningRewards;
    List<Ptr<CarRacingRewardsConfig>> CarRacingRewards;
    List<Ptr<BrandsConfig>> Brands;
    List<Ptr<ExternalPartConfig>> ExternalParts;
    List<Ptr<PaintConfig>> Paints;
    List<Ptr<VinylConfig>> Vinyls;
    List<Ptr<StanceConfig>> Stance;
    List<Ptr<PlayerLevelConfig>> Levels;
    List<Ptr<AvatarConfig>> Avatars;
    List<Ptr<ResourceConfig>> Resources;
    List<Ptr<ResourceRechargeConfig>> ResourcesRecharge;
    List<Ptr<ResourceDefaultConfig>> ResourcesDefault;
    List<Ptr<ContractsConfig>> Contracts;
    List<Ptr<DailyRewardConfig>> DailyReward;
    List<Ptr<QuestsConfig>> Quests;
    List<Ptr<AchievementsConfig>> Achievements;
    List<Ptr<TimeTasksConfig>> TimeTasks;
    List<Ptr<BankConfig>> Bank;
    List<Ptr<LeagueCratesQueueConfig>> LeagueCratesQueue;
    List<Ptr<LeagueCratesConfig>> LeagueCrates;
    List<Ptr<LeagueConfig>> League;
    List<Ptr<PathToGloryConfig>> PathToGlory;
    List<Ptr<LuckyCarsConfig>> LuckyCars;
    List<Ptr<RaceModeConfig>> RaceModes;
    List<Ptr<BotConfig>> Bots;
    List<Ptr<TrafficConfig>> Traffic;
    List<Ptr<TrackConfig>> Tracks;
    List<Ptr<ChallengeConfig>> Challenge;
    List<Ptr<TournamentConfig>> Tournament;
    List<Ptr<CareerConfig>> Career;
    List<Ptr<TestDriveConfig>> TestDrive;
    List<Ptr<DonutsConfig>> Donuts;
    List<Ptr<ChampionshipConfig>> Championship;
    List<Ptr<SeasonRewardsConfig>> SeasonRewards;
    List<Ptr<SeriesBotsConfig>> SeriesBots;
    List<Ptr<SeriesMissionsConfig>> SeriesMissions;
    List<Ptr<SeriesPrizePoolConfig>> SeriesPrizePool;
    List<Ptr<ConstantConfig>> Constants;
    List<Ptr<LocalizationConfig>> Localization;
    List<Ptr<CodesConfig>> Codes;
    List<Ptr<BoosterConfig>> Boosters;
    List<Ptr<MissionSponsoredConfig>> MissionsSponsored;
    List<Ptr<TimeSlotsTasksConfig>> TimeSlotsTasks;

    // Made by Optimize, not part of the document.
    std::unordered_map<std::string, Ptr<CarConfig>> Cars_dic;
    std::unordered_map<std::string, Ptr<ResourceConfig>> Resources_dic;
    std::unordered_map<std::string, std::string> Constants_dic;
    std::unordered_map<std::string, Ptr<LocalizationConfig>> Localization_dic;  // by trimmed lower-case key

    // A constant. Both throw for a missing one, the second also for anything else than a whole number.
    const std::string& Constant(const std::string& key) const;
    int ConstantInt(const std::string& key) const;

    static Ptr<Configurations> Load(const std::string& configContents);  // throws FormatError
    static void Optimize(Configurations& configuration);                 // sorts and indexes
    TYPE(Configurations)
};

}  // namespace Game
