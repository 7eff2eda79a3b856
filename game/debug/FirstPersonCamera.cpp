#include "game/debug/FirstPersonCamera.h"

#include "engine/core/Time.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"

namespace Game {

ENUM_VALUES(RotationAxes, MouseXAndY, MouseX, MouseY)
FIELDS(FirstPersonCamera, walkSpeed, fovSpeed, axes, sensitivityX, sensitivityY, rotationZ)

FirstPersonCamera* FirstPersonCamera::Flying() { return Scenes::FindFirst<FirstPersonCamera>(); }

void FirstPersonCamera::Switch() {
    if (auto* flying = Flying())
        Destroy(*flying);
    else if (auto* main = Camera::Main())
        main->Object().Add<FirstPersonCamera>();
}

void FirstPersonCamera::OnEnabled() {
    camera = Object().Get<Camera>();
    place = placeBefore = Object().Position();
    angles = anglesBefore = Object().EulerAngles();
    view = viewBefore = camera->fieldOfView;
}

void FirstPersonCamera::OnDisabled() {
    Object().SetPosition(placeBefore);
    Object().SetRotation(Euler(anglesBefore));
    if (camera) camera->fieldOfView = viewBefore;
}

void FirstPersonCamera::OnLateFrame() {
    if (Input::IsMouseHeld(PointerButton::Left)) Turn();
    angles.z = rotationZ;
    Object().SetRotation(Euler(angles));
    Walk(Time::RealDelta());
    Object().SetPosition(place);
    float wheel = Input::Wheel().y;
    if (wheel != 0) view = Clamp(view + (wheel > 0 ? fovSpeed : -fovSpeed) * Time::RealDelta(), 1.f, 170.f);
    camera->fieldOfView = view;
}

void FirstPersonCamera::Turn() {
    constexpr float Pixels = 50;
    Vector2 moved = Input::MouseDelta() / Pixels;
    if (axes != RotationAxes::MouseX) angles.x -= moved.y * sensitivityY;
    if (axes != RotationAxes::MouseY) angles.y += moved.x * sensitivityX;
}

void FirstPersonCamera::Walk(float seconds) {
    auto along = [](Engine::Key forth, Engine::Key back) {
        return static_cast<float>(Keys::IsHeld(forth) - Keys::IsHeld(back));
    };
    Vector3 way = Vector3(0, 1, 0) * along(Key::E, Key::Q) + Object().ForwardAxis() * along(Key::W, Key::S) +
                  Object().RightAxis() * along(Key::D, Key::A);
    place += way * (walkSpeed * seconds);
}

}  // namespace Game
