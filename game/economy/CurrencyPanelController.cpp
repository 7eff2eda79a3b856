#include "game/economy/CurrencyPanelController.h"

#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/MarketController.h"
#include "game/frame/EventManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/ui/PanelFigures.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CurrencyPanelContext, GoldCurrency, SilverCurrency)
FIELDS(CurrencyPanelController, usingOnResourcesUpdated, animationTime)
HANDLERS(CurrencyPanelController, OnClickMarket, OnGoldButtonHandler, OnSilverButtonHandler, UpdateCurrency)

void CurrencyPanelController::OnCreated() { context = ContextOf<CurrencyPanelContext>(Object()); }

void CurrencyPanelController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &CurrencyPanelController::OnResourcesUpdated);
    Listen(EventManager::Instance(), EventTypeConstants::SILVER_UPDATED, &CurrencyPanelController::OnSilverUpdated);
    Listen(EventManager::Instance(), EventTypeConstants::GOLD_UPDATED, &CurrencyPanelController::OnGoldUpdated);
    UpdateCurrency(false);
}

void CurrencyPanelController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    bool isShown = event.ResourceId == "silver" || event.ResourceId == "gold";
    if (usingOnResourcesUpdated && isShown) UpdateCurrency(true);
}

void CurrencyPanelController::UpdateCurrency(bool withAni) {
    UpdateSilver(withAni);
    UpdateGold(withAni);
}

void CurrencyPanelController::Update(const char* resource, Counter& counter, Property<std::string>& text,
                                     bool withAni) {
    int amount = PanelFigures::Held(resource);
    if (withAni && amount == counter.goal && !counter.running.Done()) return;  // anew it would creep to its end
    counter.running.Stop();
    counter.goal = amount;
    auto show = [&counter, &text](int value) {
        counter.shown = value;
        text = ConfigurationsExtensions::GetAmount(value);
    };
    if (withAni)
        counter.running = PanelFigures::CountUp(*this, counter.shown, amount, animationTime, show);
    else
        show(amount);
}

void CurrencyPanelController::ShowMarketAtTab(MarketControllerTab tab) { MarketController::Open(tab); }

}  // namespace Game
