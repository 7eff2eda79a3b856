#include "game/garage/ShowMode.h"

#include "engine/core/Time.h"
#include "game/camera/OrbitCamera.h"
#include "game/frame/MathUtils.h"
#include "game/garage/CarPlaceShowOnlyController.h"
#include "game/ui/ScreenController.h"

namespace Game {

FIELDS(ShowModeContext, IsActiveMotor)
FIELDS(ShowMode, normalModePanel, showModePanel, room, roomOfShow, normalCamSettingName)
HANDLERS(ShowMode, OnClickShowMode, OnClickNormalMode, OnClickMotorSetter)

static constexpr float Steering = 25;  // degrees: how the car stands in the garage

void ShowMode::OnCreated() { usual = ViewOf(*room); }

void ShowMode::Reset() {
    StopAllTasks();
    SetMotor(false);
    CarPlaceShowOnlyController::Instance()->SetSteering(Steering);
    SetRoom(usual);
    normalModePanel->Object().SetActive(true);
    normalModePanel->SetAlpha(1);
    showModePanel->Object().SetActive(false);
}

// What the screen was doing ends with its panels.
void ShowMode::StopScreen() {
    StopAllTasks();
    if (auto* screen = FindInParents<ScreenController>()) screen->StopAllTasks();
}

void ShowMode::OnClickShowMode() {
    StopScreen();
    CarPlaceShowOnlyController::Instance()->SetSteering(0);
    OrbitCamera::Current()->RotateToTypeId("view", true);
    StartTask(Switch(normalModePanel, showModePanel, ViewOf(*roomOfShow)));
}

void ShowMode::OnClickNormalMode() {
    StopScreen();
    CarPlaceShowOnlyController::Instance()->SetSteering(Steering);
    SetMotor(false);
    OrbitCamera::Current()->RotateToTypeId(normalCamSettingName);
    StartTask(Switch(showModePanel, normalModePanel, usual));
}

void ShowMode::OnClickMotorSetter() { SetMotor(!ContextOf<ShowModeContext>(showModePanel->Object())->IsActiveMotor); }

void ShowMode::SetMotor(bool on) {
    ContextOf<ShowModeContext>(showModePanel->Object())->IsActiveMotor = on;
    CarPlaceShowOnlyController::Instance()->SetMotor(on);
}

void ShowMode::SetRoom(const View& view) const {
    room->SetOffsetMin(view.lower);
    room->SetOffsetMax(view.upper);
}

// One panel goes, then the other one comes, while the car moves into its new room.
Task<> ShowMode::Switch(Ref<CanvasGroup> from, Ref<CanvasGroup> to, View goal) {
    constexpr float Half = 0.25f;
    View start = ViewOf(*room);
    for (float time = 0; time < 2 * Half; time += Time::Delta()) {
        bool isSecond = time >= Half;
        from->Object().SetActive(!isSecond);
        to->Object().SetActive(isSecond);
        (isSecond ? to : from)->SetAlpha(isSecond ? time / Half - 1 : 1 - time / Half);
        float way = MathUtils::LerpTimeToCosLerpTime(time / 2 / Half);
        SetRoom({Lerp(start.lower, goal.lower, way), Lerp(start.upper, goal.upper, way)});
        co_await NextFrame();
    }
    from->Object().SetActive(false);
    to->Object().SetActive(true);
    to->SetAlpha(1);
    SetRoom(goal);
}

}  // namespace Game
