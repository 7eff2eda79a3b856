#include "game/competition/EntryTermsContext.h"

#include "engine/core/Format.h"
#include "game/data/Rarity.h"
#include "game/frame/ColorUtils.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"

namespace Game {

FIELDS(EntryTermsContext, CogMin, CogMax, CarRarity, PartRarity, IsCoupe, IsSedan, IsCrossover, IsSuv, IsAll, ShowCog,
       PartsAll, ShowPartsRarity, ShowPartsBrands, BrandDovava, BrandZivevu, BrandVovaz)

static std::string Coloured(const List<std::string>& rarities) {
    std::string text;
    for (auto& rarity : rarities) {
        const std::string colour = ColorUtils::ColorToHexRGB(RarityUtils::GetRarityColor(rarity));
        const std::string name = LocalizationManager::Get(rarity + "_many");
        text += Format("{2}<color=#{0}>{1}</color>", colour, name, text.empty() ? "" : ", ");
    }
    return text;
}

void EntryTermsContext::ShowTerms(const EntryRules& rules) {
    auto has = [](const List<std::string>& list, const char* word) {
        return Extensions::Contains(list, std::string(word));
    };
    CogMin = rules.cogMin > 0 ? Format("{0} ≤", rules.cogMin) : "";
    CogMax = rules.cogMax > 0 ? Format("≤ {0}", rules.cogMax) : "";
    ShowCog = rules.cogMin > 0 || rules.cogMax > 0;
    IsCoupe = has(rules.carClass, "class1");
    IsSedan = has(rules.carClass, "class2");
    IsCrossover = has(rules.carClass, "class3");
    IsSuv = has(rules.carClass, "class4");
    IsAll = rules.carClass.empty();
    CarRarity = Coloured(rules.carRarity);
    PartRarity = Coloured(rules.partRarity);
    ShowPartsRarity = !rules.partRarity.empty();
    ShowPartsBrands = !rules.partBrands.empty();
    PartsAll = !ShowPartsRarity && !ShowPartsBrands;
    BrandDovava = has(rules.partBrands, "DOVAVA");
    BrandZivevu = has(rules.partBrands, "ZIVEVU");
    BrandVovaz = has(rules.partBrands, "VOVAZ");
}

}  // namespace Game
