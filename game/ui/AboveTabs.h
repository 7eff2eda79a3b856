#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

struct MenuTabs {  // what a screen has when it shows the menu's tabs
    virtual ~MenuTabs() = default;
};

// For the frame of a dialog that a tab of the menu opens: it stands above the tabs, so that they stay in reach. On a
// long phone it is lower than its document says. On a screen without tabs it stands in the middle.
class AboveTabs : public Component {
public:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(AboveTabs, Component)

private:
    Vector2 size{0};
    bool hasTabs = true;
};

}  // namespace Game
