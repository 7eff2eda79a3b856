#include "game/camera/StageView.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/input/Touches.h"
#include "engine/ui/Canvas.h"

namespace Game {

FIELDS(StageView, free, farthest)

namespace {
constexpr float DegreesPerUnit = 0.36f;  // of the canvas: the near side of a car keeps up with the finger
constexpr float RunOut = 4;              // share of its speed that it loses in a second, steadily
constexpr float Slowest = 1.5f;          // degrees a second; below, it stands
constexpr float ZoomMost = 1.45f, ZoomLeast = 0.9f;
}  // namespace

void StageView::Show(SceneObject& shown, Vector3 size, float angle) {
    subject = shown;
    subjectSize = size;
    subject->SetLocalEuler({0, angle, 0});
    speed = turnInLeft = 0;
}

void StageView::TurnIn(float by, float seconds) {
    turnInBy = by;
    turnInLeft = turnInTime = seconds;
    Turn(by);
}

void StageView::Turn(float degrees) {
    if (subject) subject->SetLocalRotation(AngleAxis(degrees, Up) * subject->LocalRotation());
}

void StageView::OnPointerDown(const PointerEvent&) {
    speed = turnInLeft = 0;
    isHeld = true;
}

void StageView::OnDrag(const PointerEvent& event) {
    if (Touches::Count() > 1) return;
    float units = event.delta.x / Canvas::Of(Object())->PixelsPerUnit();
    dragged -= units * DegreesPerUnit;
}

void StageView::OnPointerUp(const PointerEvent&) { isHeld = false; }

void StageView::OnFrame() {
    float time = Time::Delta();
    if (time == 0) return;
    if (turnInLeft > 0) {
        auto rest = [this] { return std::pow(turnInLeft / turnInTime, 3.f) * turnInBy; };
        float before = rest();
        turnInLeft = std::max(0.f, turnInLeft - time);
        Turn(rest() - before);
    }
    if (dragged != 0 || isHeld) {
        Turn(dragged);
        speed = Lerp(speed, dragged / time, std::min(1.f, time * 20));  // of the last few frames
        dragged = 0;
    } else if (speed != 0) {
        Turn(speed * time);
        speed *= std::exp(-RunOut * time);
        if (std::abs(speed) < Slowest) speed = 0;
    }
    Zoom();
}

void StageView::Zoom() {
    float apart = 0;
    if (Touches::Count() == 2) apart = Distance(Touches::All()[0].position, Touches::All()[1].position);
    if (apart > 0 && pinch > 0) zoom = Clamp(zoom * apart / pinch, ZoomLeast, ZoomMost);
    pinch = apart;
}

void StageView::OnLateFrame() { Frame(); }

void StageView::Frame() {
    Camera* camera = Camera::Main();
    Canvas* canvas = Canvas::Of(Object());
    if (!camera || !canvas || !subject || !free) return;
    Vector2 screen = canvas->Size();
    Rect space = free->ScreenRect();
    float scale = canvas->PixelsPerUnit();
    Vector2 aside = space.Centre() / scale - screen / 2.f;
    // Canvas units that a metre takes up, a metre away from the camera.
    float size = screen.y / 2 / std::tan(camera->fieldOfView * DegreesToRadians / 2);
    float distance = size * scale * std::max(1.08f * subjectSize.z / space.width, subjectSize.y / space.height) / zoom;
    distance = std::min(distance, farthest);
    SceneObject& place = camera->Object();
    Vector3 middle = subject->Position() + Up * (subjectSize.y / 2);
    place.SetPosition(middle - place.ForwardAxis() * distance -
                      (place.RightAxis() * aside.x + place.UpAxis() * aside.y) * (distance / size));
}

}  // namespace Game
