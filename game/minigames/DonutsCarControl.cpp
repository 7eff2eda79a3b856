#include "game/minigames/DonutsCarControl.h"

#include "engine/core/Time.h"
#include "engine/input/Keys.h"
#include "game/car/Car.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameTime.h"
#include "game/minigames/DonutsCamera.h"
#include "game/minigames/DonutsCarModifiers.h"
#include "game/minigames/DonutsMinigameController.h"

namespace Game {

FIELDS(DonutsCarControl)

void DonutsCarControl::OnCreated() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED, &DonutsCarControl::OnPhaseChanged);
}

void DonutsCarControl::Init(const Ptr<Car>& owner) {
    CarControl::Init(owner);
    minigame = DonutsMinigameController::Instance();
    wheels = dynamic_cast<DonutsCarWheelsController&>(*owner->carWheelsController);
    carBody = owner->FindElement(CarElementType::body)->sceneObject;
}

void DonutsCarControl::InitModifiers() {
    carModifiers = {New<StartDonutsCarModifier>(*this), New<FinishDonutsCarModifier>(*this)};
}

void DonutsCarControl::SetWay(std::unique_ptr<DonutsWay> newWay) {
    way = std::move(newWay);
    DonutsWay::Pose start = way->Start(drive.distance);
    SetPositionAndRotation(start.position, start.rotation);
}

bool DonutsCarControl::IsEight() const { return minigame->Data().type == DonutsType::TwoPoints; }

void DonutsCarControl::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::StartAnimation)
        GetCarModifier<StartDonutsCarModifier>()->Start();
    else if (event.Phase == RacePhase::AfterFinish)
        GetCarModifier<FinishDonutsCarModifier>()->Start();
}

void DonutsCarControl::OnFrame() {
    ShowPose();
    if (minigame->Phase() != RacePhase::Go) return;
    if (!GameTime::IsPaused()) isHeld = Keys::AnyHeld();
    drive.MoveNeedle(isHeld, Time::Delta());
}

void DonutsCarControl::OnFixedStep() {
    const SteppedPose begin = MainPose();
    UpdateModifiers();
    CalculateCarPhysics();
    speed = drive.speed;
    EndStep(begin);
}

void DonutsCarControl::CalculateCarPhysics() {
    const float seconds = Time::FixedStep();
    if (minigame->Phase() == RacePhase::Go) {
        DonutsDrive::End now = drive.ChangeSpeed(seconds);
        minigame->donutsCamera->isVibro = drive.IsFaster();
        if (now != DonutsDrive::End::None) {
            end = now;
            minigame->Finish(*car.Lock());
        }
    }
    const RacePhase phase = minigame->Phase();
    const bool isComplete = way->Advance(phase, drive.speed, seconds);
    if (phase == RacePhase::StartAnimation) {
        if (!IsEight()) return;  // on its way onto the circle
        if (isComplete) GetCarModifier<StartDonutsCarModifier>()->OnStopModifier();
    } else if (phase != RacePhase::Go && phase != RacePhase::AfterFinish)
        return;
    const DonutsWay::Pose pose = Pose();
    mainPosition = pose.position;
    mainRotation = pose.rotation;
    if (phase != RacePhase::StartAnimation) TurnWheels(pose);
    if (phase != RacePhase::AfterFinish) LeanBody(pose.lean);
}

void DonutsCarControl::TurnWheels(const DonutsWay::Pose& pose) {
    const float step = drive.speed * Time::FixedStep();
    wheels->isSkidding = drive.speed > 0 && drive.tachometerAngle > drive.speedRangeIncrease.min;
    wheels->speedF = step * 1.5f;
    wheels->speedR = step * 10;
    wheels->steerAngle = pose.steering;
}

// Springs of a figure eight; on a circle the body stays as the start left it.
void DonutsCarControl::LeanBody(Quaternion lean) {
    constexpr float Speed = 15;
    if (!IsEight()) return;
    carBody->SetLocalRotation(RotateTowards(carBody->LocalRotation(), lean, Speed * Time::FixedStep()));
}

void DonutsCarControl::DriveOntoCircle(Vector3 from, float share) {
    way->Enter(share);
    const DonutsWay::Pose pose = Pose();
    SetPositionAndRotation(Lerp(from, pose.position, share), pose.rotation);
}

}  // namespace Game
