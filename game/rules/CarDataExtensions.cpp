#include "game/rules/CarDataExtensions.h"

#include <algorithm>
#include <cmath>
#include <regex>

#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Math.h"
#include "engine/core/TextTools.h"
#include "engine/files/Crypto.h"
#include "game/data/GlobalData.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game {

FIELDS(CarDataBestShortInfo, number, cog, experience, stars, cclass, model)

CarDataBestShortInfo::CarDataBestShortInfo(const CarData& car, int cog, std::string classId)
    : number(car.Nickname),
      cog(cog),
      experience(car.FinishCount),
      stars(car.Stars),
      cclass(std::move(classId)),
      model(car.Model) {}

namespace CarDataExtensions {

using namespace ConfigurationsExtensions;

int GetStyle(const CarData& item, bool updateCache) {
    std::any cached = item.GetCachedValue("style");
    if (cached.has_value() && !updateCache) return std::any_cast<int>(cached);
    float sum = 0;
    for (const auto& vinyl : item.Vinyls)  // one that this version doesn't have stays on the car, unseen
        if (auto config = GetConfiguration(*vinyl)) sum += static_cast<float>(config->style);
    int style = RoundToInt(sum) + GetStockConfiguration(item)->baseStyle;
    item.AddCacheValue("style", style);
    return style;
}

bool CanLevelUpgrade(const CarData& item, const Ptr<CarLevelConfig>& curLevel) {
    Ptr<CarLevelConfig> level = curLevel ? curLevel : GetLevelCurrent(item);
    if (level->index >= GetLevelMax(item)->index) return false;
    int need = GetLevelNext(item)->minExp - level->minExp;
    return UserProfileExtensions::GetResource(User(), ResourceIdConstants::EXPERIENCE_CAR_FREE) >= need;
}

bool CanTechUpgrade(const CarData& item) {
    return std::ranges::any_of(item.UpgradeCards, [](const std::string& id) {
        Ptr<CarCardData> card = CardUtils::GetCard(id);
        if (id.empty() || !card) return false;
        const List<int>& needs = DataModelUtils::GetConfig(*card)->cardsPerLevel;
        return card->Level < needs.Count() && Profile().GetResource(id) >= needs[card->Level - 1];
    });
}

void AddExperience(CarData& item, int toAdd) {
    item.FinishCount = std::max(0, item.FinishCount + toAdd);
    if (toAdd > 0)
        UserProfileExtensions::UpdateQuestDeltaProgress(Profile(), "collect", {ResourceIdConstants::EXPERIENCE_CAR},
                                                        static_cast<float>(toAdd));
}

int GetCarRaceRetryMax(const CarData& item, int maxTickets, const List<std::string>& carModels) {
    int count = 0, better = 0;
    bool before = true;  // among equals the garage's order counts
    for (const auto& car : User().Cars) {
        before &= car.Get() != &item;
        if (!std::ranges::count(carModels, car->Model)) continue;
        ++count;
        better += GetCog(car) > GetCog(item) || (before && GetCog(car) == GetCog(item));
    }
    return count == 0 || count >= maxTickets ? 1 : maxTickets / count + (better < maxTickets % count);
}

static bool RemoveUnknownParts(CarData& car) {
    return std::erase_if(car.ExternalParts, [](const auto& part) {
        return std::ranges::none_of(EnumNames<ExternalPartType>::List(), [&](const EnumValue& known) {
            return known.value == static_cast<int64_t>(part->PartType);
        });
    });
}

bool Validate(const Ptr<CarData>& car) {
    Ptr<CarConfig> config = GetStockConfiguration(*car);
    if (!config || config->active < 1) {
        std::erase(User().Cars, car);
        return true;
    }
    bool changed = RemoveUnknownParts(*car);
    for (const auto& skill : car->Skills) skill->Level = GetSkillLevelClamped(*skill);
    return changed;
}

void CopyVisuals(CarData& car, const CarData& toCopy) {
    car.Model = toCopy.Model;
    car.ExternalParts = toCopy.ExternalParts;
    car.Vinyls = toCopy.Vinyls;
    car.Materials = toCopy.Materials;
    car.StanceId = toCopy.StanceId;
    RemoveUnknownParts(car);
}

void FixNickname(CarData& item) {
    constexpr std::string_view shown = "BCDFGHJKLMNPQRSTWXZbcdfghjklmnpqrstwxz0123456789";
    constexpr size_t longest = 9;
    std::erase_if(item.Nickname, [&](char c) { return shown.find(c) == shown.npos; });
    if (item.Nickname.size() > longest) item.Nickname.resize(longest);
}

std::string OnPlate(const std::string& text) {
    std::string capitals = ToUpper(text);
    try {
        static const std::string key = "carNumberRegex";
        return std::regex_replace(capitals, std::regex(GetConstantConfiguration(key)), "");
    } catch (const std::regex_error& error) {  // the configuration may come from a server
        Log::Warning(std::string("carNumberRegex is no pattern: ") + error.what());
        return capitals;
    }
}

std::string GetVisualsMD5Hash(const CarData& carData) {
    return Md5(ToJson(carData.ExternalParts) + ToJson(carData.Vinyls) + ToJson(carData.Materials) +
               ToJson(carData.StanceId) + ToJson(carData.Nickname));
}

}  // namespace CarDataExtensions

}  // namespace Game
