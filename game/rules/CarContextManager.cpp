#include "game/rules/CarContextManager.h"

#include <algorithm>
#include <tuple>

#include "engine/core/Format.h"
#include "engine/input/Device.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/RankRules.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(CarContextManager)

Ptr<CarData> CarContextGlobal::GetCarData() const { return UserProfileExtensions::GetCar(User(), Source->id); }

Ptr<CarData> CarContextGlobal::GetShownCar() const {
    Ptr<CarData> own = GetCarData();
    return own ? own : CarBuilding::ToShowcaseCarData(*Source);
}

std::string CarContextGlobal::BlueprintsHint() const {
    return BlueprintsNeed > 0 ? std::to_string(BlueprintsHave) + "/" + std::to_string(BlueprintsNeed) : "MAX";
}
float CarContextGlobal::BlueprintsProgress() const {
    if (BlueprintsNeed <= 0) return 0;  // nothing is left to collect
    return Clamp01(static_cast<float>(BlueprintsHave) / static_cast<float>(BlueprintsNeed));
}

int IndexOf(const List<Ptr<CarContextGlobal>>& cars, const std::string& model) {
    auto found = std::ranges::find_if(cars, [&](auto& car) { return car->Source->id == model; });
    return found == cars.end() ? -1 : static_cast<int>(found - cars.begin());
}

void CarContextManager::ClearCars() {
    cars.clear();
    Console::Log("[CarContextManager] the list of cars is cleared");
}

void CarContextManager::Update(CarContextGlobal& car) {
    const CarConfig& config = *car.Source;
    Ptr<CarData> own = car.GetCarData();
    car.IsClaimed = static_cast<bool>(own);
    car.cog = own ? CarDataExtensions::GetCog(own, true)
                  : CarDataExtensions::CalculateCog(config, config.starsDefault, List<Ptr<CarCardData>>());
    car.BlueprintsHave = UserProfileExtensions::GetResource(User(), config.blueprintId);
    car.BlueprintsNeed = CarUtils::GetBlueprintsNeed(config);
    bool isEnough = car.BlueprintsNeed > 0 && car.BlueprintsHave >= car.BlueprintsNeed;
    car.CanClaim = !own && isEnough;
    car.CanStarsUpgrade = own && isEnough;
    car.IsRankWaiting = own && RankRules::CountWaiting(*own) > 0;
    car.CanTechInstallCount = car.CanTechUpgradeCount = 0;
    for (int slot = 0; own && slot < own->UpgradeCards.Count(); ++slot)
        (own->UpgradeCards[slot].empty() ? car.CanTechInstallCount : car.CanTechUpgradeCount) +=
            !UpgradeRules::GetWaitingCards(*own, slot).empty();
}

void CarContextManager::CreateListCars() {
    cars.clear();
    if (!GlobalData::Configurations || !GlobalData::UserProfile) return;
    const double began = Device::SecondsSinceStart();
    for (auto& config : GlobalData::Configurations->Cars) {
        if (config->active <= 0) continue;
        auto car = New<CarContextGlobal>();
        car->Source = config;
        Update(*car);
        cars.push_back(car);
    }
    Console::Log(Format("[CarContextManager] cars listed in {0:0.000}s", Device::SecondsSinceStart() - began));
}

void CarContextManager::UpdatePropertiesAllCars() {
    if (cars.empty()) return CreateListCars();
    for (auto& car : cars) Update(*car);
}

void CarContextManager::UpdatePropertiesCar(const std::string& id) {
    if (Ptr<CarContextGlobal> car = GetCarGlobal(id)) return Update(*car);
    Console::Warning("[CarContextManager] there is no car " + id);
}

Ptr<CarContextGlobal> CarContextManager::GetCarGlobal(const std::string& id) {
    if (cars.empty()) CreateListCars();
    return First(cars, [&](auto& car) { return car.Source->id == id; });
}

int CarContextManager::CountWaiting(const std::string& except) const {
    return static_cast<int>(
        std::ranges::count_if(cars, [&](auto& car) { return car->Source->id != except && car->IsWaiting(); }));
}

// Crates bring blueprints and cards, and money decides what can be done with them.
bool CarContextManager::DependsOn(const std::string& resource) {
    using namespace ResourceTypeConstants;
    auto config = ConfigurationsExtensions::GetConfiguration(ResourceItem(resource, 1));
    return config && (config->type == BLUEPRINT || config->type == UPGRADE_CARD || config->type == CURRENCY);
}

void CarContextManager::SortCarsList() {
    UpdatePropertiesAllCars();
    Ptr<LeagueConfig> league = LeagueUtils::GetCurrentLeague();
    auto place = [own = league ? league->index : 0](const Ptr<CarContextGlobal>& car) {
        int lock = car->Source->leagueLock;
        if (car->IsClaimed) return std::tuple(-1, -car->cog);
        return std::tuple(lock <= own ? 0 : lock, car->cog);
    };
    std::ranges::stable_sort(cars, {}, place);
}

}  // namespace Game
