#include "game/progression/DailyRewardPlaceController.h"

#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(DailyRewardPlaceController)
FIELDS(WinsSuccessionAlertController)

void DailyRewardPlaceController::CreateObject() {
    if (!chest)
        chest = Instantiate(ResourcesManager::Load<Template>("Prefabs/SceneDecoration/{0}", "Chest"), &Object());
}

void DailyRewardPlaceController::DestroyObject() {
    if (chest) chest->Destroy();
    chest = nullptr;
}

}  // namespace Game
