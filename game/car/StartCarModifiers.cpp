#include "game/car/StartCarModifiers.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "game/car/Car.h"
#include "game/car/CarAudioController.h"
#include "game/car/RaceCarWheelsController.h"
#include "game/frame/Ease.h"
#include "game/presentation/CarEvents.h"

namespace Game {

namespace {

constexpr float SlippingGrip = 0.1f;  // share of the way that spinning wheels bring the car on

// How much of the slip is left, 1 to 0.
float SlipLeft(const CarControl& control, float slipTime) {
    return control.startSlipTime > 0 ? Clamp01(slipTime / control.startSlipTime) : 0;
}

}  // namespace

// --------------------------------------------------------------------------------------------------- standing start

StartStandingPlayerCarModifier::StartStandingPlayerCarModifier(CarControl& carControl)
    : CarModifier(ANIMATION_DURATION), carControl(carControl) {}

void StartStandingPlayerCarModifier::OnStart() {
    endAnimTime = carControl->startTime;
    startAnimTime = endAnimTime - TRAJECTORY_DIFF_TIME;
    carControl->ResetPositionAndRotation(startAnimTime);
    desiredTime = carControl->GetDesiredDistance() / carControl->Trajectory->Distance();
}

void StartStandingPlayerCarModifier::OnUpdate(float) {
    carControl->SetSpeed(0);
    carControl->SetVelocity(Vector3(0));
    float now = Lerp(startAnimTime, endAnimTime, Ease::SineOut(Progress()));
    const Trajectory& lane = *carControl->Trajectory;
    Vector3 place = lane.GetPointAtTime(now);
    carControl->SetPositionAndRotation(place, LookRotation(lane.GetPointAtTime(now + desiredTime) - place));
}

void StartStandingPlayerCarModifier::OnStop() { carControl->SetPositionAndRotation(carControl->startTime); }

// ----------------------------------------------------------------------------------------------------- flying start

void StartMovingCarModifier::OnStart() {
    constexpr int FourthGear = 3;
    carControl->ResetPositionAndRotation(carControl->startTime);
    carControl->SetSpeed(START_MOVING_SPEED);
    carControl->isOverrun = carControl->isStarted = true;
    carControl->ApplyTransmission(FourthGear);
}
void StartMovingCarModifier::OnStop() { carControl->isOverrun = false; }

// ------------------------------------------------------------------------------------------------------- drag start

StartDragPlayerCarModifier::StartDragPlayerCarModifier(CarControl& carControl, float duration)
    : CarModifier(duration),
      carControl(carControl),
      carWheelController(carControl.Find<RaceCarWheelsController>()),
      carAudioController(carControl.Find<CarAudioController>()) {}

void StartDragPlayerCarModifier::AddWheelRPM() {
    wheelRPM += ADD_RPM;
    carControl->car->Dispatch(GearShiftPlayEvent(0.15f, 0.3f));
    carControl->car->Dispatch(SmokePlayEvent());
}
void StartDragPlayerCarModifier::ResetCarParamsToDefault() {
    carControl->SetPositionAndRotation(carControl->MainPosition(), defaultRotation);
}

void StartDragPlayerCarModifier::OnStart() {
    constexpr float FirstRPM = 10;
    carWheelController->wheelSpinType = ManualWheelSpinType::Rear;
    carWheelController->wheelStartDragSmokeType = ManualWheelSmokeType::Rear;
    carAudioController->SwitchEngineSound(CarAudioController::LAUNCH);
    carAudioController->SetEnginePitch(pitch);
    carAudioController->PlayTire();
    defaultRotation = carControl->MainRotation();
    wheelRPM = FirstRPM;
    startAngle = endAngle = timeAngle = 0;
    pitch = MIN_PITCH;
}

void StartDragPlayerCarModifier::OnUpdate(float deltaTime) {
    constexpr float RunUp = 0.3f;  // seconds in which the wheels begin to spin by themselves
    if (time <= RunUp) {
        tireVolume += 0.05f;
        wheelRPM += 3;
    }
    wheelRPM = Clamp(Lerp(wheelRPM, 0, deltaTime * RPM_DEMPENING), 0.f, MAX_RPM);
    if (wheelRPM < 1) {
        wheelRPM = tireVolume = 0;
        carAudioController->SetTireVolume(0);
    }
    carWheelController->speedBlocked = wheelRPM * 0.5f;
    UpdateSound();
    Wobble();
}

void StartDragPlayerCarModifier::UpdateSound() {
    pitch = Clamp(pitch + wheelRPM * 0.075f / 35 - 0.03f, MIN_PITCH, MAX_PITCH);
    bool isIdle = pitch == MIN_PITCH && wheelRPM == 0;
    carAudioController->SwitchEngineSound(isIdle ? CarAudioController::IDLE : CarAudioController::LAUNCH);
    carAudioController->SetEnginePitch(isIdle ? 1 : pitch);
    tireVolume += pitch >= MAX_PITCH ? TIRE_VOLUME_ADD : -TIRE_VOLUME_REMOVE;
    if (pitch <= MIN_PITCH) return;
    tireVolume = Clamp01(tireVolume);
    carAudioController->SetTireVolume(tireVolume);
}

void StartDragPlayerCarModifier::Wobble() {
    if (timeAngle >= durationAngle) {
        startAngle = endAngle;
        endAngle = Random::Range(-WOBBLE_ANGLE_MAX, WOBBLE_ANGLE_MAX);
        timeAngle = 0;
        durationAngle = std::abs(endAngle - startAngle) * 0.5f;
    }
    timeAngle += wheelRPM * 0.001f;
    float progress = durationAngle > 0 ? Ease::SineInOut(timeAngle / durationAngle) : 1;
    float angle = Lerp(startAngle, endAngle, progress);
    carControl->SetPositionAndRotation(carControl->MainPosition(), defaultRotation * AngleAxis(angle, Up));
}

void StartDragPlayerCarModifier::OnStop() {
    wheelRPM = 0;
    carControl->startSlipCoeff = 1;
    carWheelController->speedBlocked = 0;
    carWheelController->wheelSpinType = ManualWheelSpinType::None;
    carWheelController->wheelStartDragSmokeType = ManualWheelSmokeType::None;
    carAudioController->StopTire();
    carAudioController->SwitchEngineSound(CarAudioController::IDLE);
    carAudioController->SetEnginePitch(1);
}

// ------------------------------------------------------------------------------------------ after a standing start

PostStartStandingPlayerCarModifier::PostStartStandingPlayerCarModifier(CarControl& carControl)
    : CarModifier(std::max(carControl.startSlipTime, carControl.startWobbleTimeMax)),
      carControl(carControl),
      carWheelController(carControl.Find<RaceCarWheelsController>()) {}

void PostStartStandingPlayerCarModifier::OnStart() {
    carWheelController->wheelSpinType = ManualWheelSpinType::All;
    carWheelController->wheelManualSmokeType = ManualWheelSmokeType::Rear;
    slipTime = carControl->startSlipTime;
    wobbleTime = carControl->startWobbleTimeMax;
}

void PostStartStandingPlayerCarModifier::OnUpdate(float deltaTime) {
    if (slipTime > 0) {
        slipTime -= deltaTime;
        float left = SlipLeft(*carControl, slipTime);
        carControl->startSlipCoeff = 1 + (SlippingGrip - 1) * left;
        carWheelController->speedBlocked = 5 + 30 * left;
    }
    if (wobbleTime > 0) {
        wobbleTime -= deltaTime;
        float phase = wobbleTime / carControl->startWobbleTimeMax * 2 * Pi * START_WOBBLE_COUNT;
        carControl->wobbleAngle = std::sin(phase) * START_WOBBLE_ANGLE_MAX;
    }
}

void PostStartStandingPlayerCarModifier::OnStop() {
    carControl->startSlipCoeff = 1;
    carControl->wobbleAngle = 0;
    carWheelController->wheelSpinType = ManualWheelSpinType::None;
    carWheelController->wheelManualSmokeType = ManualWheelSmokeType::None;
    carWheelController->speedBlocked = 0;
}

PostStartStandingBotCarModifier::PostStartStandingBotCarModifier(CarControl& carControl)
    : CarModifier(carControl.startSlipTime),
      carControl(carControl),
      carWheelController(carControl.Find<RaceCarWheelsController>()) {}

void PostStartStandingBotCarModifier::OnStart() {
    if (carWheelController) carWheelController->wheelSpinType = ManualWheelSpinType::All;
    slipTime = carControl->startSlipTime;
}

void PostStartStandingBotCarModifier::OnUpdate(float deltaTime) {
    slipTime -= deltaTime;
    float left = SlipLeft(*carControl, slipTime);
    carControl->startSlipCoeff = 1 + (SlippingGrip - 1) * left;
    if (carWheelController) carWheelController->speedBlocked = 15 + 20 * left;
}

void PostStartStandingBotCarModifier::OnStop() {
    carControl->startSlipCoeff = 1;
    carControl->wobbleAngle = 0;
    if (!carWheelController) return;
    carWheelController->speedBlocked = 0;
    carWheelController->wheelSpinType = ManualWheelSpinType::None;
}

}  // namespace Game
