#pragma once

#include "engine/scene/Action.h"
#include "engine/ui/Selectable.h"

namespace Engine {

class Toggle;

// At most one of its toggles is on: switching one on switches the others off.
class ToggleGroup : public Component {
public:
    bool allowNone = false;  // a press on the one that is on switches it off
    Toggle* Chosen() const;  // none when none is on
    TYPE_OF(ToggleGroup, Component)

private:
    friend class Toggle;
    std::vector<Ref<Toggle>> toggles;
};

// On or off. Tells `changed` on every real change, whether a player or code made it.
class Toggle : public Selectable, public PointerClickHandler, public SubmitHandler {
public:
    bool on = false;
    Ref<ToggleGroup> group;            // none: the nearest one above, if there is one
    Ref<SceneObject> whenOn, whenOff;  // shown in that state
    Action changed;                    // takes the new state
    Action pressed;                    // the same, but only when the player made it

    void SetOn(const bool& value);
    void SetOnQuietly(bool value);  // tells nobody
    void SetGroup(ToggleGroup* to);
    void Press();
    void OnPointerClick(const PointerEvent& event) override;
    void OnSubmit() override;
    void OnCreated() override;
    void OnDestroyed() override;
    TYPE_OF(Toggle, Selectable)

private:
    void ShowState();
};

}  // namespace Engine
