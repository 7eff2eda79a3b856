#include <algorithm>
#include <cmath>

#include "engine/core/Math.h"
#include "game/data/GlobalData.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::CarDataExtensions {

using namespace ConfigurationsExtensions;

namespace {

// The model's row of a skill.
struct SkillRow {
    float power, powerTop, price, priceTop;  // at level 1 and at the highest one
    SkillRow(const CarConfig& config, const std::string& id) {
        List<float> row = config.GetSkillInfo(id);
        power = row[0], powerTop = row[1], price = row[2], priceTop = row[3];
    }
};

float Steps() { return static_cast<float>(std::max(GetSkillLevelMax() - 1, 1)); }

// In the order in which upgrade stages list their power. More isn't better for all of them.
constexpr struct {
    const char* id;
    int sign;
} StagePowers[] = {{CarSkillIdConstants::POWER, 1},
                   {CarSkillIdConstants::NITRO, 1},
                   {CarSkillIdConstants::GEARBOX_TIME, -1},
                   {CarSkillIdConstants::WEIGHT, -1},
                   {CarSkillIdConstants::GRIP, 1}};

}  // namespace

int GetSkillLevelMax() { return GetConstantInt("skillLevelMax"); }
int GetSkillLevelClamped(const CarSkillItem& skill) { return Clamp(skill.Level, 1, GetSkillLevelMax()); }

List<ResourceItem> GetSkillPrice(const CarData& item, const CarSkillItem& skill) {
    return CalculateSkillPrice(item, skill.Id, GetSkillLevelClamped(skill));
}
List<ResourceItem> CalculateSkillPrice(const CarData& item, const std::string& skillId, int skillLevel) {
    SkillRow row(*GetStockConfiguration(item), skillId);
    float level = static_cast<float>(skillLevel - 1);
    float price = row.price + level * level * (row.priceTop - row.price) / (Steps() * Steps());
    return {{ResourceIdConstants::SILVER, 10 * static_cast<int>(std::ceil(price / 10))}};
}

float CalculateSkillPower(const CarData& item, const std::string& skillId, int skillLevel) {
    Ptr<CarConfig> config = GetStockConfiguration(item);
    if (config->active < 1) return 1;
    SkillRow row(*config, skillId);
    return row.power * std::pow(std::pow(row.powerTop / row.power, 1 / Steps()), static_cast<float>(skillLevel - 1));
}

float GetSkillPower(const CarData& item, const std::string& skillId, bool updateCache) {
    std::any cached = item.GetCachedValue(skillId);
    if (cached.has_value() && !updateCache) return std::any_cast<float>(cached);
    Ptr<CarSkillItem> skill = First(item.Skills, [&](auto& entry) { return entry.Id == skillId; });
    float power = CalculateSkillPower(item, skillId, GetSkillLevelClamped(*skill));
    item.AddCacheValue(skillId, power);
    return power;
}

float GetSkillPowerMin(const CarData& item, const std::string& skillId) {
    Ptr<CarConfig> config = GetStockConfiguration(item);
    if (config->active < 1) return 1;
    SkillRow row(*config, skillId);
    auto power = std::ranges::find(StagePowers, skillId, [](auto& entry) { return std::string(entry.id); });
    auto stage = First(GlobalData::Configurations->CarUpgrade, [](auto& entry) { return entry.stage == 1; });
    float stars = static_cast<float>(power->sign * config->skillsMultPerStar[0]) / 100;
    return (1 + stars) * (row.power + stage->powerOnStage[power - StagePowers]);
}

float GetSkillPowerMax(const CarData& item, const std::string& skillId) {
    Ptr<CarConfig> config = GetStockConfiguration(item);
    return config->active < 1 ? 1 : SkillRow(*config, skillId).powerTop;
}

int GetSkillSortingIndex(const std::string& id) {
    using namespace CarSkillIdConstants;
    const char* order[] = {POWER, NITRO, GRIP, GEARBOX_TIME};
    return static_cast<int>(std::ranges::find(order, id) - order);
}

bool CanIncreaseSkill(const CarData& item, const CarSkillItem& skill) {
    return skill.Level < GetSkillLevelMax() &&
           UserProfileExtensions::IsEnoughResources(User(), GetSkillPrice(item, skill));
}
bool CanIncreaseSkill(const CarData& item) {
    return std::ranges::any_of(item.Skills, [&](auto& skill) { return CanIncreaseSkill(item, *skill); });
}

}  // namespace Game::CarDataExtensions
