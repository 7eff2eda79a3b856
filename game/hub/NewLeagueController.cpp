#include "game/hub/NewLeagueController.h"

#include "game/hub/LeagueInfoPanelController.h"
#include "game/rules/LeagueUtils.h"

namespace Game {

FIELDS(NewLeagueController)

void NewLeagueController::OnStart() {
    FindInChildren<LeagueInfoPanelController>()->Initialize(LeagueUtils::GetCurrentLeague()->index, false, false);
}

}  // namespace Game
