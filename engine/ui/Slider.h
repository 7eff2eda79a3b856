#pragma once

#include "engine/scene/Action.h"
#include "engine/ui/Selectable.h"

namespace Engine {

// A value that is dragged along its rectangle, or up it.
class Slider : public Selectable, public PotentialDragHandler, public DragHandler {
public:
    float value = 0, least = 0, most = 1;
    float step = 0;  // 0: any value between
    bool upright = false;
    Ref<SceneObject> handle;  // its middle stands at the value
    Ref<Image> filled;
    Action changed;  // takes the new value, whoever made it

    void SetValue(const float& to);
    void SetValueQuietly(float to);
    void OnPotentialDrag(const PointerEvent& event) override;
    void OnDrag(const PointerEvent& event) override;
    void OnEnabled() override;
    TYPE_OF(Slider, Selectable)

private:
    void ShowValue();
    void Follow(const PointerEvent& event);
    float Held(float to) const;
};

}  // namespace Engine
