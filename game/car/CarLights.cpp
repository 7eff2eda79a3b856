#include "game/car/CarLights.h"

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/LineRenderer.h"
#include "engine/files/JsonFile.h"
#include "game/car/BotCarControl.h"
#include "game/car/Car.h"
#include "game/car/NitroCarModifier.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"
#include "game/presentation/CarEvents.h"
#include "game/presentation/CarMaterials.h"

namespace Game {

FIELDS(CarLightsDataAsset, headlightDistCurve, rearlightDistCurve, headlightAngleCurve, rearlightAngleCurve)
FIELDS(CarLights)
FIELDS(RaceCarLights)
FIELDS(LightsTrail)

void CarLights::OnCreated() { Listen(EventManager::Instance(), SettingsChangedEvent::ID, &CarLights::ApplySettings); }

void CarLights::Init(const Ptr<Car>& of) {
    const CarVisualSettings& settings = of->carDefaultSettings;
    car = of;
    multiplerF = settings.multiplerLightF;
    multiplerR = settings.multiplerLightR;
    carLightType = settings.carLightType;
    carLightMode = settings.carLightMode;
    data = New<CarLightsDataAsset>(ReadJsonFile<CarLightsDataAsset>("Configs/Lights/CarLightsData"));
    headlights = SetupFlares(*of, CarElementType::headlight, "HeadlightFlare");
    rearlights = SetupFlares(*of, CarElementType::rearlight, "RearlightFlare");
    lightProjectorGO =
        ResourcesManager::InstantiateCachePrefab(*of->sceneObject, "Prefabs/Projectors/{0}", "CarLights");
    lightGroundGO = ResourcesManager::InstantiateCachePrefab(*of->sceneObject, "Prefabs/VFX/{0}", "CarLightGround");
    if (!dynamic_cast<BotCarControl*>(of->controlComp.Get())) SetupTrailLights(of);
    ApplySettings();
}

CarLights::Flares CarLights::SetupFlares(Car& of, CarElementType type, const char* prefab) const {
    Flares flares;
    for (auto& element : of.elements) {
        if (element->ElementType() != type || !element->sceneObject) continue;
        auto& halo =
            ResourcesManager::InstantiateCachePrefab(*element->sceneObject, "Prefabs/VFX/{0}", prefab).Get<LensFlare>();
        flares.push_back({halo, halo.Brightness()});
    }
    return flares;
}

void CarLights::SetupTrailLights(const Ptr<Car>& of) const {
    for (auto& lamp : rearlights)
        ResourcesManager::InstantiateCachePrefab(*lamp.halo->Object().Parent(), "Prefabs/VFX/{0}", "Trail")
            .Get<LightsTrail>()
            .Init(of);
}

// --------------------------------------------------------------------------------------------------------- on and off

bool CarLights::Shows(CarLightTypes type, CarLightMode mode) const {
    bool isOff = GlobalData::GameSettings && GlobalData::GameSettings->CarLightMode == CarLightSettingsMode::Off;
    return !isOff && Has(carLightType, type) && Has(carLightMode, mode);
}

void CarLights::SetTypes(CarLightTypes types) {
    carLightType = types;
    ApplySettings();
    OnFrame();  // at once as bright as they are from here, not one frame at their full strength
}

void CarLights::ApplySettings() {
    SetHeadlightsActive();
    SetRearlightsActive();
    SetParkingLightdActive();
    SetFakeLightsActive();
}

void CarLights::SetFlaresActive(const Flares& flares, CarLightTypes type) const {
    for (auto& lamp : flares)
        if (lamp.halo) lamp.halo->Object().SetActive(Shows(type, CarLightMode::LensFlare));
}

void CarLights::SetParkingLightdActive() {
    Ptr<Car> of = car.Lock();
    if (!of || !of->materials.contains(CarMaterialType::lights)) return;
    auto lights = Cast<CarMaterialLights>(of->materials.at(CarMaterialType::lights));
    lights->IsGlow = Shows(CarLightTypes::ParkingLight, CarLightMode::Glow);
    lights->Apply();
}

void CarLights::SetFakeLightsActive() {
    bool isHigh = GlobalData::GameSettings && GlobalData::GameSettings->CarLightMode == CarLightSettingsMode::High;
    if (lightGroundGO) lightGroundGO->SetActive(Shows(CarLightTypes::Headlight, CarLightMode::Ground));
    if (lightProjectorGO)
        lightProjectorGO->SetActive(isHigh && Shows(CarLightTypes::Headlight, CarLightMode::Projector));
}

// -------------------------------------------------------------------------------------------------------- every frame

void CarLights::OnFrame() {
    auto* camera = Camera::Main();
    if (!camera || !Has(carLightMode, CarLightMode::LensFlare)) return;
    auto show = [eye = camera->Object().Position()](const Flares& flares, float multipler,
                                                    const AnimationCurve& distance, const AnimationCurve& angle) {
        for (auto& lamp : flares) {
            if (!lamp.halo) continue;
            Vector3 way = eye - lamp.halo->Object().Position();
            float lost = angle.Evaluate(Angle(lamp.halo->Object().ForwardAxis(), way));
            lamp.halo->SetBrightness((1 - lost) * lamp.brightness * multipler * distance.Evaluate(Length(way)));
        }
    };
    if (Has(carLightType, CarLightTypes::Headlight))
        show(headlights, multiplerF, data->headlightDistCurve, data->headlightAngleCurve);
    if (Has(carLightType, CarLightTypes::Rearlight))
        show(rearlights, multiplerR, data->rearlightDistCurve, data->rearlightAngleCurve);
}

// --------------------------------------------------------------------------------------------------------- in a race

void RaceCarLights::Init(const Ptr<Car>& of) {
    CarLights::Init(of);
    Listen(*of, MultiplerLightEvent::ID, &RaceCarLights::OnMultipler);
}
void RaceCarLights::OnMultipler(const MultiplerLightEvent& event) {
    if (event.MultiplerF >= 0) multiplerF = event.MultiplerF;
    if (event.MultiplerR >= 0) multiplerR = event.MultiplerR;
}

void LightsTrail::Init(const Ptr<Car>& car) {
    Object().Get<TrailRenderer>().time = 0;
    Listen(*car, NitroActiveEvent::ID, &LightsTrail::OnNitro);
}
void LightsTrail::OnNitro(const NitroActiveEvent& event) {
    constexpr float MAX_DIST = 0.15f;
    desiredDistance = event.Active ? MAX_DIST : 0;
}
void LightsTrail::OnFixedStep() {
    constexpr float Dampening = 8, Near = 0.0005f;
    if (currentDistance == desiredDistance) return;
    currentDistance = Lerp(currentDistance, desiredDistance, Time::FixedStep() * Dampening);
    if (std::abs(currentDistance - desiredDistance) < Near) currentDistance = desiredDistance;
    Object().Get<TrailRenderer>().time = currentDistance;
}

}  // namespace Game
