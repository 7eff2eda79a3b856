#include "game/debug/CratesStageController.h"

#include "game/economy/CratesPlaceController.h"
#include "game/frame/ResourcesManager.h"
#include "game/hub/MapSceneManager.h"
#include "game/progression/DailyRewardPlaceController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CratesStageController)
HANDLERS(CratesStageController, OnSpawn, OnOpen, OnReset, OnParticles, OnReward)

static CratesPlaceController& Place() { return *CratesPlaceController::Instance(); }

void CratesStageController::Open() {
    auto* ui = UiController::Instance();
    ui->ShowDialog<CratesStageController>("CratesStage", *ui->AlwaysOverlayCanvas);
}

void CratesStageController::OnCreated() {
    if (auto* hub = UiController::Instance()->GetCurrentScreen()) hub->Object().SetActive(false);
    MapSceneManager::Instance()->PrepareScene(MapSceneManagerItemType::CRATES);
    stage = Instantiate(ResourcesManager::Load<Template>("Prefabs/Stage/Crates"));
    OnSpawn(2);
}
void CratesStageController::OnDestroyed() {
    if (stage) stage->DestroyNow();
    auto* hub = UiController::IsInstantiated() ? UiController::Instance()->GetCurrentScreen() : nullptr;
    if (hub) hub->Object().SetActive(true);  // it prepares its own stage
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
