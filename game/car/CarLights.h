#pragma once

#include "engine/core/AnimationCurve.h"
#include "engine/draw/LensFlare.h"
#include "game/data/CarVisualSettings.h"
#include "game/presentation/CarElementInfo.h"

namespace Game {

class Car;
class MultiplerLightEvent;
class NitroActiveEvent;

// How a lamp's halo looks from afar and from aside.
struct CarLightsDataAsset {
    AnimationCurve headlightDistCurve, rearlightDistCurve;    // brightness by the camera's distance in metres
    AnimationCurve headlightAngleCurve, rearlightAngleCurve;  // what it loses by the degrees off its direction
    TYPE(CarLightsDataAsset)
};

// A car's lights: halos of the lamps, their light on the ground and ahead, the glow in them, and trails behind them.
// The player's settings, and what the car's place asks for, switch them.
class CarLights : public Component {
public:
    float multiplerF = 0.5f, multiplerR = 1;  // brightness
    CarLightTypes carLightType = CarLightTypes::All;
    CarLightMode carLightMode = CarLightMode::All;

    virtual void Init(const Ptr<Car>& car);
    void SetTypes(CarLightTypes types);  // switches on these, and the others off
    void SetHeadlightsActive() { SetFlaresActive(headlights, CarLightTypes::Headlight); }
    void SetRearlightsActive() { SetFlaresActive(rearlights, CarLightTypes::Rearlight); }
    void SetParkingLightdActive();
    void SetFakeLightsActive();  // on the ground

    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(CarLights, Component)

protected:
    Weak<Car> car;

private:
    struct Flare {
        Ref<LensFlare> halo;
        float brightness;  // its own
    };
    using Flares = std::vector<Flare>;
    bool Shows(CarLightTypes type, CarLightMode mode) const;
    Flares SetupFlares(Car& of, CarElementType type, const char* prefab) const;
    void SetFlaresActive(const Flares& flares, CarLightTypes type) const;
    void SetupTrailLights(const Ptr<Car>& of) const;
    void ApplySettings();

    Flares headlights, rearlights;
    Ref<SceneObject> lightProjectorGO, lightGroundGO;
    Ptr<CarLightsDataAsset> data;
};

// In a race: brighter behind while it brakes.
class RaceCarLights : public CarLights {
public:
    void Init(const Ptr<Car>& car) override;
    TYPE_OF(RaceCarLights, CarLights)

private:
    void OnMultipler(const MultiplerLightEvent& event);
};

// Behind a rear lamp: grows while nitro burns.
class LightsTrail : public Component {
public:
    void Init(const Ptr<Car>& car);
    void OnFixedStep() override;
    TYPE_OF(LightsTrail, Component)

private:
    void OnNitro(const NitroActiveEvent& event);
    float currentDistance = 0, desiredDistance = 0;  // seconds of the way that it shows
};

}  // namespace Game
