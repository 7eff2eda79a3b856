#include "game/debug/CratesStageController.h"

#include "game/economy/CratesPlaceController.h"
#include "game/frame/ResourcesManager.h"
#include "game/progression/DailyRewardPlaceController.h"

namespace Game {

FIELDS(CratesStageController)
HANDLERS(CratesStageController, OnSpawn, OnOpen, OnReset, OnParticles, OnReward)

static CratesPlaceController& Place() { return *CratesPlaceController::Instance(); }

void CratesStageController::OnCreated() {
    Prepare(MapSceneManagerItemType::CRATES);
    stage = Instantiate(ResourcesManager::Load<Template>("Prefabs/Stage/Crates"));
    OnSpawn(2);
}
void CratesStageController::OnDestroyed() {
    if (stage) stage->DestroyNow();
    StageDialog::OnDestroyed();
}

void CratesStageController::OnSpawn(int index) {
    if (index == 0)
        Place().Spawn();
    else
        Place().SpawnOne(index);
}

Task<> CratesStageController::OnOpen(int index) {
    if (index == 1) return Place().AnimateLeftCrate();
    return index == 2 ? Place().AnimateCentralCrate() : Place().AnimateRightCrate();
}

void CratesStageController::OnReset() { Place().ResetCrates(); }

void CratesStageController::OnReward() {
    isRewardThere = !isRewardThere;
    auto* place = DailyRewardPlaceController::Instance();
    isRewardThere ? place->CreateObject() : place->DestroyObject();
}

void CratesStageController::OnParticles() {
    areFlying = !areFlying;
    if (!areFlying) return Place().DeactivatedParticleSystem();
    Place().ActivatedSubpartParticleSystem(30);
    Place().ActivatedPartParticleSystem(20);
    Place().ActivatedBlueprintParticleSystem(10);
}

}  // namespace Game
