#include "game/ui/MenuDialogs.h"

#include "engine/files/Resources.h"
#include "game/frame/Console.h"
#include "game/frame/LocalizationManager.h"
#include "game/ui/MessageDialogController.h"

namespace Game::MenuDialogs {

bool Has(const std::string& name) {
    if (Resources::Find(ResourceKind::Document, "Ui/Dialogs/" + name)) return true;
    Console::Warning("There is no dialog \"" + name + "\"");
    return false;
}

void Tell(const std::string& textKey) {
    UiController::Instance()->ShowDialog<MessageDialogController>("Message")->Initialize(
        LocalizationManager::Get(textKey));
}

void TellNotOpenYet() { Tell("not_open_yet"); }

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
    if (!market) market = Open<MarketController>("Market");
    if (market) market->Initialize(tab);
    return market;
}

}  // namespace Game::MenuDialogs
