#include "game/hub/LeaguesInfoDialogController.h"

#include "game/hub/LeagueUtils.h"

namespace Game {

FIELDS(LeaguesInfoDialogController)

void LeaguesInfoDialogController::Initialize() { league = LeagueUtils::GetCurrentLeague(); }

}  // namespace Game
