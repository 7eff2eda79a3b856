#pragma once

#include "game/hub/RaceTypeButtonItemContext.h"

namespace Game {

// What the dialogs show in which a race is chosen.
class SelectRaceDialogContext : public Context {
public:
    Collection<RaceTypeButtonItemContext> Items;  // the kinds of races
    Property<bool> IsDebug;
    Property<std::string> LossCups;  // what a defeat takes

    // Where only the kind is chosen: what the chosen one is like and what a win pays.
    Property<Ptr<RaceTypeButtonItemContext>> Chosen;
    Property<bool> CanStart;
    Property<int> PrizeSilver, PrizeCarXp;
    Property<std::string> PrizeCups;
    Property<Ptr<Sprite>> RaceIcon;
    Property<std::string> RaceTypeDesc;

    // Where a race starts at once: the player's league and the season.
    Property<std::string> LeagueTitle, LeagueRating;  // "1240/1500"
    Property<float> CurrentProgress;
    Property<std::string> LeaguePrizeCup, LeaguePrizeSilver, LeaguePrizeFlag;  // of a win: "+18"
    Property<std::string> SeasonTitle, SeasonTimer;
    Property<float> SeasonProgress;
    Property<int> CountChallengeMarker;   // challenges that wait, with their crate
    Property<int> CountTournamentMarker;  // runs that go on or can begin
    Property<bool> IsShowTournamentMarker;
    Property<bool> IsShowChallengeMarker;
    TYPE_OF(SelectRaceDialogContext, Context)
};

}  // namespace Game
