#include "game/economy/CurrencyPanelController.h"

#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/MarketController.h"
#include "game/frame/EventManager.h"
#include "game/ui/PanelFigures.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CurrencyPanelContext, GoldCurrency, SilverCurrency)
FIELDS(CurrencyPanelController, usingOnResourcesUpdated, animationTime)
HANDLERS(CurrencyPanelController, OnClickMarket, OnGoldButtonHandler, OnSilverButtonHandler, UpdateCurrency)

void CurrencyPanelController::OnCreated() { context = ContextOf<CurrencyPanelContext>(Object()); }

void CurrencyPanelController::Listen(void (*change)(const std::string& event, const EventHandler& listener)) {
    change(ProfileResourcesChangedEvent::ID, {this, &CurrencyPanelController::OnResourcesUpdated});
    change(EventTypeConstants::SILVER_UPDATED, {this, &CurrencyPanelController::OnSilverUpdated});
    change(EventTypeConstants::GOLD_UPDATED, {this, &CurrencyPanelController::OnGoldUpdated});
}

void CurrencyPanelController::OnEnabled() {
    Listen(EventManager::AddEventListener);
    UpdateCurrency(false);
}

void CurrencyPanelController::OnDisabled() { Listen(EventManager::RemoveEventListener); }

void CurrencyPanelController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    bool isShown = event.ResourceId == "silver" || event.ResourceId == "gold";
    if (usingOnResourcesUpdated && isShown) UpdateCurrency(true);
}

void CurrencyPanelController::UpdateCurrency(bool withAni) {
    UpdateSilver(withAni);
    UpdateGold(withAni);
}

void CurrencyPanelController::Update(const char* resource, int& shown, Property<std::string>& text, Started<>& running,
                                     bool withAni) {
    running.Stop();
    int amount = PanelFigures::Held(resource);
    auto show = [&shown, &text](int value) {
        shown = value;
        text = std::to_string(value);
    };
    if (withAni)
        running = PanelFigures::CountUp(*this, shown, amount, animationTime, show);
    else
        show(amount);
}

void CurrencyPanelController::ShowMarketAtTab(MarketControllerTab tab) { MarketController::Open(tab); }

}  // namespace Game
