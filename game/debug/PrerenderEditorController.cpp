#include "game/debug/PrerenderEditorController.h"

#include <algorithm>

#include "engine/files/JsonFile.h"
#include "game/car/PrerenderCarWheelsController.h"
#include "game/debug/ContentFiles.h"
#include "game/debug/FirstPersonCamera.h"
#include "game/debug/ScreenPicture.h"
#include "game/frame/ResourcesManager.h"
#include "game/presentation/MapSceneManager.h"
#include "game/start/UserShedulledUpdatesManager.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(PrerenderEditorController, prerender, prerenderEditIndex)

void PrerenderEditorController::Load() { assetTemporary = ReadJsonFile<PrerenderSpawnerDataAsset>(prerender->asset); }
void PrerenderEditorController::SaveData() const {
    ContentFiles::Save(prerender->asset, ToJson(assetTemporary, JsonStyle::Indented));
}

static void ShowGameUi(bool shown) {
    auto& ui = *UiController::Instance();
    if (auto* screen = ui.GetCurrentScreen()) screen->Object().SetActive(shown);
    if (ui.WorldCanvas) ui.WorldCanvas->SetActive(shown);
}

void PrerenderEditorController::Activate() {
    active = true;
    ShowGameUi(false);
    if (MapSceneManager::IsInstantiated())
        MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::SCREENSHOT_EDITOR);
    if (UserShedulledUpdatesManager::IsInstantiated()) UserShedulledUpdatesManager::Instance()->SetEnabled(false);
}

void PrerenderEditorController::OnDestroyed() {
    Clean();
    if (!active || !UiController::IsInstantiated()) return;
    ShowGameUi(true);
    if (!UserShedulledUpdatesManager::IsInstantiated()) return;
    UserShedulledUpdatesManager::Instance()->SetEnabled(true);
    UserShedulledUpdatesManager::Instance()->StartUpdating();
}

// Edits of steering and blur show at once.
void PrerenderEditorController::OnFrame() {
    for (auto& car : prerender->cars)
        if (auto* wheels = dynamic_cast<PrerenderCarWheelsController*>(car->carWheelsController.Get()))
            wheels->UpdateWheels();
}

void PrerenderEditorController::SpawnObjects(const RaceData& race, const PrerenderSpawnerData& setup) {
    prerender->Use(setup);
    prerender->CleanCars();
    prerender->SpawnCars(race);
    prerender->UpdatePositions();
    RespawnAdditionalObjects(setup);
}

void PrerenderEditorController::RespawnAdditionalObjects(const PrerenderSpawnerData& setup) {
    if (additionalObjectsParent) additionalObjectsParent->DestroyNow();
    additionalObjectsParent = SceneObject::Make("AdditionalObjects", &prerender->Object());
    for (auto& entry : setup.templates) {
        if (entry.templateName.empty()) continue;
        SceneObject& made = ResourcesManager::InstantiatePrefab(*additionalObjectsParent, entry.templateName);
        made.SetLocalPosition(entry.position);
        made.SetLocalEuler(entry.rotation);
    }
}

void PrerenderEditorController::UpdateCamera(const PrerenderSpawnerData& setup) {
    auto* flying = prerender->camera->Object().Find<FirstPersonCamera>();
    if (flying) flying->SetEnabled(false);  // it goes on from the new place
    prerender->Use(setup);
    prerender->UpdateCamera();
    if (!flying) return;
    flying->rotationZ = setup.cameraRotation.z;
    flying->SetEnabled(true);
}

void PrerenderEditorController::UpdateData(PrerenderSpawnerData& setup) const {
    const SceneObject& place = prerender->Object();
    setup.positionMap = place.Position();
    setup.rotationMap = place.EulerAngles();
    // A set-up may have more cars or objects than the race that was spawned.
    for (size_t i = 0; i < std::min(setup.transforms.size(), prerender->cars.size()); ++i) {
        const RacePrerenderCar& car = *prerender->cars[i];
        setup.transforms[i].position = car.sceneObject->LocalPosition();
        setup.transforms[i].rotation = car.sceneObject->LocalEuler();
        if (CarElement* body = car.FindElement(CarElementType::body))
            setup.transforms[i].rotationBody = body->sceneObject->LocalEuler();
    }
    auto objects = additionalObjectsParent ? additionalObjectsParent->Children() : std::vector<SceneObject*>();
    for (size_t i = 0; i < std::min(setup.templates.size(), objects.size()); ++i) {
        setup.templates[i].position = objects[i]->LocalPosition();
        setup.templates[i].rotation = objects[i]->LocalEuler();
    }
    setup.cameraPosition = prerender->camera->Object().LocalPosition();
    setup.cameraRotation = prerender->camera->Object().LocalEuler();
    setup.cameraFOV = prerender->CameraFOV();
}

void PrerenderEditorController::ShowScreenshot(const Ptr<Texture>& picture) {
    OnCloseScreenshotClick();
    canvasGo = ScreenPicture::Show(picture);
}
void PrerenderEditorController::OnCloseScreenshotClick() {
    if (canvasGo) canvasGo->Destroy();
    canvasGo = nullptr;
}

void PrerenderEditorController::Clean() {
    if (prerender) prerender->CleanCars();
    if (additionalObjectsParent) additionalObjectsParent->DestroyNow();
    additionalObjectsParent = nullptr;
}

}  // namespace Game
