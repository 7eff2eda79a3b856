#include "game/minigames/DonutsDrive.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "game/frame/Ease.h"

namespace Game {

DonutsDrive::DonutsDrive(DonutsType type, float sectorSpeed) : type(type), sectorSpeed(sectorSpeed) {
    if (type == DonutsType::TwoPoints) {
        least = 4;
        distance = most = 5.5f;
    }
    SwingRange();
}

float DonutsDrive::Needle(float share) const { return Lerp(speedRangeIncrease.min, speedRangeIncrease.max, share); }

bool DonutsDrive::IsFaster() const {
    return tachometerAngle > speedRangeIncrease.min && tachometerAngle < speedRangeIncrease.max;
}

void DonutsDrive::MoveNeedle(bool isHeld, float seconds) {
    constexpr float Rise = 150, Fall = 120, SlowFall = 10;  // at first it waits for the player
    hasBegun |= isHeld;
    idleTime = isHeld ? 0 : idleTime + seconds;
    const float rate = isHeld ? Rise : hasBegun ? -Fall : -SlowFall;
    tachometerAngle = Clamp(tachometerAngle + rate * seconds, TACHOMETER_ANGLE_MIN, TACHOMETER_ANGLE_MAX);

    constexpr float SqueezeSpeed = 5, Widest = 25;
    const Range green = speedRangeIncrease, stable = speedRangeStable();
    float change = 0;  // it rewards a needle that stands inside
    if (tachometerAngle >= green.min && tachometerAngle <= green.max)
        change = 0.5f;
    else if (tachometerAngle < stable.min || tachometerAngle > stable.max)
        change = -3;
    rangeIncreaseDelta = Clamp(rangeIncreaseDelta + SqueezeSpeed * change * seconds, 0.f, Widest);
    changeElapsedTime += seconds * sectorSpeed;
    SwingRange();
}

void DonutsDrive::SwingRange() {
    constexpr float Middle = 180, Swing = 40, OneWay = 4;
    float centre = Middle + Lerp(-Swing, Swing, Ease::SineInOut(PingPong(changeElapsedTime, OneWay) / OneWay));
    speedRangeIncrease = {centre - rangeIncreaseDelta, centre + rangeIncreaseDelta};
}

DonutsDrive::End DonutsDrive::ChangeSpeed(float seconds) {
    constexpr float Gain = 35, BreakingMost = 75, IDLE_TIME_MAX = 1.5f, Moment = 1;
    const Range green = speedRangeIncrease;
    const bool isCollapsed = rangeIncreaseDelta == 0;
    float easing = -1;
    if (tachometerAngle < speedRangeStable().min || isCollapsed) {
        easing = 1;
        speed -= speedBreaking * seconds;
    } else if (IsFaster()) {
        easing = -5;
        speed += Gain * seconds;
    }
    speedBreaking = Clamp(speedBreaking + easing * seconds, 0.f, BreakingMost);

    // Too little gas drives it outwards, too much inwards; there it can turn faster.
    float drift = tachometerAngle < green.min ? 1.f : tachometerAngle > green.max ? -1.f : 0.f;
    distance = Clamp(distance + drift * seconds * speed / 100, least, most);
    if (type == DonutsType::TwoPoints)
        speed = Clamp(speed, 0.f, 100 * least / distance);
    else if (float fastest = 300 / distance; speed > fastest)
        speed = MoveTowards(speed, fastest, 30 * seconds);

    if (dontFailed) return speed = std::max(speed, SPEED_MIN), End::None;
    if (idleTime >= IDLE_TIME_MAX) return End::LetGo;
    if (speed > SPEED_MIN && !isCollapsed) return End::None;
    return tachometerAngle > green.max ? End::TooMuchGas : idleTime > Moment ? End::LetGo : End::TooLittleGas;
}

}  // namespace Game
