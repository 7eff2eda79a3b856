#pragma once

#include "game/frame/Singleton.h"
#include "game/ui/DialogController.h"

namespace Game {

// A place in the menu's scene for the chest of a daily reward.
class DailyRewardPlaceController : public Singleton<DailyRewardPlaceController> {
public:
    void CreateObject();  // unless there is one
    void DestroyObject();
    TYPE_OF(DailyRewardPlaceController, Component)

private:
    Ref<SceneObject> chest;
};

// Tells that wins in a row are at stake.
class WinsSuccessionAlertController : public DialogController {
    TYPE_OF(WinsSuccessionAlertController, DialogController)
};

}  // namespace Game
