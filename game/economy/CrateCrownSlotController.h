#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/Game.h"

namespace Game {

class CrateCrownSlotContext : public Context {
public:
    Property<Ptr<Sprite>> CrateImage;
    Property<float> Progress;  // of the quests
    Property<std::string> ProgressTitle;
    Property<int> MarkerNumber;  // quests on offer
    Property<bool> ShowMarker;
    Property<bool> HasPrize;  // one of them is done, or a present waits
    TYPE_OF(CrateCrownSlotContext, Context)
};

// The fifth place of the hub: the crate that the quests of the day lead to.
class CrateCrownSlotController : public Component {
public:
    void UpdateContext();
    void OnClickIsActive();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CrateCrownSlotController, Component)

private:
    Ptr<CrateCrownSlotContext> context;
};

}  // namespace Game
