#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/ResourceItem.h"
#include "game/ui/DialogController.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

class RaceRewardsContext : public Context {
public:
    Collection<ResourceContext> Items;
    // A crate of the league stands apart from the other prizes.
    Property<bool> IsLeagueCrate, CanTakeLeagueCrate;
    Property<std::string> LeagueCrateTitle, LeagueTitle;
    Property<Ptr<Sprite>> CrateImage;
    // What a tournament would pay more from this stage on; at the last one all that it pays.
    Property<std::string> NextSilver, NextCards;
    TYPE_OF(RaceRewardsContext, Context)
};

// What a won race has earned: the dialogs "RaceRewardsLeague" and "RaceRewardsTournament".
class RaceRewardsController : public DialogController {
public:
    void Initialize(const List<ResourceItem>& prizes, bool isTournament = false);
    void OnClickToNext() { Close(false); }
    TYPE_OF(RaceRewardsController, DialogController)

private:
    void ShowCrate(const ResourceItem& crate);
    void ShowTournament();
    Task<> ShowPrizes(List<ResourceItem> prizes);
    Ptr<RaceRewardsContext> context;
};

}  // namespace Game
