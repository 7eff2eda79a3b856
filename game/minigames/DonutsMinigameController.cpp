#include "game/minigames/DonutsMinigameController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "game/frame/ResourcesManager.h"
#include "game/minigames/DonutsCamera.h"
#include "game/minigames/DonutsCarControl.h"

namespace Game {

FIELDS(DonutsMinigameController, epicenter, donutsCamera)

void DonutsMinigameController::Initialize(const Ptr<CarData>& data, const DonutsData& rules) {
    DestroyCar();
    description = {.Origin = RaceOrigin::Donuts, .Members = {New<RaceMember>(RaceMemberType::Player, data)}};
    toWin = rules.toWin;
    trackTime = 0;
    tyres = ResourcesManager::InstantiatePrefab(Object(), "Prefabs/VFX/Tyres");
    car = Car::Make<DonutsCar>(data, {.multiplerLightF = 0.5f, .multiplerLightR = 0.3f}, Object(), "DonutsCar");
    GetDonutsCarControl()->SetEpicenter(epicenter->Position());
    donutsCamera->Init(*car->sceneObject);
    SetPhase(RacePhase::Steady);
}

void DonutsMinigameController::DestroyCar() {
    if (car) car->Destroy();
    car = nullptr;
    if (tyres) tyres->Destroy();
}
void DonutsMinigameController::OnDisabled() {
    Leave();
    DestroyCar();
}

void DonutsMinigameController::OnFrame() {
    if (Phase() == RacePhase::Go) trackTime += Time::Delta();
}

DonutsCarControl* DonutsMinigameController::GetDonutsCarControl() const {
    return car ? dynamic_cast<DonutsCarControl*>(car->controlComp.Get()) : nullptr;
}

// Its heading falls while it spins; the way onto the circle counts for nothing.
int DonutsMinigameController::Donuts() const {
    const DonutsCarControl* control = GetDonutsCarControl();
    return control ? std::max(0, static_cast<int>(std::floor(control->currentAngleY / -360))) : 0;
}
float DonutsMinigameController::DonutProgress() const {
    const DonutsCarControl* control = GetDonutsCarControl();
    if (!control || Phase() == RacePhase::StartAnimation) return 0;
    return std::abs(std::fmod(control->currentAngleY, 360.f)) / 360;
}

}  // namespace Game
