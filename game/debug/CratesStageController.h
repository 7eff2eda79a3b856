#pragma once

#include "game/ui/DialogController.h"

namespace Game {

// Tries what the stage of the chests can do. It is built for that alone, in place of the hub's.
class CratesStageController : public DialogController {
public:
    static void Open();       // above the screens, which rest meanwhile
    void OnSpawn(int index);  // 0: three at once
    Task<> OnOpen(int index);
    void OnReset();
    void OnParticles();  // of all kinds, then none
    void OnReward();     // there, then gone

    void OnCreated() override;
    void OnDestroyed() override;
    TYPE_OF(CratesStageController, DialogController)

private:
    Ref<SceneObject> stage;
    bool areFlying = false;
    bool isRewardThere = false;
};

}  // namespace Game
