#include "game/car/CarMaterialBarrierController.h"

#include "engine/draw/Model.h"
#include "game/car/Car.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(CarMaterialBarrierController)

void CarMaterialBarrierController::AddTo(const Ptr<Car>& car) {
    if (CarElement* body = car->FindElement(CarElementType::collider))
        body->sceneObject->Add<CarMaterialBarrierController>().Init(car);
}

void CarMaterialBarrierController::Init(const Ptr<Car>& car) {
    Listen(*car, EventTypeConstants::NITRO_ACTIVATE_BARRIER, &CarMaterialBarrierController::OnNitroActivateBarrier);
    Listen(*car, EventTypeConstants::NITRO_ACTIVATE_SUPER_BARRIER,
           &CarMaterialBarrierController::OnNitroActivateSuperBarrier);
    barrierRenderer = Object().Add<MeshRenderer>();
    barrierRenderer->mesh = Model::Load("Models/Parts/Common/splash_effect_body")->FindMesh("splash_effect_body");
    barrierRenderer->material = Material::Load(MAT_BARRIER);
    barrierRenderer->OwnMaterial();  // or two cars would flash together
    particles = ResourcesManager::InstantiateCachePrefab(Object(), PREF_PARTICLES).Find<ParticleSystem>();
    StopAnimationImmediately();
}

void CarMaterialBarrierController::SetAlpha(float value) {
    alphaMod = Clamp01(value);
    barrierRenderer->material->Set(ALPHA_MOD, alphaMod);
}

void CarMaterialBarrierController::StopAnimationImmediately() {
    StopAllTasks();
    SetAlpha(0);
    barrierRenderer->SetEnabled(false);
    if (particles) particles->Object().SetActive(false);
}

void CarMaterialBarrierController::StartAnimation(bool superNitro) {
    const Color color = superNitro ? Color(1, 0.8f, 0.2f, 0.1f) : Color(1, 1, 1, 0.1f);
    StopAllTasks();
    barrierRenderer->material->Set(COLOR, color);
    if (particles) particles->startColor = {color.r, color.g, color.b, 1};
    StartTask(Flash());
}

Task<> CarMaterialBarrierController::Flash() {
    barrierRenderer->SetEnabled(true);
    if (particles) particles->Object().SetActive(true);
    const float before = alphaMod;  // of a flash that this one takes the place of
    std::function<void(float)> show = [this, before](float share) { SetAlpha(std::max(before, share)); };
    co_await CoroutineUtils::DoWithUpdate(timeAlphaShow, show);
    co_await Seconds(timeAlphaFull);
    std::function<void(float)> hide = [this](float share) { SetAlpha(1 - share); };
    co_await CoroutineUtils::DoWithUpdate(timeAlphaHide, hide);
    barrierRenderer->SetEnabled(false);
    if (particles) particles->Object().SetActive(false);
}

}  // namespace Game
