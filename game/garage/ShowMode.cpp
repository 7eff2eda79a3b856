#include "game/garage/ShowMode.h"

#include "engine/core/Time.h"
#include "game/camera/OrbitCamera.h"
#include "game/frame/MathUtils.h"
#include "game/garage/CarPlaceShowOnlyController.h"
#include "game/ui/ScreenController.h"

namespace Game {

FIELDS(ShowModeContext, IsActiveMotor)
FIELDS(ShowMode, normalModePanel, showModePanel, tabs, room, roomOfShow, normalCamSettingName)
HANDLERS(ShowMode, OnClickShowMode, OnClickNormalMode, OnClickMotorSetter)

static constexpr float Steering = 25;  // degrees: how the car stands in the garage

void ShowMode::OnCreated() { usual = ViewOf(*room); }

void ShowMode::Reset() {
    StopAllTasks();
    SetMotor(false);
    CarPlaceShowOnlyController::Instance()->SetSteering(Steering);
    SetRoom(usual);
    Show(*normalModePanel, 1);
    Show(*showModePanel, 0);
}

void ShowMode::Show(CanvasGroup& panel, float alpha) const {
    panel.Object().SetActive(alpha > 0);
    panel.SetAlpha(alpha);
    panel.SetBlocksTouches(alpha == 1);  // who presses what is fading opens it in the other mode
    if (tabs && &panel == normalModePanel.Get()) Show(*tabs, alpha);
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
        Show(*from, Clamp01(1 - time / Half));
        Show(*to, Clamp01(time / Half - 1));
        float way = MathUtils::LerpTimeToCosLerpTime(time / 2 / Half);
        SetRoom({Lerp(start.lower, goal.lower, way), Lerp(start.upper, goal.upper, way)});
        co_await NextFrame();
    }
    Show(*from, 0);
    Show(*to, 1);
    SetRoom(goal);
}

}  // namespace Game
