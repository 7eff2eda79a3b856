#pragma once

#include "engine/ui/Label.h"
#include "game/race/RaceOrigin.h"
#include "game/ui/DialogController.h"

namespace Game {

// Sells another try that keeps the wins of a series. True when it was paid for.
class RetryAlertController : public DialogController {
public:
    Ref<Label> priceGoldText, descriptionText;
    void Initialize(int wins, RaceOrigin series);
    void OnClickGold();
    void OnCreated() override;
    TYPE_OF(RetryAlertController, DialogController)

private:
    int priceGold = 0;
    RaceOrigin lostRace = RaceOrigin::Random;
};

}  // namespace Game
