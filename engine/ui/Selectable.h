#pragma once

#include <set>

#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/PointerEvents.h"

namespace Engine {

// Common to all that can be pressed: whether it reacts, and how it looks in each state.
//   pressed   96 % size, the pressed sprite
//   disabled  its sprite; what it holds in the muted colour and regular letters
//   locked    its sprite; the object `condition` in place of `content`
class Selectable : public Component, public PointerDownHandler, public PointerUpHandler {
public:
    enum class State { Normal, Pressed, Disabled, Locked };

    bool interactable = true, locked = false;
    Ref<Image> target;                                    // none: the image beside it
    Ptr<Sprite> normal, pressed, disabled, lockedSprite;  // none: as it is
    Color muteColour{0.66f, 0.72f, 0.78f};
    Ref<SceneObject> content, condition;
    bool shrinks = true;

    bool IsInteractable() const;  // by its own flag and all groups above
    void SetInteractable(const bool& value);
    void SetLocked(const bool& value);
    State CurrentState() const;
    bool IsHeld() const { return !holders.empty(); }
    void Rest(float seconds);  // looks disabled for so long, and isn't
    bool IsResting() const { return rest > 0; }

    void OnPointerDown(const PointerEvent& event) override;
    void OnPointerUp(const PointerEvent& event) override;
    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    TYPE_OF(Selectable, Component)

protected:
    static constexpr float PressTime = 0.06f, ReleaseTime = 0.12f, PressedSize = 0.96f;  // real seconds
    virtual void Show(State state, bool instant);
    void Flash();  // looks pressed for a moment, for presses that come without a pointer

private:
    void Refresh(bool instant = false);
    State shown = State::Normal;
    unsigned seen = 0;  // which changes of the UI the state takes into account
    float flash = 0, rest = 0;
    std::set<int> holders;  // fingers: who changes hands on a pedal keeps it
    bool muted = false;
    float zoom = 1;
};

}  // namespace Engine
