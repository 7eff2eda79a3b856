#include "game/economy/MarketCrates.h"

#include "game/economy/LeagueMarketCrateInfoController.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/MarketOffers.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(MarketCrateTile, image, title, price, league)
FIELDS(MarketCrates, first, gold, magic, giant, daily)
HANDLERS(MarketCrates, BuyFirstCrate, BuyGoldCrate, BuyMagicCrate, BuyGiantCrate, BuyDailyCrate)

void MarketCrates::OnCreated() {
    using namespace LeagueCrateTypeConstants;
    Show(first, GIANT);
    Show(gold, MARKET1);
    Show(magic, MARKET2);
    Show(giant, MARKET3);
    Show(daily, DAILY);
}

void MarketCrates::OnEnabled() { InvokeRepeating(&MarketCrates::UpdateDaily, 0, 1); }
void MarketCrates::OnDisabled() { CancelInvoke(); }

void MarketCrates::Show(const MarketCrateTile& tile, const char* type) {
    Ptr<LeagueCratesConfig> crate = CratesUtils::GetLeagueCrate(type);
    tile.image->SetSprite(LoadPicture(crate->img));
    tile.title->SetText(LocalizationManager::Get(crate->name));
    tile.league->SetText(CratesUtils::GetLeagueTitle(*crate));
    tile.price->SetText(type == LeagueCrateTypeConstants::DAILY ? MarketOffers::GetFreeCrateText()
                                                                : std::to_string(crate->price));
}

void MarketCrates::UpdateDaily() { daily.price->SetText(MarketOffers::GetFreeCrateText()); }

void MarketCrates::ShowInfo(const char* type) {
    UiController::Instance()
        ->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo")
        ->Initialize(type, "crates", true);
}

void MarketCrates::BuyDailyCrate() {
    if (!MarketOffers::OpenFreeCrate()) return ShowInfo(LeagueCrateTypeConstants::DAILY);
    UpdateDaily();
}

}  // namespace Game
