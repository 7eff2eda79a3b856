#include "game/economy/MarketCrates.h"

#include "game/economy/LeagueMarketCrateInfoController.h"
#include "game/economy/MarketConfirmController.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/MarketOffers.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(MarketCrateTile, image, title, price, league)
FIELDS(MarketCrates, first, gold, magic, giant, daily)
HANDLERS(MarketCrates, BuyFirstCrate, BuyGoldCrate, BuyMagicCrate, BuyGiantCrate, BuyDailyCrate)

void MarketCrates::OnCreated() { ShowAll(); }
void MarketCrates::OnEnabled() { InvokeRepeating(&MarketCrates::ShowAll, 1, 1); }
void MarketCrates::OnDisabled() { CancelInvoke(); }

void MarketCrates::ShowAll() {
    using namespace LeagueCrateTypeConstants;
    Show(first, GIANT);
    Show(gold, MARKET1);
    Show(magic, MARKET2);
    Show(giant, MARKET3);
    Show(daily, DAILY);
}

// Among the offers of the day the same crate may cost less.
static Ptr<MarketItem> FindReduced(const std::string& type) { return MarketOffers::FindReduced("crate_" + type); }

void MarketCrates::Show(const MarketCrateTile& tile, const char* type) {
    Ptr<LeagueCratesConfig> crate = CratesUtils::GetLeagueCrate(type);
    tile.image->SetSprite(LoadPicture(crate->img));
    tile.title->SetText(LocalizationManager::Get(crate->name));
    tile.league->SetText(CratesUtils::GetLeagueTitle(*crate));
    Ptr<MarketItem> reduced = FindReduced(type);
    tile.price->SetText(type == LeagueCrateTypeConstants::DAILY
                            ? MarketOffers::GetFreeCrateText()
                            : std::to_string(reduced ? reduced->PriceFinal() : crate->price));
}

void MarketCrates::ShowInfo(const char* type) {
    if (Ptr<MarketItem> reduced = FindReduced(type)) return void(MarketConfirmController::Open(reduced));
    UiController::Instance()
        ->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo")
        ->Initialize(type, "crates", true);
}

void MarketCrates::BuyDailyCrate() {
    if (!MarketOffers::OpenFreeCrate()) return ShowInfo(LeagueCrateTypeConstants::DAILY);
    ShowAll();
}

}  // namespace Game
