#pragma once

#include "game/data/ConfigCompetition.h"
#include "game/ui/DialogController.h"

namespace Game {

// The ladder of the leagues.
class LeaguesInfoDialogController : public DialogController {
public:
    void Initialize();  // at the player's league
    const Ptr<LeagueConfig>& Shown() const { return league; }
    TYPE_OF(LeaguesInfoDialogController, DialogController)

private:
    Ptr<LeagueConfig> league;
};

}  // namespace Game
