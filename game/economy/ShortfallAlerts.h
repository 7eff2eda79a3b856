#pragma once

#include "engine/ui/Label.h"
#include "game/online/BankItemButton.h"
#include "game/ui/DialogController.h"
#include "game/ui/PricedButton.h"

namespace Game {

// Shows how much gold is missing and where gold comes from. With a store it sells the first pack that has more.
class GoldAlertController : public DialogController {
public:
    Ref<Label> Amount, HintText, BuyText;
    Ref<BankItemButton> bankItem;
    void Initialize(int need);
    void OnNextBtnHandler();
    TYPE_OF(GoldAlertController, DialogController)

private:
    void ShowPack(const StoreProduct& product);
};

// Shows what is missing and sells it for gold. What costs more gold than the player has, opens the gold alert and stays
// open behind it.
class ExchangeAlertController : public DialogController {
public:
    Ref<Label> AmountText, BuyText;
    Ref<PricedButton> buy;
    void OnNextBtnHandler();
    void OnEnabled() override;
    TYPE_OF(ExchangeAlertController, DialogController)

protected:
    void Offer(const std::string& resource, int missing, int gold);

private:
    void ShowButton();
    std::string resource;
    int amount = 0;
    int fullPrice = 0;
};

class SilverAlertController : public ExchangeAlertController {
public:
    void SetAmount(int amount);
    void OnClickGoToMarket();
    TYPE_OF(SilverAlertController, ExchangeAlertController)
};

class LuckyChipsAlertController : public ExchangeAlertController {
public:
    void Initialize(int needChips);
    TYPE_OF(LuckyChipsAlertController, ExchangeAlertController)
};

}  // namespace Game
