#include "game/presentation/PrerenderRaceCarPlaceController.h"

#include <algorithm>
#include <cmath>

#include "engine/files/JsonFile.h"
#include "game/frame/CacheManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/ScreenshotUtils.h"
#include "game/hub/MapMenuCarPlaceController.h"

namespace Game {

FIELDS(PrerenderSpawnerCarParams, position, rotation, carWheelSteerAngle)
FIELDS(PrerenderSpawnerData, names, positionMap, rotationMap, cameraPosition, cameraRotation, cameraFOV, transforms)
FIELDS(PrerenderSpawnerDataAsset, prerenders)
FIELDS(PrerenderRaceCarPlaceController, asset, camera)

Task<> PrerenderRaceCarPlaceController::Shot(Ptr<RaceData> race) {
    auto all = ReadJsonFile<PrerenderSpawnerDataAsset>(asset);
    auto prerender = std::ranges::find_if(
        all.prerenders, [&](auto& entry) { return Extensions::Contains(entry.names, race->prerenderSettings); });
    if (prerender == all.prerenders.end()) co_return;
    Place(*prerender);
    SpawnCar(race->PlayerMember()->CarData, prerender->transforms[0]);
    List<Ptr<RaceMember>> bots = race->BotMembers();
    for (int i = 0; i < bots.Count() && i + 1 < prerender->transforms.Count(); ++i)
        SpawnCar(bots[i]->CarData, prerender->transforms[i + 1]);
    co_await NextFrame();  // wheels and lights take their place
    CacheManager::AddObject(ScreenshotKey, ScreenshotUtils::GetImage(camera));
}

void PrerenderRaceCarPlaceController::Place(const PrerenderSpawnerData& prerender) {
    constexpr float Authored = 16 / 9.f;
    if (MapMenuCarPlaceController::IsInstantiated()) MapMenuCarPlaceController::Instance()->CleanCar();
    Object().SetLocalPosition(prerender.positionMap);
    Object().SetLocalEuler(prerender.rotationMap);
    camera->Object().SetLocalPosition(prerender.cameraPosition);
    camera->Object().SetLocalEuler(prerender.cameraRotation);
    // On squarer screens the cars at the sides shall stay in the picture.
    float widen = std::max(1.f, Authored / camera->Aspect());
    camera->fieldOfView = 2 * glm::degrees(std::atan(std::tan(glm::radians(prerender.cameraFOV) / 2) * widen));
}

void PrerenderRaceCarPlaceController::SpawnCar(const Ptr<CarData>& data, const PrerenderSpawnerCarParams& params) {
    CarVisualSettings settings;
    settings.carLightMode = CarLightMode::LensFlare | CarLightMode::Ground | CarLightMode::Glow;
    settings.multiplerLightF = 0.5f;
    settings.defaultSteerAngle = params.carWheelSteerAngle;
    auto car = Car::Make<GarageCar>(data, settings, Object(), "PrerenderCar");
    car->sceneObject->SetLocalPosition(params.position);
    car->sceneObject->SetLocalEuler(params.rotation);
    cars.push_back(car);
}

void PrerenderRaceCarPlaceController::CleanCars() {
    for (auto& car : cars) car->Destroy();
    cars.clear();
}

}  // namespace Game
