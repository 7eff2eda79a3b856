#include "game/camera/StageView.h"

#include <utility>

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/input/Touches.h"
#include "engine/ui/Canvas.h"
#include "game/camera/MenuCamera.h"
#include "game/camera/OrbitCamera.h"
#include "game/ui/DetectTouchMovement.h"

namespace Game {

FIELDS(StageView, free, tapped)

namespace {
constexpr float TapTime = 0.3f, TapWay = 12;  // at most: seconds, canvas units
constexpr float Slide = 8;                    // share of the way to another place, a second
}  // namespace

void StageView::OnPointerDown(const PointerEvent& event) {
    const bool isFlying = MenuCamera::IsInstantiated() && MenuCamera::Instance()->IsFlying();
    fingers.insert(event.pointer);
    if (fingers.size() > 1) {
        moved = TapWay;  // no tap, whichever goes first
        return;
    }
    pressed = event.position;
    moved = 0;
    heldFor = isFlying ? TapTime : 0;                            // who ends the hub's flight opens nothing by it
    if (auto* camera = OrbitCamera::Current()) camera->Touch();  // the finger may be up before this frame is over
}

void StageView::OnDrag(const PointerEvent& event) {
    Vector2 units = event.delta / Canvas::Of(Object())->PixelsPerUnit();
    moved += Length(units);
    if (Touches::Held() > 1) moved += TapWay;
    if (auto* camera = OrbitCamera::Current(); camera && Touches::Held() < 2) camera->Turn(units);
}

void StageView::OnPointerUp(const PointerEvent& event) {
    isTap = fingers.erase(event.pointer) && fingers.empty() && moved < TapWay && heldFor < TapTime;
}

void StageView::OnPointerClick(const PointerEvent& event) {
    if (event.button == PointerButton::Left && std::exchange(isTap, false)) tapped(*this);
}

void StageView::OnFrame() {
    isTap = false;  // its click came at once, or never does
    const bool isHeld = !fingers.empty();
    if (isHeld) heldFor += Time::RealDelta();
    auto* camera = OrbitCamera::Current();
    if (!camera) return;
    if (isHeld) camera->Touch();
    DetectTouchMovement::Calculate();
    float by = DetectTouchMovement::PinchFactor();
    if (!isPinching || by == 1) return;
    const SceneObject* below = Canvas::AnyObjectAt(DetectTouchMovement::Place());
    if (below && below->FindInParents<StageView>() == this) camera->Pinch(by);
}

void StageView::OnLateFrame() {
    auto* orbit = OrbitCamera::Current();
    if (!orbit) return;  // a race has begun to load: its camera is none of the stage's
    Camera* camera = orbit->Object().Find<Camera>();
    Canvas* canvas = Canvas::Of(Object());
    if (!camera || !canvas || !free) return;
    Rect space = free->ScreenRect();
    Vector2 screen = canvas->Size() * canvas->PixelsPerUnit();
    Vector2 wanted = space.Centre() / screen * 2.f - 1.f;
    // Panels that open push the picture aside softly; another stage has it there at once.
    camera->shift = orbit->IsFramed() ? Lerp(camera->shift, wanted, Clamp01(Time::RealDelta() * Slide)) : wanted;
    orbit->SetRoom({space.width / screen.x, space.height / screen.y});
}

}  // namespace Game
