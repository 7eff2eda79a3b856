#pragma once

#include "engine/ui/Canvas.h"
#include "game/economy/CrateInfoContext.h"
#include "game/ui/DialogController.h"

namespace Game {

// A won crate found no free place. It takes that of the first crate that the player opens here; who leaves, loses it.
class NoFreeCrateSlotsAlertController : public DialogController {
public:
    Ref<CanvasGroup> canvasGroup;
    // They come one by one, and look alike: who closes one sees that the next one is another.
    static Hold<NoFreeCrateSlotsAlertController> Open(const std::string& crateId, int number = 1, int of = 1);
    void Initialize(const Ptr<LeagueCratesConfig>& config);
    void OnClickCrate();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(NoFreeCrateSlotsAlertController, DialogController)

private:
    void OnCratesUpdated();
    Task<> CloseAfterOpening();
    Ptr<LeagueCratesConfig> crateConfig;  // none once it has a place
};

}  // namespace Game
