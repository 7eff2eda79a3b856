#include "game/ui/AboveTabs.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

namespace Game {

FIELDS(AboveTabs)

void AboveTabs::OnCreated() { size = RectTransform::Of(Object()).SizeDelta(); }

void AboveTabs::OnFrame() {
    constexpr float Tabs = 76, Edge = 2;  // canvas units that the tabs take, and what is left free above
    const Canvas* canvas = Canvas::Of(Object());
    if (!canvas) return;
    const float screen = canvas->Size().y, height = std::min(size.y, screen - Tabs - Edge);
    auto& rect = RectTransform::Of(Object());
    rect.SetSizeDelta({size.x, height});
    rect.SetAnchoredPosition({0, std::max(0.f, Tabs + (height - screen) / 2)});
}

}  // namespace Game
