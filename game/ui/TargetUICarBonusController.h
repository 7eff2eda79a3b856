#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/RectTransform.h"
#include "game/Game.h"

namespace Game {

// Points at what has scrolled out of sight: an arrow at the upper or lower edge of its own rectangle for each target
// whose middle lies beyond it.
class TargetUICarBonusController : public Component {
public:
    Ptr<Template> targetTemplate;  // a CanvasGroup, and a picture below it that points left

    void CreateMarker(RectTransform* target);  // none is ignored
    void ClearMarkers();

    void OnLateFrame() override;
    TYPE_OF(TargetUICarBonusController, Component)

private:
    struct Marker {
        Ref<RectTransform> target, rect;
    };
    void Point(const Marker& marker, Rect area, float pixelsPerUnit);
    void Spread(float pixelsPerUnit);
    List<Marker> markers;
};

}  // namespace Game
