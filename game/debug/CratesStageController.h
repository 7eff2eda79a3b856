#pragma once

#include "game/debug/StageDialog.h"

namespace Game {

// Tries what the stage of the chests can do. It is built for that alone, in place of the hub's.
class CratesStageController : public StageDialog {
public:
    void OnSpawn(int index);  // 0: three at once
    Task<> OnOpen(int index);
    void OnReset();
    void OnParticles();  // of all kinds, then none
    void OnReward();     // there, then gone

    void OnCreated() override;
    void OnDestroyed() override;
    TYPE_OF(CratesStageController, StageDialog)

private:
    Ref<SceneObject> stage;
    bool areFlying = false;
    bool isRewardThere = false;
};

}  // namespace Game
