#include "game/debug/StageDialog.h"

#include "game/ui/UiController.h"

namespace Game {

FIELDS(StageDialog)

void StageDialog::Prepare(MapSceneManagerItemType type) {
    if (auto* hub = UiController::Instance()->GetCurrentScreen()) hub->Object().SetActive(false);
    MapSceneManager::Instance()->PrepareScene(type);
}

void StageDialog::OnDestroyed() {
    auto* hub = UiController::IsInstantiated() ? UiController::Instance()->GetCurrentScreen() : nullptr;
    if (hub) hub->Object().SetActive(true);  // it prepares its own stage
}

}  // namespace Game
