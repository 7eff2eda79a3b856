#include "game/minigames/DonutsMinigameController.h"

#include "engine/core/Time.h"
#include "engine/files/JsonFile.h"
#include "game/frame/ResourcesManager.h"
#include "game/minigames/DonutsCamera.h"
#include "game/minigames/DonutsCarControl.h"
#include "game/rules/RaceGenerators.h"

namespace Game {

FIELDS(DonutsMinigameController, drift1Point, drift2Points, donutsCamera, curvesConfig, dontFailed)

void DonutsMinigameController::Initialize(const Ptr<CarData>& carData, const DonutsData& data) {
    DestroyCar();
    if (Phase() == RacePhase::Steady) SetPhase(RacePhase::Init);  // it is told again, to another car
    donutsData = data;
    description = {.Origin = RaceOrigin::Donuts, .Members = {New<RaceMember>(RaceMemberType::Player, carData)}};
    trackTime = 0;
    const bool isEight = data.type == DonutsType::TwoPoints;
    for (auto& point : drift2Points) point->SetActive(isEight);
    tyres = ResourcesManager::InstantiatePrefab(Object(), "Prefabs/VFX/Tyres");
    car = Car::Make<DonutsCar>(carData, SoftLamps, Object(), "DonutsCar");

    DonutsCarControl& control = *GetDonutsCarControl();
    control.drive = DonutsDrive(data.type, RaceGenerators::GetDonutsStage()->sectorSpeed);
    control.drive.dontFailed = dontFailed;
    if (isEight)
        control.SetWay(std::make_unique<TwoPointsWay>(ReadJsonFile<DonutsCutsceneConfig>(curvesConfig),
                                                      drift2Points[0]->Position(), drift2Points[1]->Position()));
    else
        control.SetWay(std::make_unique<OnePointWay>(drift1Point->Position()));
    control.InitModifiers();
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

int DonutsMinigameController::Donuts() const {
    const DonutsCarControl* control = GetDonutsCarControl();
    return control ? control->Way().Donuts() : 0;
}
float DonutsMinigameController::DonutProgress() const {
    const DonutsCarControl* control = GetDonutsCarControl();
    return control && Phase() != RacePhase::StartAnimation ? control->Way().DonutProgress() : 0;
}
float DonutsMinigameController::GetEpicenterMove() const {
    const DonutsCarControl* control = GetDonutsCarControl();
    return control ? control->Way().Side() : 0;
}

}  // namespace Game
