#include "game/race/PrerenderRaceCarPlaceController.h"

#include <algorithm>
#include <cmath>

#include "engine/files/JsonFile.h"
#include "game/car/CarLights.h"
#include "game/car/MapMenuCarPlaceController.h"
#include "game/car/TrajectoryController.h"
#include "game/frame/CacheManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/ScreenshotUtils.h"
#include "game/presentation/MaskedBlur.h"
#include "game/presentation/ScreenEffects.h"
#include "game/race/RaceController.h"

namespace Game {

FIELDS(PrerenderRaceCarPlaceController, asset, camera)

bool PrerenderRaceCarPlaceController::SetPrerenderName(const std::string& name) {
    auto all = ReadJsonFile<PrerenderSpawnerDataAsset>(asset);
    auto found =
        std::ranges::find_if(all.prerenders, [&](auto& entry) { return Extensions::Contains(entry.names, name); });
    if (found == all.prerenders.end()) return false;
    Use(*found);
    return true;
}

Task<> PrerenderRaceCarPlaceController::Shot(Ptr<RaceData> race) {
    if (!SetPrerenderName(race->prerenderSettings)) co_return;
    FindPlace();
    camera->Object().SetActive(true);  // its effects rest while it does; a cover hides the screen meanwhile
    UpdateCamera();
    SpawnTemplates();
    SpawnCars(*race);
    UpdatePositions();
    co_await NextFrame();  // wheels and lights take their place
    // Lamps shine as the main camera sees them. Any earlier, a flight through the menu would have moved this one.
    camera->Object().tag = "MainCamera";
    for (auto& car : cars) car->sceneObject->Get<CarLights>().OnFrame();
    CacheManager::AddObject(ScreenshotKey, ScreenshotUtils::GetImage(camera));
    camera->Object().SetActive(false);
}

void PrerenderRaceCarPlaceController::FindPlace() {
    if (MapMenuCarPlaceController::IsInstantiated()) {
        MapMenuCarPlaceController::Instance()->CleanCar();
        Object().SetLocalPosition(prerender->positionMap);
        Object().SetLocalEuler(prerender->rotationMap);
    } else if (RaceController::IsInstantiated() && RaceController::Instance()->RaceData()) {
        auto& race = *RaceController::Instance();
        auto place = TrajectoryController::Instance()->CentralTrajectory()->GetTransformByTime(race.GetStartTime());
        race.ClearCars();
        Object().SetPosition(place.position);
        Object().SetRotation(place.rotation);
    }
}

// On squarer screens the cars at the sides shall stay in the picture.
float PrerenderRaceCarPlaceController::Widening() const {
    constexpr float Authored = 16 / 9.f;
    return std::max(1.f, Authored / camera->Aspect());
}

static float Widened(float view, float times) {
    return 2 * glm::degrees(std::atan(std::tan(glm::radians(view) / 2) * times));
}

float PrerenderRaceCarPlaceController::CameraFOV() const {
    return std::round(100 * Widened(camera->fieldOfView, 1 / Widening())) / 100;  // 35 stays 35
}

void PrerenderRaceCarPlaceController::UpdateCamera() {
    const PrerenderSpawnerData& from = *prerender;
    SceneObject& eye = camera->Object();
    eye.SetLocalPosition(from.cameraPosition);
    eye.SetLocalEuler(from.cameraRotation);
    camera->fieldOfView = Widened(from.cameraFOV, Widening());

    auto picture = [](const std::string& name) { return name.empty() ? Ptr<Texture>() : Texture::Load(name); };
    if (auto* blur = eye.Find<FakeDof>()) {
        blur->downsample = from.dofDownsample, blur->blurSize = from.dofBlurSize;
        blur->blurIterations = from.dofBlurIterations, blur->mask = picture(from.dofMask);
    }
    if (auto* blur = eye.Find<MotionBlur>()) {
        blur->downsample = from.mbDownsample, blur->blurSize = from.mbBlurSize;
        blur->blurIterations = from.mbBlurIterations, blur->angle = from.mbAngle;
        blur->depthLevel = from.mbDepthLevel, blur->mask = picture(from.mbMask);
    }
    if (auto* blur = eye.Find<RadialBlur>()) {
        blur->downsample = from.rbDownsample, blur->offset = from.rbOffset, blur->blurStrength = from.rbBlurStrength;
        blur->blurWidth = from.rbBlurWidth, blur->steps = from.rbSteps, blur->mask = picture(from.rbMask);
    }
    if (auto* vignette = eye.Find<Vignette>()) {
        vignette->mode = from.vigMode, vignette->intensity = from.vigIntensity;
        vignette->chromaticAberration = from.vigChromaticAberration;
        vignette->axialAberration = from.vigAxialAberration, vignette->blur = from.vigBlur;
        vignette->blurSpread = from.vigBlurSpread, vignette->blurDistance = from.vigBlurDistance;
        vignette->luminanceDependency = from.vigLuminanceDependency;
    }
    if (auto* grading = eye.Find<Grading>()) {
        grading->quality = from.gradingQuality, grading->amount = from.gradingBlendAmount;
        grading->look = picture(from.gradingLutTexture), grading->second = picture(from.gradingLutBlendTexture);
        grading->mask = picture(from.gradingMaskTexture), grading->usesDepthMask = from.gradingUseDepthMask;
        grading->depthMaskCurve = from.gradingDepthMaskCurve;
    }
}

void PrerenderRaceCarPlaceController::SpawnTemplates() {
    for (const PrerenderSpawnerTemplateData& one : prerender->templates) {
        if (one.templateName.empty()) continue;
        SceneObject& object = ResourcesManager::InstantiatePrefab(Object(), one.templateName);
        object.SetLocalPosition(one.position);
        object.SetLocalEuler(one.rotation);
    }
}

void PrerenderRaceCarPlaceController::SpawnCars(const RaceData& race) {
    SpawnCar(race.PlayerMember()->CarData, "PrerenderPlayerCar", 1);
    for (auto& member : race.BotMembers()) {
        if (cars.Count() >= prerender->transforms.Count()) break;
        SpawnCar(member->CarData, "PrerenderOpponentCar" + std::to_string(cars.Count()), 0.5f);
    }
}

void PrerenderRaceCarPlaceController::SpawnCar(const Ptr<CarData>& data, const std::string& name, float vinylScale) {
    const PrerenderSpawnerCarParams& params = prerender->transforms[cars.size()];
    CarVisualSettings settings;
    settings.carLightMode = static_cast<CarLightMode>(params.carLightMode);
    settings.multiplerLightF = params.lightMultiplerF;
    settings.multiplerLightR = params.lightMultiplerR;
    settings.defaultSteerAngle = params.carWheelSteerAngle;
    settings.defaultSpinStage = params.spinStage;
    settings.vinylTextureScale = vinylScale;
    cars.push_back(Car::Make<RacePrerenderCar>(data, settings, Object(), name));
}

void PrerenderRaceCarPlaceController::UpdatePositions() {
    for (size_t i = 0; i < cars.size() && i < prerender->transforms.size(); ++i) {
        const PrerenderSpawnerCarParams& params = prerender->transforms[i];
        cars[i]->sceneObject->SetLocalPosition(params.position);
        cars[i]->sceneObject->SetLocalEuler(params.rotation);
        if (CarElement* body = cars[i]->FindElement(CarElementType::body))
            body->sceneObject->SetLocalEuler(params.rotationBody);
    }
}

void PrerenderRaceCarPlaceController::CleanCars() {
    for (auto& car : cars) car->Destroy();
    cars.clear();
}

}  // namespace Game
