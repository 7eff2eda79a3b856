#include "game/ui/MenuDialogs.h"

#include "engine/files/Resources.h"
#include "game/frame/Console.h"

namespace Game::MenuDialogs {

bool Has(const std::string& name) {
    if (Resources::Find(ResourceKind::Document, "Ui/Dialogs/" + name)) return true;
    Console::Warning("There is no dialog \"" + name + "\"");
    return false;
}

Hold<MarketController> OpenMarket(MarketControllerTab tab) {
    auto market = Open<MarketController>("Market");
    if (market) market->Initialize(tab);
    return market;
}

}  // namespace Game::MenuDialogs
