#pragma once

#include "engine/ui/RectTransform.h"
#include "game/Game.h"

namespace Game {

// Slides its children up into place, one after the other, once no splash overlay is up. Each one starts its own height
// below. Not for children of a layout group, which would put them back.
class BottomPanelAnimation : public Component {
public:
    float singleItemDuration = 0.18f;  // game seconds
    float delayTime = 0.03f;           // from one child's start to the next one's

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(BottomPanelAnimation, Component)

private:
    struct Item {
        Ref<RectTransform> rect;
        Vector2 rest;
        void Show(float part) const;
    };
    Task<> Animation();
    Task<> Slide(Item item, float delay);
    List<Item> children;
};

}  // namespace Game
