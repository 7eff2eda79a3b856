#include "game/competition/SeriesTournamentButtonItemContext.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(SeriesTournamentButtonItemContext, IsUnlocked, IsStarted, NoCurrent, UnlockPoints, Progress, Title, CogMin,
       CogMax, CarRarity, PartRarity, PrizeSilver, PrizeCards, NoCurrentAlert, IsCoupe, IsSedan, IsCrossover, IsSuv,
       IsAll, ShowCog, PartsAll, ShowPartsRarity, ShowPartsBrands, BrandDovava, BrandZivevu, BrandVovaz)
HANDLERS(SeriesTournamentButtonItemContext, OnClick)

namespace {

std::string Coloured(const List<std::string>& rarities) {
    std::string text;
    for (auto& rarity : rarities) {
        Color colour = RarityUtils::GetRarityColor(rarity);
        char hex[7];
        std::snprintf(hex, sizeof hex, "%02X%02X%02X", RoundToInt(colour.r * 255), RoundToInt(colour.g * 255),
                      RoundToInt(colour.b * 255));
        text += Format("{2}<color=#{0}>{1}</color>", std::string(hex), LocalizationManager::Get(rarity),
                       text.empty() ? "" : ", ");
    }
    return text;
}

}  // namespace

void SeriesTournamentButtonItemContext::Initialize(const Ptr<TournamentConfig>& of, int day) {
    config = of;
    deltaDays = day;
    data = UserProfileExtensions::GetCurrentTournamentData(*GlobalData::UserProfile->UserProfileData,
                                                           std::to_string(config->id), deltaDays);
    UpdateContext();
}

void SeriesTournamentButtonItemContext::UpdateContext() {
    playerLevel = ConfigurationsExtensions::GetLevelCurrent(*GlobalData::UserProfile)->index;
    IsUnlocked = playerLevel >= config->userLevel;
    UnlockPoints = LocalizationManager::Get("level_needed", config->userLevel);
    IsStarted = data->IsStarted;
    NoCurrent = deltaDays != 0;
    UpdateContextTimer();

    auto has = [](const List<std::string>& list, const char* word) {
        return Extensions::Contains(list, std::string(word));
    };
    int stages = Tournaments::Stages(*config);
    Progress = stages ? Clamp01(static_cast<float>(data->Progress) / static_cast<float>(stages)) : 0;
    Title = LocalizationManager::Get(config->raceType);
    CogMin = config->cogMin > 0 ? Format("{0} <", config->cogMin) : "";
    CogMax = config->cogMax > 0 ? Format("< {0}", config->cogMax) : "";
    ShowCog = config->cogMin > 0 || config->cogMax > 0;
    IsCoupe = has(config->carClass, "class1");
    IsSedan = has(config->carClass, "class2");
    IsCrossover = has(config->carClass, "class3");
    IsSuv = has(config->carClass, "class4");
    IsAll = config->carClass.empty();
    CarRarity = Coloured(config->carRarity);
    PrizeSilver = std::to_string(stages ? config->prizeSilver[stages - 1] : 0);
    PrizeCards = std::to_string(stages ? config->prizeCardsAmount[stages - 1] : 0);
    PartRarity = Coloured(config->partRarity);
    ShowPartsRarity = !config->partRarity.empty();
    ShowPartsBrands = !config->partBrands.empty();
    PartsAll = !ShowPartsRarity && !ShowPartsBrands;
    BrandDovava = has(config->partBrands, "DOVAVA");
    BrandZivevu = has(config->partBrands, "ZIVEVU");
    BrandVovaz = has(config->partBrands, "VOVAZ");
}

void SeriesTournamentButtonItemContext::UpdateContextTimer() {
    if (data->IsStarted || deltaDays == 0 || playerLevel < config->userLevel) return;
    IsUnlocked = false;
    if (deltaDays < 0) {
        UnlockPoints = LocalizationManager::Get("tournament_over");
        return;
    }
    TimeSpan left = GameDateTime::GetNextDayResetTimer() + TimeSpan::FromDays(deltaDays - 1);
    UnlockPoints = Format("{0}: {1}", LocalizationManager::Get("tournament_will_start"), TimeUtils::ToLowString(left));
}

void SeriesTournamentButtonItemContext::OnClick() {
    if (OnSelect) OnSelect(*this);
}

}  // namespace Game
