#pragma once

#include "engine/scene/Context.h"
#include "game/competition/CompetitionDialog.h"

namespace Game {

// What waits for the player among the competitions.
class CompeteContext : public Context {
public:
    Property<bool> IsTournamentMarker;    // a run goes on, or can begin
    Property<bool> IsChampionshipMarker;  // a prize waits, or a championship of today is not driven yet
    Property<bool> IsSeasonMarker;        // a prize waits
    Property<int> Waiting;                // all that the markers count
    Property<bool> IsWaiting;
    Property<std::string> ChampionshipTimer, SeasonTimer;
    Property<float> ChampionshipProgress, SeasonProgress;  // of its day, and of the season
    void Update();
    TYPE_OF(CompeteContext, Context)
};

// On the hub's button, and in the dialog that it opens.
class CompeteMarkers : public Component {
public:
    void UpdateContext();
    void OnClick();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CompeteMarkers, Component)
};

// The way from the hub to tournaments, championships, duels and leaderboards.
class CompeteDialogController : public CompetitionDialog {
public:
    void OnClickTournaments();
    void OnClickChampionship();
    void OnClickDuels();
    void OnClickLeaders();
    TYPE_OF(CompeteDialogController, CompetitionDialog)
};

}  // namespace Game
