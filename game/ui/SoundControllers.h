#pragma once

#include "engine/sound/AudioSource.h"
#include "engine/ui/PointerEvents.h"
#include "engine/ui/ScrollView.h"
#include "game/Game.h"

// What documents put on widgets to make them heard.
namespace Game {

enum class ButtonSoundType { NONE, INACTIVE, COMMON, UPGRADE, COMPONENT_SLOT, TAB, SPECIAL };
ENUM(ButtonSoundType)

// On a button, a toggle or whatever else can be pressed. Stands before it: a press may destroy the object.
class ButtonSoundController : public Component, public PointerClickHandler, public SubmitHandler {
public:
    ButtonSoundType soundActive = ButtonSoundType::COMMON;
    ButtonSoundType soundInctive = ButtonSoundType::INACTIVE;  // locked or switched off
    float volume = 1;
    static std::string GetSoundID(ButtonSoundType type);  // empty: silent
    // For what a press may fail to bring, as an upgrade: the handler plays it once that is done; its button has NONE.
    static void Play(ButtonSoundType type, float volume = 1);

    void OnPointerClick(const PointerEvent& event) override;
    void OnSubmit() override;
    TYPE_OF(ButtonSoundController, Component)
};

// On a scroll view: ticks while its content moves, louder when it moves fast.
class ScrollerSoundController : public Component {
public:
    float ignoreDeltaMoving = 1;  // canvas units in a frame
    float maxVolume = 0.5f;

    void OnEnabled() override { framesSeen = 0; }
    void OnLateFrame() override;
    void OnDisabled() override { Stop(); }
    TYPE_OF(ScrollerSoundController, Component)

private:
    void Stop();
    Vector2 oldPosition{0}, oldValue{0};
    float since = 0;  // then, seconds
    int framesSeen = 0;
    Ref<AudioSource> source;
};

enum class SwipeType { Horizontal, Vertical, Both };
ENUM(SwipeType)

// Beside what takes the drags of a screen: a quick stroke of a finger whistles.
class SwipeSoundController : public Component, public PointerDownHandler, public PointerUpHandler {
public:
    SwipeType type = SwipeType::Both;
    float volume = 1;
    static bool Fits(SwipeType type, Vector2 stroke);  // an exactly diagonal one fits all

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    TYPE_OF(SwipeSoundController, Component)

private:
    double pressed = 0;  // real seconds
};

}  // namespace Game
