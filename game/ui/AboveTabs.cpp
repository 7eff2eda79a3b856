#include "game/ui/AboveTabs.h"

#include <algorithm>

#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "game/ui/ScreenController.h"

namespace Game {

FIELDS(AboveTabs)

void AboveTabs::OnCreated() { size = RectTransform::Of(Object()).SizeDelta(); }

void AboveTabs::OnEnabled() {
    const auto* screen = FindInParents<ScreenController>();
    hasTabs = !screen || screen->FindInChildren<MenuTabs>(true);
    OnFrame();
}

void AboveTabs::OnFrame() {
    const float tabs = hasTabs ? 76.f : 0.f;  // canvas units that they take
    constexpr float Edge = 2;                 // what is left free above
    const Canvas* canvas = Canvas::Of(Object());
    if (!canvas) return;
    const float screen = canvas->Size().y, height = std::min(size.y, screen - tabs - Edge);
    auto& rect = RectTransform::Of(Object());
    rect.SetSizeDelta({size.x, height});
    rect.SetAnchoredPosition({0, std::max(0.f, tabs + (height - screen) / 2)});
}

}  // namespace Game
