#include "game/minigames/CarNoddingDonuts.h"

#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/frame/EventManager.h"
#include "game/minigames/DonutsCarControl.h"

namespace Game {

FIELDS(CarNoddingDonuts)

void CarNoddingDonuts::Init(const Ptr<Car>& car) {
    control = dynamic_cast<DonutsCarControl&>(*car->controlComp);
    carBody = car->FindElement(CarElementType::body)->sceneObject;
}

void CarNoddingDonuts::OnCreated() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED, &CarNoddingDonuts::OnPhaseChanged);
}

void CarNoddingDonuts::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase != RacePhase::StartAnimation && event.Phase != RacePhase::Go &&
        event.Phase != RacePhase::AfterFinish)
        return;
    StopAllTasks();
    if (event.Phase == RacePhase::StartAnimation) StartTask(Nod());
    if (event.Phase == RacePhase::AfterFinish) StartTask(Level());
}

void CarNoddingDonuts::TurnBody(float pitch, float speed) {
    carBody->SetLocalRotation(RotateTowards(carBody->LocalRotation(), Euler(pitch, 0, 0), speed * Time::FixedStep()));
}

Task<> CarNoddingDonuts::Nod() {
    constexpr float bodyXAngleMax = -3, Speed = 20;
    while (true) {
        TurnBody(Lerp(0, bodyXAngleMax, control->drive.tachometerAngle / 360), Speed);
        co_await NextFixedStep();
    }
}
Task<> CarNoddingDonuts::Level() {
    constexpr float Speed = 2.5f;
    while (true) {
        TurnBody(0, Speed);
        co_await NextFixedStep();
    }
}

}  // namespace Game
