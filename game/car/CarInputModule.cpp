#include "game/car/CarInputModule.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/core/Time.h"
#include "engine/input/Device.h"
#include "engine/input/Input.h"
#include "engine/input/Keys.h"
#include "engine/input/Touches.h"
#include "engine/scene/Scene.h"
#include "engine/ui/PointerRouter.h"
#include "game/car/Joystick.h"
#include "game/data/GlobalData.h"

namespace Game {

// ----------------------------------------------------------------------------------------------------------- fingers

const TouchInputModuleBase::TouchData* TouchInputModuleBase::CalculateTouchInfo() {
    // Nobody looks in a pause, nor before the green light: who has a finger there afterwards begins to hold it then.
    if (Time::FrameCount() > lastFrame + 1) touchCache = {};
    lastFrame = Time::FrameCount();
    for (TouchData& data : touchCache)
        if (data.isLifted) data = {};
    const TouchData* wiped = nullptr;
    for (const Touch& touch : Touches::All()) {
        if (touch.isWheel) continue;
        TouchData& data = touchCache[static_cast<size_t>(touch.finger)];
        const InputType before = data.inputType;
        // One that has just come down may still wipe, so it steers from the next picture on. On a slow device that
        // would be too late for a bend.
        const bool isEarly = touch.phase == TouchPhase::Began && Time::RealDelta() < LONG_PICTURE;
        const bool slips = touch.phase == TouchPhase::Ended && data.time > 0 &&
                           std::abs(touch.delta.y) < HEIGHT_ERROR_PERCENT * Device::ScreenSize().y;
        Follow(touch, data);
        const bool wipes = !isEarly && !slips && Wipes(data);
        // What is new as it is lifted counts once.
        if (data.isLifted && data.inputType == before)
            data = {};
        else if (wipes)
            wiped = &data;
    }
    return wiped;
}

void TouchInputModuleBase::Follow(const Touch& touch, TouchData& data) const {
    data.isLifted = touch.phase == TouchPhase::Ended;
    if (touch.phase == TouchPhase::Cancelled || (data.isLifted && !data.isHeld)) {
        data = {};
        return;
    }
    const bool isNew = touch.phase == TouchPhase::Began;
    if (isNew || !data.isHeld)
        data = {.id = touch.finger,
                .isHeld = true,
                .isTaken = isNew && IsTaken(touch.finger),
                .beganPosition = isNew ? touch.position - touch.delta : touch.position};
    else
        data.time += Time::Delta();
    data.currentPosition = touch.position;
}

bool TouchInputModuleBase::Wipes(TouchData& data) {
    if (!data.isHeld || data.isTaken || data.inputType == InputType::Ignore) return false;
    const Vector2 screen = Device::ScreenSize();
    const float up = data.currentPosition.y - data.beganPosition.y;
    if (std::abs(up) < HEIGHT_ERROR_PERCENT * screen.y) {
        if (data.inputType == InputType::None)
            data.inputType = data.beganPosition.x > screen.x / 2 ? InputType::Right : InputType::Left;
        return false;
    }
    const InputType before = std::exchange(data.inputType, InputType::None);
    if (std::abs(up) < MIN_HEIGHT_SWIPE_PERCENT * screen.y) return false;
    data.inputType = up > 0 ? InputType::SwipeUp : InputType::SwipeDown;
    // A drift goes on while the finger stays there. Nitro would burn each drop that the bar gets back.
    return data.inputType == InputType::SwipeDown || before != InputType::SwipeUp;
}

bool TouchInputModuleBase::IsTaken(int finger) const { return PointerRouter::StartedOverUi(finger); }

void TouchInputModuleBase::ResetIgnored() {
    for (TouchData& data : touchCache)
        if (data.inputType == InputType::Ignore) data.inputType = InputType::None;
}
void TouchInputModuleBase::SetIgnoreRightLeft() { IgnoreFingers(true), IgnoreFingers(false); }
void TouchInputModuleBase::IgnoreFingers(bool isLeft) {
    for (TouchData& data : touchCache)
        if (data.inputType == (isLeft ? InputType::Left : InputType::Right)) data.inputType = InputType::Ignore;
}

void TouchInputModule::Update() {
    if (const TouchData* wiped = CalculateTouchInfo()) {
        if (wiped->inputType == InputType::SwipeUp)
            isNitro = true;
        else if (wiped->beganPosition.x > Device::ScreenSize().x / 2)
            isDriftRight = true;
        else
            isDriftLeft = true;
    }
    auto longest = [&](InputType side) {
        float time = -1;
        for (const TouchData& data : touchCache)
            if (data.inputType == side) time = std::max(time, data.time);
        return time;
    };
    float left = longest(InputType::Left), right = longest(InputType::Right);
    steering = right > left ? 1.f : left > right ? -1.f : 0.f;
}

// -------------------------------------------------------------------------------------------------------------- tilt

float SensorsUtils::GetAccelSteering() {
    const GameSettings& settings = *GlobalData::GameSettings;
    float tilt = Clamp(Input::Tilt().x, -1.f, 1.f), zone = settings.AccelerometerInputUNullZone;
    return std::abs(tilt) > zone ? tilt * (1 - zone) * settings.AccelerometerInputSensivity : 0;
}

void GyroscopeInputModule::Update() {
    if (const TouchData* wiped = CalculateTouchInfo()) {
        if (wiped->inputType == InputType::SwipeUp)
            isNitro = true;
        else
            isDriftLeft = isDriftRight = true;
    }
    steering = SensorsUtils::GetAccelSteering();
}
void GyroscopeInputModule::Reset() {
    ResetIgnored();
    steering = 0;
}
void GyroscopeInputModule::IgnoreSteering() {
    steering = 0;
    SetIgnoreRightLeft();
}

// ---------------------------------------------------------------------------------------------------------- joystick

void JoystickInputModule::Update() {
    if (!joystick) joystick = Scenes::FindFirst<Joystick>();
    const TouchData* wiped = CalculateTouchInfo();
    if (!wiped) return;
    if (wiped->inputType == InputType::SwipeUp)
        isNitro = true;
    else
        isDriftLeft = isDriftRight = true;
    if (joystick) joystick->ForceHide(wiped->id);
}

// -------------------------------------------------------------------------------------------------------------- keys

static constexpr std::pair<Key, Key> Sides[] = {{Key::Left, Key::Right}, {Key::PadLeft, Key::PadRight}};

float StandaloneInputModule::Held() {
    constexpr float DeadZone = 0.2f;
    // Who changes sides presses the one before he has let go of the other.
    for (auto [left, right] : Sides)
        if (Key side = Keys::LastHeld(left, right); side != Key::None) return side == left ? -1 : 1;
    float stick = Input::Stick().x;
    return std::abs(stick) > DeadZone ? stick : 0;
}

void StandaloneInputModule::Update() {
    float held = Held();
    bool isNew = held * ignored <= 0;
    for (auto [left, right] : Sides) isNew = isNew || Keys::WentDown(left) || Keys::WentDown(right);
    if (isNew) isIgnored = false;
    steering = isIgnored ? 0 : held;
    // Not as long as they are held, or one drift begins the next.
    isNitro = AsksForNitro(Keys::WentDown);
    isDriftLeft = AsksForDrift(true, Keys::WentDown);
    isDriftRight = AsksForDrift(false, Keys::WentDown);
}

bool StandaloneInputModule::AsksForNitro(bool (*is)(Key)) { return is(Key::Up) || is(Key::PadA); }

bool StandaloneInputModule::AsksForDrift(bool isLeft, bool (*is)(Key)) {
    // With the second of the two keys, whichever that is.
    const Key side = isLeft ? Key::Left : Key::Right;
    const bool areHeld = Keys::IsHeld(Key::Down) && Keys::LastHeld(Key::Left, Key::Right) == side;
    return (areHeld && (is(Key::Down) || is(side))) || is(isLeft ? Key::PadLeftShoulder : Key::PadRightShoulder);
}

// Until it is let go, or turned the other way.
void StandaloneInputModule::IgnoreSteering() {
    steering = 0;
    isIgnored = true;
    ignored = Held();
}

}  // namespace Game
