#include "game/car/DriftCarModifier.h"

#include <cmath>

#include "game/car/Car.h"
#include "game/car/CarInput.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarDamageEvent.h"
#include "game/frame/Ease.h"
#include "game/frame/EventManager.h"

namespace Game {

namespace {
constexpr float LongestDrift = 100;  // seconds
}

DriftCarModifier::DriftCarModifier(CarControl& carControl)
    : CarModifier(LongestDrift), carControl(carControl), input(carControl.Find<CarInput>()), car(carControl.car) {
    const Ptr<Car> channel = car.Lock();
    gestures.emplace_back(*channel, EventTypeConstants::DRIFT_LEFT,
                          EventHandler(this, &DriftCarModifier::OnDriftLeftActivated));
    gestures.emplace_back(*channel, EventTypeConstants::DRIFT_RIGHT,
                          EventHandler(this, &DriftCarModifier::OnDriftRightActivated));
}

void DriftCarModifier::OnNitroActivated(const NitroActiveEvent& event) { interrupt = interrupt || event.Active; }

void DriftCarModifier::Request(float side, bool isZoneOfThatSide) {
    if (carControl->CanDrift()) {
        if (!isZoneOfThatSide) return;
    } else if (driftSideSign == -side)
        driftState = DriftState::NONE;
    driftSideSign = side;
    if (!enabled && !carControl->isFinished) Start();
}

void DriftCarModifier::OnStart() {
    carControl->ActivateDrifting();
    driftState = DriftState::NONE;
    idleTime = speed = 0;
    interrupt = false;
    const Ptr<Car> channel = car.Lock();
    interruptions.emplace_back(*channel, NitroActiveEvent::ID, EventHandler(this, &DriftCarModifier::OnNitroActivated));
    interruptions.emplace_back(*channel, PlayerCarDamageEvent::ID, EventHandler(this, &DriftCarModifier::OnCarDamage));
}

void DriftCarModifier::OnStop() {
    carControl->driftingForcedAngle = 0;
    carControl->isDrifting = false;
    interruptions.clear();
    car->Dispatch(EventTypeConstants::DRIFT_FINISHED);
}

void DriftCarModifier::OnUpdate(float deltaTime) {
    if (carControl->CanDriftRight) driftSideSign = 1;
    if (carControl->CanDriftLeft) driftSideSign = -1;

    bool isLeft = input && input->isLeft(), isRight = input && input->isRight();
    float angle = carControl->driftingForcedAngle;
    bool sidePressed = (isRight && driftSideSign > 0) || (isLeft && driftSideSign < 0);
    bool reversePressed = (isLeft && angle > 0) || (isRight && angle < 0);
    if (interrupt)
        Reduce(true, true);
    else if (sidePressed || driftState == DriftState::NONE)
        Increase();
    else if (reversePressed)
        Reduce(true, true);
    else if (idleTime >= idleTimeTotal)
        Reduce(false, false);

    MoveAngle(deltaTime, isLeft || isRight);
    speed = Clamp(speed + speedAddition * deltaTime, 0.f, speedDesired);
    if (driftState != DriftState::INCREASE_ANGLE && carControl->driftingForcedAngle == 0) Stop();
}

void DriftCarModifier::Increase() {
    constexpr float Ramp = 0.2f;  // of the swing's time, until it has its full speed
    if (driftState == DriftState::INCREASE_ANGLE && interpolationSign == driftSideSign) return;
    driftState = DriftState::INCREASE_ANGLE;
    idleTime = 0;
    float full = carControl->wheelAngleMax;
    float way = std::max(full, std::abs(driftSideSign * full - carControl->driftingForcedAngle));
    speedDesired = way / ((1 - Ramp) * angleAdditionTime);
    speedAddition = speedDesired / (Ramp * angleAdditionTime);
    speed = interpolationSign == driftSideSign ? Clamp(speed, 0.f, speedDesired) : 0;
    interpolationSign = driftSideSign;
}

void DriftCarModifier::Reduce(bool reset, bool quick) {
    constexpr float Ramp = 0.3f, QuickTime = 0.75f;
    idleTime = idleTimeTotal;
    if (driftState != DriftState::REDUCE_ANGLE || reset) {
        float seconds = quick ? angleReduceTime * QuickTime : angleReduceTime;
        speedDesired = carControl->wheelAngleMax / ((1 - Ramp) * seconds);
        speedAddition = speedDesired / (Ramp * seconds);
    }
    if (driftState == DriftState::REDUCE_ANGLE) return;
    driftState = DriftState::REDUCE_ANGLE;
    float back = -Sign(carControl->driftingForcedAngle);
    speed = interpolationSign == back ? Clamp(speed, 0.f, speedDesired) : 0;
    interpolationSign = back;
}

void DriftCarModifier::MoveAngle(float deltaTime, bool isSteering) {
    constexpr float BrakedPart = 0.3f, Braking = 0.7f;  // the swing ends softly
    float full = carControl->wheelAngleMax;
    float& angle = carControl->driftingForcedAngle;
    bool isIncreasing = driftState == DriftState::INCREASE_ANGLE;
    float left = isIncreasing ? interpolationSign * full - angle : angle;
    float brake = Ease::SineIn(1 - Clamp01(std::abs(left) / (BrakedPart * full)));
    angle = Clamp(angle + (speed - Braking * brake * speedDesired) * interpolationSign * deltaTime, -full, full);

    if (driftState == DriftState::REDUCE_ANGLE) {
        angle = interpolationSign < 0 ? std::max(0.f, angle) : std::min(0.f, angle);
        return;
    }
    if (std::abs(angle) < full || (isSteering && carControl->CanDrift())) return;
    idleTime += deltaTime;
    if (idleTime >= idleTimeTotal) car->Dispatch(EventTypeConstants::RESET_INPUT);
}

}  // namespace Game
