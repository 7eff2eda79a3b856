#pragma once

#include "game/presentation/MapSceneManager.h"
#include "game/ui/DialogController.h"

namespace Game {

// A tool that shows a set-up of the menu's scene of its own; the hub waits behind it.
class StageDialog : public DialogController {
public:
    void OnDestroyed() override;
    TYPE_OF(StageDialog, DialogController)

protected:
    static void Prepare(MapSceneManagerItemType type);
};

}  // namespace Game
