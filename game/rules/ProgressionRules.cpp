#include "game/rules/ProgressionRules.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"
#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/SeasonBoards.h"

namespace Game::ProgressionRules {

Ptr<CarTechLevelsConfig> GetTechLevelConfig(const CarData& car) {
    return GetTechLevelConfig(CarDataExtensions::GetCog(car));
}
Ptr<CarTechLevelsConfig> GetTechLevelConfig(int cog) {
    Ptr<CarTechLevelsConfig> reached;
    for (const auto& level : GlobalData::Configurations->CarTechLevels)
        if (level->cogMin <= cog) reached = level;
    return reached;
}
float GetTechLevelProgress(int cog) {
    int from = 0;
    for (const auto& level : GlobalData::Configurations->CarTechLevels) {
        if (level->cogMin > cog) return static_cast<float>(cog - from) / static_cast<float>(level->cogMin - from);
        from = level->cogMin;
    }
    return 1;
}

namespace {

constexpr int CogWithoutCars = 20;

const List<Ptr<CarData>>& Cars() { return User().Cars; }

int SumOfActiveCars() {
    if (Cars().empty()) return CogWithoutCars;
    int sum = 0;
    for (const auto& car : Cars())
        if (car->IsActive) sum += CarDataExtensions::GetCog(car);
    return sum;
}

int BestCar() {
    Ptr<CarData> best = SeasonBoards::BestCar(User());
    return best ? CarDataExtensions::GetCog(best) : CogWithoutCars;
}

int RoundTo(float value, int unit) { return RoundToInt(value / static_cast<float>(unit)) * unit; }

int AboutTenth(int points) {
    float middle = static_cast<float>(points);
    return static_cast<int>(Random::Range(0.9f * middle, 1.1f * middle));
}

}  // namespace

int GetComplexity(const TimeTasksConfig& config) {
    float sum = static_cast<float>(SumOfActiveCars());
    float low = std::max(config.coefMin * sum, static_cast<float>(BestCar())), high = config.coefMax * sum;
    return RoundTo(Random::Range(std::min(low, high), std::max(low, high)), 10);
}

int GetReward(const TimeTasksConfig& config) {
    float share = static_cast<float>(SumOfActiveCars()) /
                  static_cast<float>(ConfigurationsExtensions::GetConstantInt("timeTasksAllCarsMaxCog"));
    float value = static_cast<float>(config.min) + static_cast<float>(config.max - config.min) * Clamp01(share);
    return RoundTo(value, value > 1000 ? 100 : value > 100 ? 50 : value > 10 ? 5 : 1);
}

List<std::string> GetSlots(const TimeSlotsTasksConfig& config) {
    auto active = std::ranges::count_if(Cars(), [](const auto& car) { return car->IsActive; });
    int count = static_cast<int>(std::ceil(static_cast<float>(active) * config.slotsPercent / 100));
    return List<std::string>(count > config.maxSlots ? std::max(config.maxSlots, 0) : std::max(count, 1));
}

void Restart(TimeTasksData& task, const TimeTasksConfig& config) {
    task.IsConsumed = false;
    task.Updated = GameDateTime::UtcNow();
    task.Cars.clear();
    task.RequiredCog = GetComplexity(config);
    task.Reward = GetReward(config);
}
void Restart(TimeSlotsTasksData& task, const TimeSlotsTasksConfig& config) {
    task.IsConsumed = false;
    task.Updated = GameDateTime::UtcNow();
    task.Cars = GetSlots(config);
}

int GetRatingWin(const LeagueConfig& league) { return AboutTenth(league.ratingWin); }
int GetRatingLose(const LeagueConfig& league) { return AboutTenth(league.ratingLoose); }

List<ResourceItem> GetPrizes(const ChallengeConfig& config) {
    constexpr std::string_view crates = "crate_";
    List<ResourceItem> prizes;
    for (const std::string& text : config.prize) {
        if (!text.starts_with(crates))
            prizes.push_back(ConfigurationsUtils::ParseResource(text));
        else if (auto crate = CratesUtils::GetLeagueCrate(text.substr(crates.size())))
            prizes.emplace_back(crate->id, 1);
    }
    return prizes;
}

}  // namespace Game::ProgressionRules
