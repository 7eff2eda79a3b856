#include "game/ui/MenuDialogs.h"

#include "game/frame/LocalizationManager.h"
#include "game/ui/MessageDialogController.h"

namespace Game::MenuDialogs {

void Tell(const std::string& textKey) {
    UiController::Instance()->ShowDialog<MessageDialogController>("Message")->Initialize(
        LocalizationManager::Get(textKey));
}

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

Hold<MarketController> OpenMarket(MarketControllerTab tab) {
    Hold<MarketController> market = FindMarket();
    if (!market) market = UiController::Instance()->ShowDialog<MarketController>("Market");
    if (market) market->Initialize(tab);
    return market;
}

}  // namespace Game::MenuDialogs
