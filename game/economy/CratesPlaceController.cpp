#include "game/economy/CratesPlaceController.h"

#include "engine/draw/ParticleSystem.h"
#include "engine/ui/Animator.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(CratesPlaceController, cratesSubpartParticleSystem, cratesPartParticleSystem, cratesBlueprintParticleSystem,
       centralCratePos, centralCrateRot)

static SceneObject& Make(SceneObject& place, const char* name) {
    return ResourcesManager::InstantiateCachePrefab(place, "Prefabs/SceneDecoration/{0}", name);
}
static void Remove(Ref<SceneObject>& chest) {
    if (chest) chest->Destroy();
    chest = nullptr;
}
static void SetState(const Ref<SceneObject>& chest, int state) {
    if (chest) chest->Get<Animator>().SetInteger("State", state);
}

Ref<SceneObject>& CratesPlaceController::CrateOf(int index) {
    return index == 1 ? leftCrate : index == 2 ? centralCrate : rightCrate;
}

void CratesPlaceController::Spawn() {
    for (auto* crate : {&leftCrate, &centralCrate, &rightCrate}) {
        Remove(*crate);
        *crate = Make(Object(), "Chest");
    }
    ApplyPositions();
}

void CratesPlaceController::SpawnOne(int index) {
    for (auto* crate : {&leftCrate, &centralCrate, &rightCrate}) Remove(*crate);
    CrateOf(index) = Make(Object(), index == 1 ? "ChestNormal" : index == 2 ? "ChestSpecial" : "ChestExclusive");
    ApplyPositions();
}

void CratesPlaceController::ApplyPositions() {
    for (auto* crate : {&leftCrate, &centralCrate, &rightCrate}) {
        if (!*crate) continue;
        (*crate)->SetLocalPosition(centralCratePos);
        (*crate)->SetLocalEuler(centralCrateRot);
    }
}

void CratesPlaceController::ResetCrates() {
    if (!leftCrate) Spawn();
    for (auto* crate : {&leftCrate, &centralCrate, &rightCrate}) SetState(*crate, 0);
}

void CratesPlaceController::ResetCratesOne(int index) {
    if (!CrateOf(index)) SpawnOne(index);
    SetState(CrateOf(index), 0);
}

Task<> CratesPlaceController::Animate(Ref<SceneObject> crate) {
    SetState(crate, 1);
    co_await Seconds(1);
    SetState(crate, 2);
}

void CratesPlaceController::Activate(Ref<SceneObject> effect, int count) {
    if (!effect) return;
    effect->SetActive(true);
    SetCountItemsParticleSystem(*effect, count);
}

void CratesPlaceController::SetCountItemsParticleSystem(SceneObject& effect, int count) {
    effect.Get<ParticleSystem>().most = count;
}

void CratesPlaceController::DeactivatedParticleSystem() {
    for (auto& effect : {cratesSubpartParticleSystem, cratesPartParticleSystem, cratesBlueprintParticleSystem}) {
        if (!effect || !effect->IsActive()) continue;
        effect->Get<ParticleSystem>().Stop();
        effect->SetActive(false);
    }
}

void CratesPlaceController::OnDisabled() {
    for (auto* crate : {&leftCrate, &centralCrate, &rightCrate}) Remove(*crate);
}
void CratesPlaceController::OnDestroyed() {
    DeactivatedParticleSystem();
    Singleton::OnDestroyed();
}

}  // namespace Game
