#pragma once

#include "engine/ui/Label.h"
#include "game/rules/RaceOrigin.h"
#include "game/ui/DialogController.h"

namespace Game {

// Sells another try that keeps the wins of a series, for gold or for a video. True when it was paid for.
class RetryAlertController : public DialogController {
public:
    Ref<Label> priceGoldText, descriptionText;
    Ref<SceneObject> adsButton;  // there while videos are
    void Initialize(int wins, RaceOrigin series);
    void OnClickGold();
    Task<> OnClickAds();
    void OnCreated() override;
    TYPE_OF(RetryAlertController, DialogController)

private:
    RaceOrigin lostRace = RaceOrigin::Random;
};

}  // namespace Game
