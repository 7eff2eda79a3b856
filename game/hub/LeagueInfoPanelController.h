#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/Game.h"
#include "game/data/ConfigCompetition.h"

namespace Game {

// A car that a league brings.
class CarContextSmall : public Context {
public:
    Property<std::string> Name;
    Property<Ptr<Sprite>> Image;
    TYPE_OF(CarContextSmall, Context)
};

class LeagueInfoPanelContext : public Context {
public:
    Property<std::string> LeagueTitle, RatingMin;  // "300+"
    Property<bool> IsCurrent;                      // the player's
    Property<std::string> LossCup;                 // what a defeat takes
    Property<std::string> LeaguePrizeCup;          // of a win, as those below
    Property<int> Silver, PlayerExp;
    Property<std::string> Cards, Coins;  // more in crates than in the first league
    Property<bool> HasMore;
    Property<bool> HasCars;  // of its own
    Collection<CarContextSmall> Cars;
    TYPE_OF(LeagueInfoPanelContext, Context)
};

// The card of one league. It slides in from the side and makes room to the other one.
class LeagueInfoPanelController : public Component {
public:
    float timeTotal = 0.5f;                                             // seconds
    void Initialize(int leagueIndex, bool withAnimation, bool isNext);  // the next one comes from the right
    void StartHide(bool isNext);                                        // and is gone then
    TYPE_OF(LeagueInfoPanelController, Component)

private:
    void ShowTerms();
    void Fill();
    Task<> Slide(float goal, bool isLeaving);
    Ptr<LeagueConfig> league;
};

}  // namespace Game
