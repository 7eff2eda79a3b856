#pragma once

#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "game/data/ConfigEconomy.h"
#include "game/data/ResourceItem.h"
#include "game/online/BankItemButton.h"
#include "game/ui/DialogController.h"

namespace Game {

// An offer that is sold for money. Its price comes from the store.
class BankItemInfoController : public Component {
public:
    Ref<Label> PriceField, AmountField;
    Ref<SceneObject> LoadingField;  // until the store knows the offer
    Ref<Button> buttonBuy;

    void OnPurchaseClick();
    Task<> OnInfoClick() { return ShowInfo(); }
    void OnCreated() override;
    TYPE_OF(BankItemInfoController, Component)

private:
    Task<> ShowInfo();
    void ShowProduct(const StoreProduct& product);
    bool IsLoadingVisible() const { return LoadingField && LoadingField->IsActiveSelf(); }
    Ptr<BankConfig> config;
    Ref<BankItemButton> bankButton;
};

class BankItemInfoMarketContext : public Context {
public:
    Property<std::string> Title, ButtonLable;
    Property<bool> IsOnSale{true};  // false while the store has no price for it
    TYPE_OF(BankItemInfoMarketContext, Context)
};

// What is in an offer. Its result tells whether the player wants it.
class BankItemInfoMarketController : public DialogController {
public:
    Ref<SceneObject> itemsParent;
    Ptr<Template> prizeEntry;  // of a ResourceContainer
    Ref<ScrollView> scroller;

    void Initialize(const Ptr<BankConfig>& offer, const std::string& price);  // empty: not on sale
    void Initialize(const ResourceItem& single);                              // a gift for a video
    void OnClickCloseFalse() { Close(false); }
    TYPE_OF(BankItemInfoMarketController, DialogController)

private:
    void Show(const List<ResourceItem>& prizes);
    Task<> TimerScroller();
};

}  // namespace Game
