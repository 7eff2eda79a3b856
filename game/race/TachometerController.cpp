#include "game/race/TachometerController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "game/car/CarControl.h"
#include "game/frame/Ease.h"

namespace Game {

FIELDS(TachometerController, currentGearText, currentSpeedText, tachometerArrow, revs, rpmAngles)

// The panel comes up while the car is on its way: no empty dial, no needle that has yet to climb.
void TachometerController::OnEnabled() {
    if (!player) return;
    if (rpmArrowAngleAnimated == rpmAngles[0].min) rpmArrowAngleAnimated = WantedAngle();
    OnFrame();
}

void TachometerController::OnFrame() {
    constexpr float KilometresPerHour = 3.6f;
    if (!player) return;
    MoveNeedle();
    tachometerArrow->SetLocalEuler({0, 0, -rpmArrowAngleAnimated});
    if (revs) revs->SetFill(InverseLerp(90, 270, rpmArrowAngleAnimated));
    currentGearText->SetText(std::to_string(player->currentGearIndex + 1));
    currentSpeedText->SetText(std::to_string(RoundToInt(player->Speed() * KilometresPerHour)));
}

float TachometerController::WantedAngle() {
    const Gear& gear = player->CurrentGear();
    float speed = player->Speed();
    if (player->gearChangeTimeout > 0)
        minSpeedCurrent = minSpeedFuture;
    else
        minSpeedFuture = speed;
    minSpeedCurrent = std::min(minSpeedCurrent, gear.MinSpeed);
    auto [low, high] = rpmAngles[player->currentGearIndex];
    return Lerp(low, high, InverseLerp(minSpeedCurrent, gear.MaxSpeed, speed));
}

void TachometerController::MoveNeedle() {
    constexpr float QuickestFall = 0.03f, Shake = 2, ShakeSpeed = 20;
    const Gear& gear = player->CurrentGear();
    const float speed = player->Speed(), wanted = WantedAngle();
    const float high = rpmAngles[player->currentGearIndex].max;
    if (wanted == high) {  // it trembles at the top
        rpmArrowAngleAnimated = Lerp(wanted + Shake, wanted - Shake, Ease::SineInOut(rpmDragArrowAngleAnimatedTime));
        rpmDragArrowAngleAnimatedTime += Time::Delta() * ShakeSpeed;
        return;
    }
    // Up as fast as the car can get there, down within the change of the gear.
    float step = wanted > rpmArrowAngleAnimated
                     ? (high - rpmArrowAngleAnimated) * Time::Delta() / ((gear.MaxSpeed - speed) / gear.MaxAcceleration)
                     : std::abs(wanted - rpmArrowAngleAnimated) * Time::Delta() /
                           std::max(QuickestFall, player->gearChangeTimeout);
    rpmArrowAngleAnimated = MoveTowards(rpmArrowAngleAnimated, wanted, step);
    rpmDragArrowAngleAnimatedTime = 0;
}

}  // namespace Game
