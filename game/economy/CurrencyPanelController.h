#pragma once

#include "engine/scene/Context.h"
#include "game/economy/MarketController.h"

namespace Game {

class ProfileResourcesChangedEvent;

class CurrencyPanelContext : public Context {
public:
    Property<std::string> GoldCurrency;
    Property<std::string> SilverCurrency;
    TYPE_OF(CurrencyPanelContext, Context)
};

// Silver and gold, which count to their new amount. All of it leads to the market.
class CurrencyPanelController : public Component {
public:
    bool usingOnResourcesUpdated = true;  // follows the purse by itself, else only SILVER_UPDATED and GOLD_UPDATED
    float animationTime = 1;              // of a count, seconds

    void OnClickMarket() { ShowMarketAtTab(MarketControllerTab::Crates); }
    void OnGoldButtonHandler() { ShowMarketAtTab(MarketControllerTab::Gold); }
    void OnSilverButtonHandler() { ShowMarketAtTab(MarketControllerTab::ConvertGold); }
    void UpdateCurrency(bool withAni);

    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(CurrencyPanelController, Component)

private:
    static void ShowMarketAtTab(MarketControllerTab tab);
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    void OnSilverUpdated() { UpdateSilver(true); }
    void OnGoldUpdated() { UpdateGold(true); }
    struct Counter {
        int shown = 0, goal = 0;  // a new count starts from what is shown
        Started<> running;
    };
    void UpdateSilver(bool withAni) { Update("silver", silver, context->SilverCurrency, withAni); }
    void UpdateGold(bool withAni) { Update("gold", gold, context->GoldCurrency, withAni); }
    void Update(const char* resource, Counter& counter, Property<std::string>& text, bool withAni);

    Ptr<CurrencyPanelContext> context;
    Counter gold, silver;
};

}  // namespace Game
