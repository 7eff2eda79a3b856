#include "game/frame/Extensions.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"

namespace Game::Extensions {

void ScrollToPosition(ScrollView& view, float position) {
    RectTransform* content = view.Content();
    if (!content) return;
    Vector2 place = content->AnchoredPosition(), size = content->Size(), pivot = content->Pivot();
    if (view.vertical)
        place.y = pivot.y == 1 ? size.y * position : pivot.y == 0 ? -size.y * position : 0;
    else
        place.x = (pivot.x == 1 ? size.x : 0) - size.x * position;
    content->SetAnchoredPosition(place);
}

Task<> ScrollToPositionNextFrame(Ref<ScrollView> view, float position) {
    co_await EndOfFrame();
    if (view) ScrollToPosition(*view, position);
}

Task<> ScrollToElementNextFrame(Ref<ScrollView> view, int elementIndex, int totalCount) {
    float before = view->vertical ? 1 : 0.5f;
    bool moves = totalCount > 0 && (view->vertical || view->horizontal);
    float position = moves ? (static_cast<float>(elementIndex) - before) / static_cast<float>(totalCount) : 0;
    return ScrollToPositionNextFrame(view, position);
}

bool IsPointerOverUIObject(Canvas& canvas, Vector3 position) { return canvas.ObjectAt(Vector2(position)); }

CarLightMode GetCarLightMode(TimesOfDayTypes time) {
    using enum CarLightMode;
    switch (time) {
        case TimesOfDayTypes::Night: return All;
        case TimesOfDayTypes::Evening: return LensFlare | Ground | Glow;
        default: return LensFlare | Glow;
    }
}

float GetCarShadowTransparent(TimesOfDayTypes time) {
    return time == TimesOfDayTypes::Night ? 0.1f : time == TimesOfDayTypes::Evening ? 0.5f : 0.3f;
}

}  // namespace Game::Extensions
