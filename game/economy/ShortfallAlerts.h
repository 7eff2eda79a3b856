#pragma once

#include "engine/ui/Label.h"
#include "game/ui/DialogController.h"

namespace Game {

// Shows how much gold is missing.
class GoldAlertController : public DialogController {
public:
    Ref<Label> Amount;
    void Initialize(int need);
    TYPE_OF(GoldAlertController, DialogController)
};

// Shows what is missing and sells it for gold. What costs more gold than the player has, opens the gold alert and stays
// open behind it.
class ExchangeAlertController : public DialogController {
public:
    Ref<Label> AmountText, BuyText;
    void OnNextBtnHandler();
    TYPE_OF(ExchangeAlertController, DialogController)

protected:
    void Offer(const std::string& resource, int missing, int gold);

private:
    std::string resource;
    int amount = 0;
    int fullPrice = 0;
};

class SilverAlertController : public ExchangeAlertController {
public:
    void SetAmount(int amount);
    TYPE_OF(SilverAlertController, ExchangeAlertController)
};

class LuckyChipsAlertController : public ExchangeAlertController {
public:
    void Initialize(int needChips);
    TYPE_OF(LuckyChipsAlertController, ExchangeAlertController)
};

}  // namespace Game
