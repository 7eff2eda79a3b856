#pragma once

#include "engine/scene/Action.h"
#include "engine/ui/Selectable.h"

namespace Engine {

// Calls `click` when it is pressed and let go, or with the enter key. A locked one calls `lockedClick`, which tells how
// to unlock it. Subclasses change Press, or what leads to it.
class Button : public Selectable, public PointerClickHandler, public SubmitHandler {
public:
    Action click, lockedClick;
    bool careful = false;  // has a price, or gives something up: not for who only taps on (`engine/ui/HastyTaps.h`)
    bool single = false;   // a double click is one press: the next one takes it back, or goes a step further
    bool atOnce = false;   // heard while the finger is still there: many a driver's thumb stays where it pressed
    virtual void Press();
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerClick(const PointerEvent& event) override;  // the left button only
    void OnSubmit() override;                                 // Press, then looks pressed for a moment
    TYPE_OF(Button, Selectable)
};

// Tells when a finger begins to hold it and when it lets go. That finger may have been there before the button, or
// before the end of a pause, and may leave it: it holds the last one on which it was, until it is lifted. The shortest
// tap lasts for a frame: those who look once a frame would miss it.
class HeldButton : public Selectable {
public:
    Action down, up;
    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnDisabled() override;  // lets go
    void OnFrame() override;
    void OnLateFrame() override;
    TYPE_OF(HeldButton, Selectable)

private:
    void LetGo();
    bool isDown = false;
    int64_t pressedIn = 0;  // the frame
};

}  // namespace Engine
