#include "game/minigames/BrakeStartLightsMinigameController.h"

#include "engine/core/Time.h"
#include "game/frame/Ease.h"
#include "game/frame/EventManager.h"
#include "game/minigames/BrakeRaceCarControl.h"
#include "game/minigames/BrakeRaceController.h"

namespace Game {

FIELDS(BrakeStartLightsMinigameController, tachometerArrow, tachometerGreen, tachometerRed, rpmGripAngles,
       rpmControlAngles, rpmGreenAngles, rpmRedAngles, rpmArrowSpeed)
HANDLERS(BrakeStartLightsMinigameController, GoButtonHandler)

void BrakeStartLightsMinigameController::OnStart() {
    auto show = [](Image& sector, Range angles) {
        sector.Object().SetLocalEuler({0, 0, -angles.min});
        sector.SetFill((angles.max - angles.min) / 360);
    };
    show(*tachometerGreen, rpmGreenAngles);
    show(*tachometerRed, rpmRedAngles);
    player = BrakeRaceController::Instance()->PlayerControl();
}

bool BrakeStartLightsMinigameController::IsPlayerReady() {
    return keys.AnyHeld() && player && (player->requestedAccelerate || player->requestedBrake);
}

void BrakeStartLightsMinigameController::OnFrame() {
    constexpr float Fall = 0.8f;
    StartLightsDialog::OnFrame();
    if (!player) return;
    rpmArrowAngleDesired = Clamp(rpmArrowAngleDesired, rpmGripAngles.min, rpmControlAngles.max);
    MoveNeedle();
    rpmArrowAngleDesired += rpmArrowSpeed * (player->requestedAccelerate ? 1 : -Fall) * Time::Delta();
    if (!isActive) return;
    player->startRevs = InverseLerp(rpmGripAngles.min, rpmControlAngles.max, rpmArrowAngleDesired);
    if (isGoodToGo) GoButtonHandler();
}

void BrakeStartLightsMinigameController::MoveNeedle() {
    constexpr float Speed = 225, Tremble = 2, TrembleSpeed = 20;
    if (rpmArrowAngleDesired < rpmControlAngles.max) {
        rpmArrowAngleAnimated = MoveTowards(rpmArrowAngleAnimated, rpmArrowAngleDesired, Speed * Time::Delta());
        rpmDragArrowAngleAnimatedTime = 0;
    } else {
        float share = Ease::SineInOut(rpmDragArrowAngleAnimatedTime);
        rpmArrowAngleAnimated = Lerp(rpmArrowAngleDesired + Tremble, rpmArrowAngleDesired - Tremble, share);
        rpmDragArrowAngleAnimatedTime += TrembleSpeed * Time::Delta();
    }
    tachometerArrow->SetLocalEuler({0, 0, -rpmArrowAngleAnimated});
}

void BrakeStartLightsMinigameController::GoButtonHandler() {
    if (!isActive || !isGoodToGo) return;
    isActive = false;
    player->gripCoeff = InverseLerp(rpmGripAngles.min, rpmGripAngles.max, rpmArrowAngleDesired);
    player->controlCoeff = InverseLerp(rpmControlAngles.min, rpmControlAngles.max, rpmArrowAngleDesired);
    EventManager::DispatchEvent(EventTypeConstants::START_LIGHTS_GO);
    Close(true);
}

}  // namespace Game
