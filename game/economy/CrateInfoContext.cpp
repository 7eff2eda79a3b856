#include "game/economy/CrateInfoContext.h"

#include "game/data/Rarity.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CratesUtils.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

FIELDS(CratesLootInfoItemContext, ImageColor, RarityIndex, Amount, Rarity)
FIELDS(CrateInfoContext, CrateTitle, LeagueTitle, CrateImage, Silver, TotalPrizes, Items, IsShowAnyInfo)

void CrateInfoContext::ShowCrate(const LeagueCratesConfig& crate) {
    CrateTitle = LocalizationManager::Get(crate.name);
    bool isTutorial = crate.type == LeagueCrateTypeConstants::TUTORIAL;  // of no league
    LeagueTitle = isTutorial ? "" : CratesUtils::GetLeagueTitle(crate);
    CrateImage = LoadPicture(crate.img);
    Silver = crate.money;
    ShowTotal(crate);
    Items.Clear();
    for (const auto& entry : CratesUtils::GetGuaranties(crate)) {
        auto row = New<CratesLootInfoItemContext>();
        row->ImageColor = RarityUtils::GetBlueprintRarityColor(entry.rarity);
        row->RarityIndex = RarityUtils::GetRaritySortingIndex(entry.rarity);
        row->Amount = "x" + std::to_string(entry.count);
        row->Rarity = LocalizationManager::GetFor(entry.count, entry.rarity);
        Items.Add(row);
    }
    IsShowAnyInfo = Items.Count() > 0;
}

void CrateInfoContext::ShowTotal(const LeagueCratesConfig& crate) { TotalPrizes = CratesUtils::GetCardsTotal(crate); }

}  // namespace Game
