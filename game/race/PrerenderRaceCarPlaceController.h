#pragma once

#include "engine/draw/Camera.h"
#include "game/car/RacePrerenderCar.h"
#include "game/presentation/PrerenderSpawnerDataAsset.h"
#include "game/rules/RaceData.h"

namespace Game {

// Photographs the cars of a race, for the card that introduces it: on the stage of the hub, or on the road of a race
// that is loaded.
class PrerenderRaceCarPlaceController : public Component {
public:
    static constexpr const char* ScreenshotKey = "SplashScreenshot";  // of the latest picture in the cache

    std::string asset;  // a PrerenderSpawnerDataAsset
    Ref<Camera> camera;
    List<Ptr<RacePrerenderCar>> cars;  // the player's first, then the rivals in their order

    Task<> Shot(Ptr<RaceData> race);  // nothing for a race that asks for no picture

    // The steps of a shot, for whoever authors set-ups.
    void Use(const PrerenderSpawnerData& setup) { prerender = New<PrerenderSpawnerData>(setup); }
    bool SetPrerenderName(const std::string& name);                           // false when nothing has this name
    const Ptr<PrerenderSpawnerData>& Prerender() const { return prerender; }  // the one in use
    void SpawnCars(const RaceData& race);
    void UpdatePositions();
    void UpdateCamera();
    float CameraFOV() const;  // the set-up's, of the camera as it looks now
    void CleanCars();

    void OnDisabled() override { CleanCars(); }
    TYPE_OF(PrerenderRaceCarPlaceController, Component)

private:
    float Widening() const;
    void FindPlace();
    void SpawnCar(const Ptr<CarData>& data, const std::string& name, float vinylScale);
    void SpawnTemplates();
    Ptr<PrerenderSpawnerData> prerender;
};

}  // namespace Game
