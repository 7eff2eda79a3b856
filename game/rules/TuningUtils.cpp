#include "game/rules/TuningUtils.h"

#include <algorithm>
#include <utility>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/Goods.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::TuningUtils {

TuningData& GetTuningData(const std::string& model) {
    List<Ptr<TuningData>>& all = Profile().CarTunings;
    if (auto data = First(all, [&](auto& entry) { return entry.CarModel == model; })) return *data;
    all.push_back(New<TuningData>());
    all.back()->CarModel = model;
    SaveGame();
    return *all.back();
}

int GetTuningPoints(const std::string& model) { return GetTuningData(model).TuningPoints; }

Ptr<CarTuningRewardsConfig> GetTuningLevelConfig(const CarData& car) {
    int points = GetTuningPoints(car.Model);
    Ptr<CarTuningRewardsConfig> reached;
    for (const auto& level : GlobalData::Configurations->CarTuningRewards)
        if (level->tuningPointsMin <= points) reached = level;
    return reached;
}

std::string GetPrize(const std::string& model, int stage) {
    const List<std::string>& prizes = GlobalData::Configurations->Cars_dic.at(model)->cogUpgradePrizes;
    return stage < 2 || prizes.empty() ? "" : prizes[std::min(stage - 2, prizes.Count() - 1)];
}

void AddTuningPoints(const std::string& model, int points) {
    TuningData& data = GetTuningData(model);
    bool isVip = UserProfileExtensions::IsSubscriptionActive(User());
    int before = data.TuningPoints, after = before + points;
    Goods prizes;
    for (auto& stage : GlobalData::Configurations->CarTuningRewards) {
        if (stage->tuningPointsMin <= before || stage->tuningPointsMin > after) continue;
        for (const std::string& prize : {GetPrize(model, stage->index), isVip ? stage->prizeVip : ""})
            if (!prize.empty()) prizes += FindPrize(prize, *LeagueUtils::GetCurrentLeague());
        prizes.reason =
            LocalizationManager::Get("tuning_stage", LocalizationManager::Get(model), stage->tuningPointsMin);
    }
    auto mark = [&] { data.TuningPoints = after; };
    if (prizes.Give(mark)) return;
    mark();  // no stage was reached
    SaveGame();
}

void Watch(const CarData& car) {
    auto& watched = User().watchedCogs;
    if (!watched.contains(car.Model)) watched[car.Model] = CarDataExtensions::GetCog(car, true);
}

void Compare(const CarData& car) {
    Watch(car);
    int now = CarDataExtensions::GetCog(car, true);
    int gain = now - std::exchange(User().watchedCogs[car.Model], now);
    if (gain > 0) AddTuningPoints(car.Model, gain);
}

}  // namespace Game::TuningUtils
