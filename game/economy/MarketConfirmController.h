#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/ProfileEconomy.h"
#include "game/economy/CardGenericContainer.h"
#include "game/ui/DialogController.h"

namespace Game {

// What an offer of the market holds and costs. Its result tells whether it was bought.
class MarketConfirmController : public DialogController {
public:
    Ref<Label> headerText, amountText, boosterDesc, crateSilverText, crateTotalText;
    Ref<Label> stateText;  // why it can't be bought
    // The inactive buy button still answers when only money is missing: it tells how much.
    Ref<Button> freeButtonActive, freeButtonNotActive, buyButtonActive, buyButtonNotActive;
    Ref<SceneObject> amountGo, cardGo, blueprintGo, cardUnknownGo, boosterGo, crateGo, crateCardsParent;
    Ptr<Template> crateCard;  // bound to a CratesLootInfoItemContext
    Ref<CardGenericContainer> cardObject;
    List<Ref<Image>> priceIcon;
    List<Ref<Label>> priceDiscountText, priceFullText;

    static Hold<MarketConfirmController> Open(const Ptr<MarketItem>& offer);
    void Initialize(const Ptr<MarketItem>& offer);
    void BuyHandler();
    void OnEnabled() override;
    TYPE_OF(MarketConfirmController, DialogController)

private:
    void OnResourcesChanged();
    void UpdateLeague();
    void ShowButton(const ResourceConfig& resource);
    void ShowPrice();
    void ShowBooster();
    void ShowCrate();
    void ShowTotal();
    Ptr<MarketItem> item;
};

}  // namespace Game
