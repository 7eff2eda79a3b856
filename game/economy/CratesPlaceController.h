#pragma once

#include "engine/core/Task.h"
#include "engine/core/ValueTypes.h"
#include "game/frame/Singleton.h"

namespace Game {

// Three chests on one spot of the stage, each of which opens, and what flies out of them.
class CratesPlaceController : public Singleton<CratesPlaceController> {
public:
    Ref<SceneObject> cratesSubpartParticleSystem, cratesPartParticleSystem, cratesBlueprintParticleSystem;
    Vector3 centralCratePos{0}, centralCrateRot{0};  // of the spot; degrees
    Ref<SceneObject> leftCrate, centralCrate, rightCrate;

    void Spawn();
    void SpawnOne(int index);  // 1 left, 2 central, any other right; the others go
    void ApplyPositions();
    void ResetCrates();  // shut
    void ResetCratesOne(int index);
    Task<> AnimateLeftCrate() { return Animate(leftCrate); }
    Task<> AnimateCentralCrate() { return Animate(centralCrate); }
    Task<> AnimateRightCrate() { return Animate(rightCrate); }

    void ActivatedSubpartParticleSystem(int count) { Activate(cratesSubpartParticleSystem, count); }
    void ActivatedPartParticleSystem(int count) { Activate(cratesPartParticleSystem, count); }
    void ActivatedBlueprintParticleSystem(int count) { Activate(cratesBlueprintParticleSystem, count); }
    static void SetCountItemsParticleSystem(SceneObject& effect, int count);
    void DeactivatedParticleSystem();

    void OnDisabled() override;
    void OnDestroyed() override;
    TYPE_OF(CratesPlaceController, Component)

private:
    Ref<SceneObject>& CrateOf(int index);
    Task<> Animate(Ref<SceneObject> crate);
    static void Activate(Ref<SceneObject> effect, int count);
};

}  // namespace Game
