#include "game/minigames/DonutsCarWheelsController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/presentation/Skidsmoke.h"

namespace Game {

FIELDS(DonutsCarWheelsController)

void DonutsCarWheelsController::Init(const Ptr<Car>& of) {
    RollingWheelsController::Init(of);
    ShowDetail(false, WheelType::FrontWheel);
    oldPos = Object().Position();
}

void DonutsCarWheelsController::OnFrame() {
    constexpr float MostInAFrame = 30;  // degrees; or the front wheels would seem to stand
    constexpr float wheelRadius = 0.35f, dampening = 10;
    constexpr float Wide = 0.4f;  // metres that smoke rises beside its wheel
    static constexpr Bands Blur{5, 15, 30, 50};
    const float seconds = Time::Delta();
    if (seconds == 0 || wheelsData.empty()) return;
    fakeSteerAngle = Lerp(fakeSteerAngle, Clamp(steerAngle, -steerAngleMax, steerAngleMax), seconds * dampening * 0.5f);
    const float degrees = seconds / wheelRadius * RadiansToDegrees;
    Turn(std::min(MostInAFrame, speedF * degrees), speedR * degrees);
    ShowDetail(speedR >= Blur[0], WheelType::RearWheel);
    ShowSpin(speedR, Blur);
    const Vector3 velocity = (Object().Position() - std::exchange(oldPos, Object().Position())) / seconds;
    for (CarWheel& wheel : wheelsData) {
        Place(wheel, *stance,
              {.steer = fakeSteerAngle,
               .steered = std::abs(fakeSteerAngle) / steerAngleMax,
               .spin = wheel.IsFront() ? currentSpinAngleF : currentSpinAngleR});
        if (wheel.IsFront()) continue;
        Mark(wheel, isSkidding, velocity, 0);
        if (!isSkidding || !skidsmoke) continue;
        for (float ago : skidsmoke->Puffs()) {
            // Once a round the camera looks along the trail: puffs in line would be a ball.
            const Vector3 aside(Random::Aside(-Wide, Wide), Random::Aside(-Wide / 2, Wide), Random::Aside(-Wide, Wide));
            skidsmoke->EmitDriftSmoke({.position = wheel.WheelPosition() - velocity * ago + aside,
                                       .velocity = Object().ForwardAxis() * 0.25f,
                                       .age = ago},
                                      1);
        }
    }
}

}  // namespace Game
