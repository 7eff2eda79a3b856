#include "game/garage/CarContextManager.h"

#include "game/data/GlobalData.h"
#include "game/data/UserProfileExtensions.h"

namespace Game {

FIELDS(CarContextManager)

Ptr<CarData> CarContextGlobal::GetCarData() const {
    return First(GlobalData::UserProfile->Cars, [this](const CarData& car) { return car.Model == Source->id; });
}

void CarContextManager::ClearCars() { cars.clear(); }

void CarContextManager::Update(CarContextGlobal& car) {
    car.IsClaimed = static_cast<bool>(car.GetCarData());
    const CarConfig& config = *car.Source;
    int blueprints = UserProfileExtensions::GetResource(*GlobalData::UserProfile, config.blueprintId);
    car.CanClaim =
        !car.IsClaimed && blueprints >= config.blueprintsPerStar[static_cast<size_t>(config.starsDefault - 1)];
}

void CarContextManager::CreateListCars() {
    cars.clear();
    if (!GlobalData::Configurations || !GlobalData::UserProfile) return;
    for (auto& config : GlobalData::Configurations->Cars) {
        if (config->active <= 0) continue;
        auto car = New<CarContextGlobal>();
        car->Source = config;
        Update(*car);
        cars.push_back(car);
    }
}

void CarContextManager::UpdatePropertiesAllCars() {
    if (cars.empty()) return CreateListCars();
    for (auto& car : cars) Update(*car);
}

}  // namespace Game
