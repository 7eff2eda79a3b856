#include "game/minigames/DonutsCarModifiers.h"

#include "game/frame/Ease.h"
#include "game/minigames/DonutsCarControl.h"

namespace Game {

// -------------------------------------------------------------------------------------------------------------- before

StartDonutsCarModifier::StartDonutsCarModifier(DonutsCarControl& control)
    : CarModifier(ANIMATION_DURATION), donutsCarControl(control) {}

void StartDonutsCarModifier::OnStart() { startPosition = donutsCarControl->MainPosition(); }

void StartDonutsCarModifier::OnUpdate(float) {
    constexpr float Revving = 0.3f;
    if (RaceRun::Current()->Phase() != RacePhase::StartAnimation) return;
    if (Progress() <= Revving)
        RevUp(Progress() / Revving);
    else
        DriveOn(Ease::SineIn(Clamp01((Progress() - Revving) / (1 - Revving))));
}

void StartDonutsCarModifier::RevUp(float share) {
    DonutsCarControl& control = *donutsCarControl;
    control.drive.tachometerAngle = startTach = share * control.drive.Needle(control.IsEight() ? 0.25f : 0.35f);
    control.drive.speed = startSpeed = share * DonutsDrive::SPEED_MIN;
    control.Wheels().steerAngle = 0;
    control.Wheels().speedF = 2 * share;
    control.Wheels().speedR = 4 * share;
}

void StartDonutsCarModifier::DriveOn(float share) {
    constexpr float WheelsTurnAt = 0.8f;  // of the way through the figure eight
    DonutsCarControl& control = *donutsCarControl;
    DonutsCarWheelsController& wheels = control.Wheels();
    const float faster = control.IsEight() ? share * 0.5f : share;
    control.drive.tachometerAngle = Lerp(startTach, control.drive.Needle(control.IsEight() ? 0.5f : 0.75f), share);
    control.drive.speed = Lerp(startSpeed, control.IsEight() ? 80 : DonutsDrive::SPEED_MAX, faster);
    if (!control.IsEight()) {
        control.DriveOntoCircle(startPosition, share);
        wheels.steerAngle = share * DonutsCarWheelsController::steerAngleMax;
    } else
        wheels.steerAngle = control.Way().DonutProgress() < WheelsTurnAt ? 0 : -control.Pose().steering;
    wheels.speedF = 2 + 2 * share;
    wheels.speedR = Lerp(4, (control.drive.tachometerAngle - DonutsDrive::TACHOMETER_ANGLE_MIN) * 10, faster);
    wheels.isSkidding = true;
}

// A figure eight may still be on its way to the beginning.
void StartDonutsCarModifier::OnStop() {
    if (!donutsCarControl->IsEight()) OnStopModifier();
}
void StartDonutsCarModifier::OnStopModifier() {
    if (RaceRun::Current()->Phase() == RacePhase::StartAnimation) RaceRun::Current()->SetPhase(RacePhase::Go);
}

// --------------------------------------------------------------------------------------------------------------- after

FinishDonutsCarModifier::FinishDonutsCarModifier(DonutsCarControl& control)
    : CarModifier(ANIMATION_DURATION), donutsCarControl(control) {}

void FinishDonutsCarModifier::OnStart() {
    speedStart = donutsCarControl->drive.speed;
    tachometerStart = donutsCarControl->drive.tachometerAngle;
}
void FinishDonutsCarModifier::OnUpdate(float) {
    donutsCarControl->drive.speed = Lerp(speedStart, 0, Progress());
    donutsCarControl->drive.tachometerAngle = Lerp(tachometerStart, DonutsDrive::TACHOMETER_ANGLE_MIN, Progress());
}
void FinishDonutsCarModifier::OnStop() {
    donutsCarControl->drive.speed = 0;
    donutsCarControl->drive.tachometerAngle = DonutsDrive::TACHOMETER_ANGLE_MIN;
    donutsCarControl->Wheels().isSkidding = false;
}

}  // namespace Game
