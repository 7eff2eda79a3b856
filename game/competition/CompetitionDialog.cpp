#include "game/competition/CompetitionDialog.h"

#include "game/frame/EventManager.h"

namespace Game {

FIELDS(CompetitionDialog)
HANDLERS(CompetitionDialog, OnClickToMap)

void CompetitionDialog::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::CLOSE_ALL_DIALOGS, &CompetitionDialog::Terminate);
}
void CompetitionDialog::OnClickToMap() { EventManager::DispatchEvent(EventTypeConstants::CLOSE_ALL_DIALOGS); }

}  // namespace Game
