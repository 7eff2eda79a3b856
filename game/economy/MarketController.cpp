#include "game/economy/MarketController.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/online/BankStoreManager.h"
#include "game/rules/LeagueMarket.h"
#include "game/rules/MarketOffers.h"
#include "game/ui/UiController.h"

namespace Game {

ENUM_VALUES(MarketControllerTab, Parts, Blueprints, ConvertGold, Gold, Cards, VipSubscription, Crates)
FIELDS(MarketController, scroll, content, contentSingleParent, debugRefresh, starterPack3, starterPack4, starterPack5,
       newCar, cards, boosters, crates, gold, exchange)
HANDLERS(MarketController, RefreshDebug)

// An open market comes forward: what stands above it is closed.
static Hold<MarketController> FindMarket() {
    auto* market = UiController::Instance()->Object().FindInChildren<MarketController>();
    if (!market) return {};
    int place = market->Object().SiblingIndex();
    for (SceneObject* above : market->Object().Parent()->Children())
        if (auto* dialog = above->Find<DialogController>(); dialog && above->SiblingIndex() > place)
            dialog->Close(false);
    return market;
}

Hold<MarketController> MarketController::Open(MarketControllerTab tab) {
    Hold<MarketController> market = FindMarket();
    if (!market) market = UiController::Instance()->ShowDialog<MarketController>("Market");
    if (market) market->Initialize(tab);
    return market;
}

void MarketController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::SPECIAL_OFFER_UPDATED, &MarketController::Build);
    Listen(EventManager::Instance(), EventTypeConstants::CLOSE_ALL_DIALOGS, &DialogController::Terminate);
    // A new season may bring the player into a lower league, whose crates are sold then.
    Listen(EventManager::Instance(), EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP, &MarketController::Build);
    if (goldSection) Build();  // a day may have begun while another screen lay above
}

void MarketController::Initialize(MarketControllerTab to) {
    tab = to;
    debugRefresh->SetActive(GlobalData::IsDebug);
    BankStoreManager::Instance().Open();  // the device may have a connection by now
    Build();
    StartTask(ScrollToTab());
    if (Profile().LeagueMarket.IsUpdatedChecked) return;
    Profile().LeagueMarket.IsUpdatedChecked = true;  // the sections have marked what is new by now
    SaveGame();
}

void MarketController::Build() {
    content->DestroyChildrenNow();
    contentSingleParent->DestroyChildrenNow();

    List<Ptr<Template>> special, unavailable;  // without a price from the store nobody can buy a pack
    for (const auto& offer : MarketOffers::GetStarterPacks()) {
        bool hasPrice = BankStoreManager::Instance().GetProduct(offer->ItemId);
        (hasPrice ? special : unavailable)
            .push_back(offer->ItemId == BankItemConstants::STARTER_PACK_5   ? starterPack5
                       : offer->ItemId == BankItemConstants::STARTER_PACK_4 ? starterPack4
                                                                            : starterPack3);
    }
    if (!Profile().LeagueMarket.NewCarBlueprintId.empty()) special.push_back(newCar);
    special.insert(special.end(), unavailable.begin(), unavailable.end());
    SceneObject* place = contentSingleParent.Get();
    for (const auto& offer : special) {
        Instantiate(offer, place);
        place = content.Get();
    }

    for (const auto& section : {cards, boosters, crates}) Instantiate(section, content.Get());
    goldSection = Instantiate(gold, content.Get());
    exchangeSection = Instantiate(exchange, content.Get());
}

Task<> MarketController::ScrollToTab() {
    co_await EndOfFrame();  // the layout has placed the sections
    RectTransform& page = *scroll->Content();
    float down = 0;
    if (tab == MarketControllerTab::ConvertGold || tab == MarketControllerTab::Gold) {
        auto& section = RectTransform::Of(tab == MarketControllerTab::Gold ? *goldSection : *exchangeSection);
        Rect all = page.ScreenRect();
        float most = std::max(page.Height() - scroll->Viewport().Height(), 0.f);
        down = std::min((all.Top() - section.ScreenRect().Top()) * page.Height() / all.height, most);
    }
    scroll->StopMovement();
    page.SetAnchoredPosition({page.AnchoredPosition().x, down});
}

void MarketController::RefreshDebug() { LeagueMarket::Reset(Profile().LeagueMarket); }

}  // namespace Game
