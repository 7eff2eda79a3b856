#include "game/car/GarageCarWheelsController.h"

#include <cmath>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/frame/MathUtils.h"
#include "game/presentation/Skidmarks.h"
#include "game/presentation/Skidsmoke.h"

namespace Game {

FIELDS(GarageCarWheelsController, steerAngle, isJitter, drawSkidsmoke, drawSkidmarks)

namespace {
constexpr float WheelRadius = 0.35f, SteerAngleMax = 25, Dampening = 10;

// What a stance moves; the widths are the wheels' own.
constexpr float StanceConfig::* Eased[] = {&StanceConfig::clearance,    &StanceConfig::wheelOffsetF,
                                           &StanceConfig::wheelAngleF,  &StanceConfig::wheelDropF,
                                           &StanceConfig::wheelOffsetR, &StanceConfig::wheelAngleR,
                                           &StanceConfig::wheelDropR,   &StanceConfig::wheelSteeringDrop};
}  // namespace

void GarageCarWheelsController::Init(const Ptr<Car>& of) {
    CarWheelsController::Init(of);
    ResetPos();
    bool isFirst = !stanceConfig;
    stanceConfig = of->Stance();
    if (isFirst) shown = *stanceConfig;
    of->ApplyClearance(shown.clearance);
    steerAngle = fakeSteerAngle = Clamp(of->carDefaultSettings.defaultSteerAngle, -SteerAngleMax, SteerAngleMax);
    for (CarWheel& wheel : wheelsData) wheel.SwitchLOD(true);
    UpdateWheels();
}

void GarageCarWheelsController::OnFrame() {
    float time = Time::Delta();
    if (time == 0 || wheelsData.empty()) return;
    velocity = (Object().Position() - oldPos) / time;
    ResetPos();
    if (isJitter && Speed() > 0) {
        front.Move(time);
        rear.Move(time);
    }
    FollowStance(time);
    steerAngle = Clamp(steerAngle, -SteerAngleMax, SteerAngleMax);
    fakeSteerAngle = Lerp(fakeSteerAngle, steerAngle, time * Dampening * 0.5f);
    currentSpeenAngle = Repeat(currentSpeenAngle + time * Speed() / WheelRadius * RadiansToDegrees, 360);
    UpdateWheels();
    for (size_t i = 0; i < wheelsData.size(); ++i) Skid(wheelsData[i], lastSkidMarkIndex[i]);
}

void GarageCarWheelsController::FollowStance(float seconds) {
    constexpr float Near = 0.01f;  // hundredths of a metre, or degrees
    bool isThere = true;
    for (auto value : Eased) isThere &= std::abs(shown.*value - (*stanceConfig).*value) < Near;
    if (isThere) return;
    for (auto value : Eased) shown.*value = Lerp(shown.*value, (*stanceConfig).*value, Clamp01(seconds * Dampening));
    if (auto of = car.Lock()) of->ApplyClearance(shown.clearance);
}

void GarageCarWheelsController::Jitter::Move(float seconds) {
    if (time >= duration) {
        from = value;
        to = Random::Aside(-0.02f, 0.f);
        duration = Random::Aside(0.05f, 0.2f);
        time = 0;
    }
    time += seconds;
    value = Lerp(from, to, MathUtils::LerpTimeToCosLerpTime(Clamp01(time / duration)));
}

void GarageCarWheelsController::UpdateWheels() {
    for (CarWheel& wheel : wheelsData)
        Place(wheel, shown,
              {.steer = fakeSteerAngle,
               .steered = std::abs(fakeSteerAngle) / SteerAngleMax,
               .spin = currentSpeenAngle,
               .bump = wheel.IsFront() ? front.value : rear.value});
}

void GarageCarWheelsController::Skid(const CarWheel& wheel, int& lastSkidMark) const {
    constexpr float MaxSkidIntensity = 20, ToGround = 0.31f;
    if (drawSkidsmoke && Skidsmoke::IsInstantiated())
        for (float ago : Skidsmoke::Instance()->Puffs())
            Skidsmoke::Instance()->EmitManualSmoke(
                {.position = wheel.WheelPosition() - Up * 0.2f - velocity * ago,
                 .velocity = velocity * (Skidsmoke::Between * Random::Aside(2.5f, 3.f)),
                 .size = Random::Aside(0.45f, 0.85f),
                 .age = ago},
                1);
    if (!drawSkidmarks || !Skidmarks::IsInstantiated()) {
        lastSkidMark = Skidmarks::None;
        return;
    }
    float sideways = std::abs((Inverse(Object().Rotation()) * velocity).x);
    lastSkidMark = Skidmarks::Instance()->AddSkidMark(wheel.WheelPosition() - Up * ToGround, Up,
                                                      Clamp01(sideways * MaxSkidIntensity), lastSkidMark);
}

}  // namespace Game
