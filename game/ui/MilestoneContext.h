#pragma once

#include <functional>

#include "engine/scene/Context.h"
#include "engine/ui/ScrollView.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

// A step of a ladder: what it takes to get there, and the prize that is to be taken once.
class MilestoneContext : public Context {
public:
    Property<std::string> Title, Points;
    Property<bool> IsLeague;   // the points are the league's
    Property<float> Progress;  // of the way from the step before
    Property<Ptr<ResourceContext>> Prize, PrizeVip;
    Property<bool> HasVip;  // the second one shows
    Property<bool> CanClaim, IsClaimed, IsNext;
    Property<bool> IsHere;          // the player's mark stands in its bar
    std::function<void()> Claimed;  // asks for the prize; whoever owns the list refreshes it
    void OnClaim() {
        if (CanClaim && Claimed) Claimed();
    }
    // Prizes as the configuration writes them; an empty one is none.
    void Show(const std::string& prize, const std::string& prizeVip = "");
    TYPE_OF(MilestoneContext, Context)
};

// Scrolls the first prize that can be claimed into sight, or else the player's mark to the middle.
void ShowPlace(ScrollView& ladder, const Collection<MilestoneContext>& steps);

}  // namespace Game
