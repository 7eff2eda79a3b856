#pragma once

#include <array>

#include "engine/core/Math.h"
#include "engine/core/Pointers.h"
#include "game/Game.h"

namespace Engine {
enum class Key;
struct Touch;
}  // namespace Engine

namespace Game {

class Joystick;

// One way of steering.
class CarInputModule {
public:
    virtual ~CarInputModule() = default;
    bool isNitro = false, isDriftLeft = false, isDriftRight = false;
    float steering = 0;
    virtual void Update() {}
    virtual void Reset() {}           // what is held counts again
    virtual void IgnoreSteering() {}  // until it is let go
    virtual void IgnoreFingers(bool /*isLeft*/) {}
};

// Fingers that are held still steer; a way up or down the screen is a wipe. Those that came down on a button of the
// screen belong to that button.
class TouchInputModuleBase : public CarInputModule {
public:
    void Reset() override { ResetIgnored(); }
    void IgnoreSteering() override { SetIgnoreRightLeft(); }
    void IgnoreFingers(bool isLeft) override;

protected:
    enum class InputType { None, SwipeUp, SwipeDown, Left, Right, Ignore };
    struct TouchData {
        int id = 0;
        bool isHeld = false;
        bool isTaken = false;   // by a button
        bool isLifted = false;  // since the last frame
        InputType inputType = InputType::None;
        Vector2 beganPosition{0}, currentPosition{0};
        float time = 0;  // held
    };
    const TouchData* CalculateTouchInfo();  // the finger whose wipe counts in this frame, or none
    void ResetIgnored();
    void SetIgnoreRightLeft();
    virtual bool IsTaken(int finger) const;
    std::array<TouchData, 10> touchCache;

private:
    static constexpr float MIN_HEIGHT_SWIPE_PERCENT = 0.1f, HEIGHT_ERROR_PERCENT = 0.05f;
    static constexpr float LONG_PICTURE = 0.04f;  // seconds
    void Follow(const Engine::Touch& touch, TouchData& data) const;
    static bool Wipes(TouchData& data);  // finds out what the finger does; true for a wipe that counts
    int64_t lastFrame = 0;               // in which the fingers were read
};

class TouchInputModule : public TouchInputModuleBase {
public:
    void Update() override;
};

// The device is the wheel.
class GyroscopeInputModule : public TouchInputModuleBase {
public:
    void Update() override;
    void Reset() override;
    void IgnoreSteering() override;
};

// The joystick on the screen steers; a wipe of the finger that holds it lets it go.
class JoystickInputModule : public TouchInputModuleBase {
public:
    void Update() override;

protected:
    bool IsTaken(int) const override { return false; }  // the joystick lies under all of them

private:
    Ref<Joystick> joystick;
};

// Arrows, and a gamepad's left side. They work beside every way of steering.
class StandaloneInputModule : public CarInputModule {
public:
    void Update() override;
    void Reset() override { isIgnored = false; }
    void IgnoreSteering() override;
    // What the keys ask for: something new by Keys::WentDown; by Keys::IsHeld as long as they are held.
    static bool AsksForNitro(bool (*is)(Key));
    static bool AsksForDrift(bool isLeft, bool (*is)(Key));

private:
    static float Held();
    bool isIgnored = false;
    float ignored = 0;  // what was held then
};

// The keypad, in debug mode: 4 and 6 steer, 8 is nitro, 1 and 3 drift.
class KeyboardDebugInputModule : public CarInputModule {
public:
    void Update() override;
    void Reset() override;
    void IgnoreSteering() override { steering = 0; }
};

namespace SensorsUtils {
float GetAccelSteering();
}

}  // namespace Game
