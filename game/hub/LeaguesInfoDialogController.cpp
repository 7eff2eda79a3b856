#include "game/hub/LeaguesInfoDialogController.h"

#include "game/rules/LeagueUtils.h"

namespace Game {

FIELDS(LeaguesInfoDialogController)

void LeaguesInfoDialogController::Initialize() { league = LeagueUtils::GetCurrentLeague(); }

}  // namespace Game
