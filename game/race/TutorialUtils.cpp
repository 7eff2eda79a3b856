#include "game/race/TutorialUtils.h"

#include "engine/core/Time.h"
#include "game/camera/FinishCameraModules.h"
#include "game/camera/FollowCameraModules.h"
#include "game/camera/RaceCamera.h"
#include "game/car/PlayerCarControl.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/race/RaceController.h"
#include "game/ui/UiController.h"

namespace Game {

namespace {

// The camera stands by the road and watches the car come.
void Watch(float metresAhead, Vector3 offset) {
    RaceCamera::Instance()->SetActiveModule<RaceCameraModuleTutorial>()->Modify(metresAhead, offset);
}

void Follow(Vector3 targetOffset, float xAngle, float yAngle, float minDistance) {
    RaceCameraRaceSettings& settings = *RaceCamera::Instance()->raceSettings;
    settings.targetOffset = targetOffset;
    settings.xAngle = xAngle;
    settings.yAngle = yAngle;
    settings.minDistance = minDistance;
    settings.maxDistance = minDistance + 1;
}
void FollowAgain() { RaceCamera::Instance()->SetActiveModule<RaceCameraModuleDuringRace>()->Modify(); }

void ChangeSpeed(float factor) {
    Time::SetFixedStep(Time::FixedStep() * factor);
    Time::SetScale(Time::Scale() * factor);
}

void ShowHint(const char* name) {
    ResourcesManager::InstantiatePrefab(UiController::Instance()->Object(), "Ui/Tutorial/{0}", name);
}

void HandOverWheel() {
    Follow({0, 1.2f, 0}, 7, 0, 5.5f);
    FollowAgain();
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    EventManager::DispatchEvent(EventTypeConstants::RACE_UI_SHOW);
    RaceCameraRaceSettings& settings = *RaceCamera::Instance()->raceSettings;
    settings.rotationDampeningX = 5;
    settings.rotationDampeningY = 3;
    settings.rotationDampeningZ = 4;
    settings.shakeRadius = 0.2f;
}

}  // namespace

void TutorialUtils::Execute(int triggerId) {
    constexpr float SlowMotion = 5;
    switch (triggerId) {
        case 0: Follow({0, 0.3f, 0}, 1, 180, 4); return FollowAgain();
        case 1: return Watch(80, {6, 2, 0});
        case 11: return Watch(40, {-4, 1.75f, 0});
        case 2: return ChangeSpeed(1 / SlowMotion);
        case 4: ChangeSpeed(SlowMotion); return Watch(50, {-4, 1.75f, 0});
        case 22:
            RaceController::Instance()->SetPhase(RacePhase::Go);
            EventManager::DispatchEvent(SetActiveInputEvent(false));
            Follow({2, 0.7f, 0}, 0, 0, 4);
            return RaceCamera::Instance()->GetModule<RaceCameraModuleDuringRace>()->Modify();
        case 33: return Watch(50, {-4, 2, 0});
        case 55: return HandOverWheel();
        case 60:
        case 86: return ShowHint("NitroTutorial");
        case 70:
        case 82:
        case 84: return ShowHint("DriftTutorialLeft");
        case 80: return ShowHint("DriftTutorialRight");
        case 81: return ShowHint("DriftHoldRightTutorial");
        case 83: return ShowHint("DriftHoldLeftTutorial");
        case 85: return ShowHint("DriftZigZagRightTutorial");
        case 100: return ShowHint("LeftTurnTutorial");
        case 110: return ShowHint("RightTurnTutorial");
        default: return;
    }
}

}  // namespace Game
