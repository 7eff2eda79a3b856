#include "game/data/Configurations.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/TextTools.h"
#include "game/data/SerializeExtensions.h"

namespace Game {

FIELDS(Configurations, Cars, CarClasses, CarUpgrade, CarUpgradeStages, CarLevels, CarUpgradeCards, CarUpgradeCardsCombo,
       CarTechLevels, CarTuningRewards, CarRacingRewards, Brands, ExternalParts, Paints, Vinyls, Stance, Levels,
       Avatars, Resources, ResourcesRecharge, ResourcesDefault, Contracts, DailyReward, Quests, Achievements, TimeTasks,
       Bank, LeagueCratesQueue, LeagueCrates, League, PathToGlory, LuckyCars, RaceModes, Bots, Traffic, Tracks,
       Challenge, Tournament, Career, TestDrive, Donuts, Championship, SeasonRewards, SeriesBots, SeriesMissions,
       SeriesPrizePool, Constants, Localization, Codes, Boosters, MissionsSponsored, TimeSlotsTasks)

template <class T>
static void SortBy(List<Ptr<T>>& list, int T::* number) {
    std::stable_sort(list.begin(), list.end(),
                     [&](const Ptr<T>& a, const Ptr<T>& b) { return (*a).*number < (*b).*number; });
}

template <class Map, class Value>
static void AddOnce(Map& index, const char* list, const std::string& id, const Value& value) {
    if (!index.emplace(id, value).second)
        throw FormatError(std::string("the configuration's list ") + list + " has \"" + id + "\" twice");
}

// Where a screen with a car needs a row that isn't there it gets a plain one, and opens without what that would have
// told.
static void Complete(Configurations& configuration) {
    auto add = [](auto& list, auto row, const std::string& name) {
        Log::Warning("The configuration has no " + name);
        list.push_back(New<decltype(row)>(std::move(row)));
        return list.back();
    };
    if (configuration.Cars.empty()) return;
    if (configuration.CarRacingRewards.empty())
        add(configuration.CarRacingRewards, CarRacingRewardsConfig{.index = 1}, "ranks of cars");
    if (configuration.Brands.empty()) add(configuration.Brands, BrandsConfig(), "brands");
    if (configuration.CarLevels.empty()) {
        CarLevelConfig first;
        first.index = 1;
        add(configuration.CarLevels, first, "levels of cars");
    }
    const CarConfig& any = *configuration.Cars.front();
    if (configuration.TestDrive.empty())
        add(configuration.TestDrive, TestDriveConfig{.nWin = 1, .car = any.id}, "test drives");
    if (configuration.LuckyCars.empty())
        add(configuration.LuckyCars, LuckyCarsConfig{.car = any.blueprintId}, "lucky cars");
    for (auto& car : configuration.Cars) {
        if (!First(configuration.CarClasses, [&](auto& entry) { return entry.id == car->carClass; }))
            add(configuration.CarClasses, CarClassConfig{.id = car->carClass}, "class \"" + car->carClass + "\"");
        if (configuration.Resources_dic.contains(car->blueprintId)) continue;
        ResourceConfig blueprint{.id = car->blueprintId, .type = "blueprint", .rarity = "common"};
        configuration.Resources_dic[car->blueprintId] =
            add(configuration.Resources, blueprint, "resource \"" + car->blueprintId + "\"");
    }
}

Configurations::Configurations() = default;
Configurations::Configurations(const Configurations&) = default;
Configurations::~Configurations() = default;

Ptr<Configurations> Configurations::Load(const std::string& configContents) {
    auto configuration = SerializeExtensions::Deserialize<Configurations>(configContents);
    Optimize(*configuration);
    Complete(*configuration);
    return configuration;
}

// Prizes name a crate as "crate_gold". Some tables still write "crate-gold".
static void UnifyCrate(std::string& prize) {
    if (prize.starts_with("crate-")) prize[prize.find('-')] = '_';
}

// A server's configuration, or the game's copy of it, may be older than this field: there it is the kinds that the last
// league has none of.
static void TellCratesForAllLeagues(Configurations& configuration) {
    auto& crates = configuration.LeagueCrates;
    auto isTold = [](auto& crate) { return crate->isForAllLeagues; };
    if (configuration.League.empty() || std::ranges::any_of(crates, isTold)) return;
    const int last = configuration.League.back()->index;
    for (auto& crate : crates)
        crate->isForAllLeagues =
            !First(crates, [&](auto& other) { return other.type == crate->type && other.leagueIndex == last; });
}

void Configurations::Optimize(Configurations& configuration) {
    TellCratesForAllLeagues(configuration);
    for (auto& challenge : configuration.Challenge) std::ranges::for_each(challenge->prize, UnifyCrate);
    for (auto& step : configuration.PathToGlory) UnifyCrate(step->prize);
    for (auto& car : configuration.Cars) std::ranges::for_each(car->tourPrizes, UnifyCrate);
    for (auto& entry : configuration.Constants)
        if (entry->id == "challenge_prize") UnifyCrate(entry->value);
    SortBy<CarLevelConfig>(configuration.CarLevels, &CarLevelConfig::index);
    SortBy<PlayerLevelConfig>(configuration.Levels, &PlayerLevelConfig::index);
    SortBy(configuration.Career, &CareerConfig::number);
    SortBy(configuration.CarUpgrade, &CarUpgradeConfig::stage);
    SortBy(configuration.Tournament, &TournamentConfig::id);

    configuration.Resources_dic.clear();
    for (auto& entry : configuration.Resources) AddOnce(configuration.Resources_dic, "Resources", entry->id, entry);
    configuration.Cars_dic.clear();
    for (auto& entry : configuration.Cars) AddOnce(configuration.Cars_dic, "Cars", entry->id, entry);
    configuration.Constants_dic.clear();
    for (auto& entry : configuration.Constants)
        AddOnce(configuration.Constants_dic, "Constants", entry->id, entry->value);
    configuration.Constants.clear();

    configuration.Localization_dic.clear();
    for (auto& entry : configuration.Localization)
        if (!entry->id.empty()) configuration.Localization_dic.emplace(ToLower(Trim(entry->id)), entry);
}

const std::string& Configurations::Constant(const std::string& key) const {
    auto found = Constants_dic.find(key);
    if (found == Constants_dic.end()) throw RangeError("the configuration has no constant \"" + key + "\"");
    return found->second;
}
int Configurations::ConstantInt(const std::string& key) const {
    try {
        return ParseInt(Constant(key));
    } catch (const FormatError& error) {
        throw FormatError("constant \"" + key + "\": " + error.what());
    }
}

}  // namespace Game
