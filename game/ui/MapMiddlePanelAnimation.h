#pragma once

#include "engine/core/Task.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"

namespace Game {

enum class TypeAnimation { DownUp, TopDown };  // where the middle part comes from: below, above
ENUM(TypeAnimation)

// A panel of three parts: the middle one slides in while the upper one fades in; the whole fades out and is gone.
// Needs a CanvasGroup on its own object and one on the upper part.
class MapMiddlePanelAnimation : public Component {
public:
    TypeAnimation animationType = TypeAnimation::DownUp;
    Ref<SceneObject> upperPanel, middlePanel, bottomPanel;
    float timeTotal = 0.3f;   // real seconds: it also opens in a pause
    float panelHeight = 500;  // that of the canvas, once it has started

    Task<> Appear();  // the bottom part is hidden until then
    Task<> Hide();    // destroys the panel at its end
    void OnStart() override;
    TYPE_OF(MapMiddlePanelAnimation, Component)

private:
    Ref<CanvasGroup> all, upper;
    Ref<RectTransform> middle;
};

}  // namespace Game
