#include "game/styling/VinylTool.h"

#include <cmath>

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PointerRouter.h"
#include "engine/ui/RectTransform.h"
#include "game/camera/OrbitCamera.h"
#include "game/camera/StageView.h"
#include "game/presentation/AudioController.h"
#include "game/rules/VinylRules.h"
#include "game/styling/CarPlaceController.h"
#include "game/styling/StylingScreen.h"
#include "game/ui/DetectTouchMovement.h"

namespace Game {

FIELDS(VinylTool, stage, keySpeed, padSpeed)
FIELDS(PanelToMovedVinyl, tool, ring, held)

namespace {

GarageEditCar& Styled() { return *CarPlaceController::Instance()->Car(); }
float Yaw() { return OrbitCamera::Current() ? OrbitCamera::Current()->Yaw() : 0; }

}  // namespace

void VinylTool::Select(const Ptr<VinylItem>& selected) {
    if (vinyl && vinyl != selected) Styled().SetVinylMode(VinylMode::Default, vinyl, vinyl->TargetType);
    vinyl = selected;
    isGripped = false;
    former = nullptr;
    if (vinyl) Styled().SetVinylMode(VinylMode::Edit, vinyl, vinyl->TargetType);
    stage->isPinching = !vinyl;
}

Ptr<VinylItem> VinylTool::At(Vector2 pixel) const {
    Vector3 from, direction;
    if (Camera* camera = Camera::Main())
        camera->RayAt(pixel, from, direction);
    else
        return nullptr;
    auto touched = Styled().Find(from, direction);
    Ptr<VinylItem> found;
    for (auto& worn : Styled().carData->Vinyls)
        if (touched && Styled().Covers(*worn, *touched)) found = worn;
    return found;
}

// ------------------------------------------------------------------------------------------------------------ changes

void VinylTool::Shown() {
    Styled().UpdateEditVinylMatrix(*vinyl);
    isMoved = true;
}

void VinylTool::MoveVinyl(Vector2 canvasUnits) {
    if (!vinyl) return;
    VinylRules::Move(*vinyl, canvasUnits * padSpeed, Yaw());
    Shown();
}
void VinylTool::ZoomVinyl(float factor) {
    if (!vinyl) return;
    VinylRules::Zoom(*vinyl, vinyl->Scale * (factor - 1));
    Shown();
}
void VinylTool::RotateVinyl(float degrees) {
    if (!vinyl) return;
    VinylRules::Rotate(*vinyl, degrees);
    Shown();
}

// At angle 0 its upper edge points along X.
float VinylTool::Turned() const { return vinyl ? Repeat(VinylRules::SeenTurn(Yaw()) - vinyl->Angle - 90, 360) : 0; }
void VinylTool::TurnTo(float degrees) {
    if (vinyl) RotateVinyl(DeltaAngle(degrees, Turned()));
}

void VinylTool::FlipVinyl() {
    if (!vinyl) return;
    vinyl->Flip = !vinyl->Flip;
    Shown();
}
void VinylTool::PaintVinyl(const std::string& paint) {
    if (!vinyl) return;
    vinyl->ColorId = paint;
    Styled().UpdateEditVinylColor(*vinyl);
    TellCarChanged();
}
void VinylTool::ExchangeVinyl(const std::string& id) {
    if (!vinyl) return;
    VinylRules::SetPicture(*vinyl, id);
    Styled().UpdateEditVinylTexture(*vinyl);
    TellCarChanged();
}

void VinylTool::SwitchTarget() {
    if (!vinyl) return;
    const Ptr<VinylItem> switched = vinyl, here = New<VinylItem>(*vinyl), there = former;
    VinylRules::SwitchTarget(*Styled().carData, switched);
    if (there) {
        switched->X = there->X, switched->Y = there->Y, switched->Angle = there->Angle;
        switched->SideType = there->SideType;
    } else {
        VinylRules::PlaceInSight(*switched);
    }
    Styled().SetVinylMode(VinylMode::Default, switched, here->TargetType);
    Select(switched);
    former = here;
    TellCarChanged();
}

// ------------------------------------------------------------------------------------------------------------ fingers

Vector2 VinylTool::PlaceAt(Vector2 pixel, bool& isFound) const {
    Vector3 from, direction;
    Camera::Main()->RayAt(pixel, from, direction);
    auto touched = Styled().Find(from, direction);
    isFound = touched && touched->target == vinyl->TargetType;
    if (!isFound) return Vector2(0);
    float size = vinyl->TargetType == VinylTargetType::Body ? VinylRules::BodySize : VinylRules::GlassSize;
    return (touched->place - Vector2(0.5f)) * size;
}

void VinylTool::OnPointerDown(const PointerEvent& event) {
    if (isGripped) return;  // another finger has it
    isGripped = vinyl && At(event.position) == vinyl;
    if (!isGripped) return PassOn<PointerDownHandler>(Object(), event);
    finger = event.pointer;
    hasSlipped = false;
    grip = Vector2(vinyl->X, vinyl->Y) - PlaceAt(event.position, isGripped);
    AudioController::Instance()->StartPlay(true, "UI/2911");
}

void VinylTool::OnDrag(const PointerEvent& event) {
    if (!isGripped || event.pointer != finger) return PassOn<DragHandler>(Object(), event);
    if (Touches::Held() > 1) {
        hasSlipped = true;
        return;
    }
    bool isFound = false;
    Vector2 place = PlaceAt(event.position, isFound);
    if (!isFound) return;  // beside the car: it waits at the edge
    if (std::exchange(hasSlipped, false)) grip = Vector2(vinyl->X, vinyl->Y) - place;
    vinyl->X = place.x + grip.x;
    vinyl->Y = place.y + grip.y;
    Shown();
}

void VinylTool::OnPointerUp(const PointerEvent& event) {
    if (!isGripped || event.pointer != finger) return PassOn<PointerUpHandler>(Object(), event);
    isGripped = false;
}

void VinylTool::OnFrame() {
    bool isHeld = vinyl && UseKeys();
    if (isMoved && !isHeld && Touches::Count() == 0) TellMoved();
    if (!vinyl || !IsPinched()) return;
    DetectTouchMovement::Calculate();
    if (float by = DetectTouchMovement::PinchFactor(); by != 1) ZoomVinyl(by);
    if (float turn = DetectTouchMovement::turnAngleDelta; turn != 0) RotateVinyl(-turn * 2 / Pi);
}

// What two fingers do in a list or a dialog is none of its business.
bool VinylTool::IsPinched() const {
    if (Touches::Count() != 2) return false;
    const Touch& first = Touches::All()[0];
    const SceneObject* on =
        first.isWheel ? Canvas::AnyObjectAt(DetectTouchMovement::Place()) : PointerRouter::StartedOver(first.finger);
    return on && (on->FindInParents<VinylTool>() || on->FindInParents<PanelToMovedVinyl>());
}

void VinylTool::OnDisabled() {
    isGripped = false;
    TellMoved();
}

void VinylTool::TellMoved() {
    if (std::exchange(isMoved, false)) TellCarChanged();
}

bool VinylTool::UseKeys() {
    using Engine::Key;
    auto held = [](Key more, Key less) {
        return static_cast<float>(Keys::IsHeld(more)) - static_cast<float>(Keys::IsHeld(less));
    };
    Vector2 way(held(Key::Right, Key::Left), held(Key::Up, Key::Down));
    if (way == Vector2(0)) return false;
    float seconds = Time::Delta();
    if (!Keys::IsHeld(Key::Shift)) {
        MoveVinyl(way * (keySpeed * seconds / padSpeed));
        return true;
    }
    ZoomVinyl(1 + way.y * seconds);
    RotateVinyl(way.x * 90 * seconds);
    return true;
}

// ---------------------------------------------------------------------------------------------------------------- pad

Vector2 PanelToMovedVinyl::FromMiddle(Vector2 pixel) const {
    Rect rect = RectTransform::Of(Object()).ScreenRect();
    return (pixel - rect.Centre()) / (rect.width / 2);
}

void PanelToMovedVinyl::OnPointerDown(const PointerEvent& event) {
    constexpr float Inner = 0.7f;  // of its radius; beyond lies the ring
    isUsingScaleAndRotation = Length(FromMiddle(event.position)) > Inner;
    held->SetActive(true);
    AudioController::Instance()->StartPlay(true, "UI/2911");
}

void PanelToMovedVinyl::OnDrag(const PointerEvent& event) {
    if (Touches::Held() > 1) return;
    Vector2 way = FromMiddle(event.position);
    if (!isUsingScaleAndRotation)
        tool->MoveVinyl(event.delta / Canvas::Of(Object())->PixelsPerUnit());
    else if (Length(way) > 0.1f)
        tool->TurnTo(std::atan2(way.y, way.x) * RadiansToDegrees - 90);
}

void PanelToMovedVinyl::OnPointerUp(const PointerEvent&) { held->SetActive(false); }
void PanelToMovedVinyl::OnDisabled() { held->SetActive(false); }

void PanelToMovedVinyl::OnFrame() { ring->SetLocalEuler({0, 0, tool->Turned()}); }

}  // namespace Game
