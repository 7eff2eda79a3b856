#pragma once

#include "engine/ui/ScrollView.h"
#include "game/ui/MilestoneContext.h"

namespace Game {

class TuningPrizesPanelContext : public Context {
public:
    Property<bool> IsShown;  // not for a car that the player doesn't own
    Property<int> TuningPoints;
    Collection<MilestoneContext> TuningPrizes;
    TYPE_OF(TuningPrizesPanelContext, Context)
};

// What a car's owner gets for making it better, stage by stage. A stage that is reached has paid already.
class TuningPrizesPanelController : public Component {
public:
    Ref<ScrollView> scroller;
    void UpdatePrizes(const std::string& model);
    TYPE_OF(TuningPrizesPanelController, Component)

private:
    Task<> ScrollTo(int index);
};

}  // namespace Game
