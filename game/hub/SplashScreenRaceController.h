#pragma once

#include "game/race/RaceMemberContext.h"
#include "game/ui/SplashScreenAnimator.h"

namespace Game {

// A member on the intro card.
class SplashScreenRaceItemContext : public RaceMemberContext {
public:
    Property<int> LeagueRatingInt;
    Property<bool> IsShowCups;  // these are league points
    int cog = 0;
    TYPE_OF(SplashScreenRaceItemContext, RaceMemberContext)
};

class SplashScreenRaceContext : public Context {
public:
    Property<std::string> Section, Title, Goal, Description, Tip;
    Property<Ptr<Texture>> Background;  // the cars of the race, photographed
    Property<Ptr<Sprite>> Picture;      // stands in for it
    Collection<SplashScreenRaceItemContext> Items;
    TYPE_OF(SplashScreenRaceContext, Context)
};

// The intro card of a race, on the overlay that covers the way to it.
class SplashScreenRaceController : public Component, public SplashScreenContent {
public:
    std::string title, description;  // text keys of a kind of race; none: what the race itself says

    void Initialize(const ScreenData& data) override;
    TYPE_OF(SplashScreenRaceController, Component)

private:
    void ShowTexts(const RaceData& race);
    void ShowMembers(const RaceData& race);
    Ptr<SplashScreenRaceContext> context;
};

}  // namespace Game
