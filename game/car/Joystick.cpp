#include "game/car/Joystick.h"

#include <utility>

#include "engine/input/Device.h"
#include "engine/ui/PointerRouter.h"
#include "engine/ui/RectTransform.h"
#include "game/car/Car.h"
#include "game/car/CarInput.h"
#include "game/car/RaceRun.h"
#include "game/data/GlobalData.h"

namespace Game {

FIELDS(Joystick, visuals, handle)

void Joystick::OnPointerDown(const PointerEvent& event) {
    // One that slides in from elsewhere wipes.
    const bool isHere = RectTransform::Of(Object()).ScreenRect().Contains(event.pressPosition);
    if (pointerId != Nobody || !isHere) return;
    pointerId = event.pointer;
    startX = event.position.x;
    visuals->SetActive(true);
    visuals->Get<RectTransform>().ForceLayout();  // its first layout would move it away again
    visuals->SetPosition({event.position, 0});    // objects of the UI stand in pixels
    handle->SetValueQuietly(0.5f);
}

void Joystick::OnDrag(const PointerEvent& event) {
    constexpr float Range = 0.1f;  // of the screen's height, for all of the way
    if (event.pointer != pointerId) return;
    float range = Range * Device::ScreenSize().y * GlobalData::GameSettings->JoystickInputSensivity;
    float way = event.position.x - startX;
    float value = way == 0 ? 0 : Clamp(way / range, -1.f, 1.f);  // the range may be none
    handle->SetValueQuietly(value * 0.5f + 0.5f);
    Steer(value);
}

void Joystick::OnPointerUp(const PointerEvent& event) { ForceHide(event.pointer); }

void Joystick::ForceHide(int gestureId) {
    if (pointerId == Nobody || gestureId != pointerId) return;
    Hide();
    Steer(0);
}

void Joystick::SteerOn() {
    if (pointerId != Nobody) Steer(handle->value * 2 - 1);
}

void Joystick::OnFrame() { PointerRouter::Hold(Object()); }

void Joystick::OnDisabled() {
    const RaceRun* race = RaceRun::Current();
    if (std::exchange(pointerId, Nobody) != Nobody && race && race->Player()) Steer(0);
}

void Joystick::Hide() {
    pointerId = Nobody;
    visuals->SetActive(false);
}

void Joystick::Steer(float value) { RaceRun::Current()->Player()->inputComp->steering = value; }

}  // namespace Game
