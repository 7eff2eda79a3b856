#pragma once

#include "engine/draw/Camera.h"
#include "game/car/GarageCar.h"
#include "game/presentation/PrerenderSpawnerDataAsset.h"
#include "game/rules/RaceData.h"

namespace Game {

// Photographs the cars of a race on the stage of the hub, for the card that introduces it.
class PrerenderRaceCarPlaceController : public Component {
public:
    static constexpr const char* ScreenshotKey = "SplashScreenshot";  // of the latest picture in the cache

    std::string asset;  // a PrerenderSpawnerDataAsset
    Ref<Camera> camera;

    Task<> Shot(Ptr<RaceData> race);  // nothing for a race that asks for no picture
    void CleanCars();
    void OnDisabled() override { CleanCars(); }
    TYPE_OF(PrerenderRaceCarPlaceController, Component)

private:
    void Place(const PrerenderSpawnerData& prerender);
    void SpawnCar(const Ptr<CarData>& data, const PrerenderSpawnerCarParams& params);
    List<Ptr<GarageCar>> cars;
};

}  // namespace Game
