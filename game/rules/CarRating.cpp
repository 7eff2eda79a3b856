#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Math.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"

// Parameters and rating. All in single precision, in the order that stands here.
namespace Game::CarDataExtensions {

namespace {

// A range of the model and the part of it, in percent, that a card adds; stars raise it, lower it or don't count.
struct Parameter {
    List<int> CarConfig::* whole = nullptr;
    List<float> CarConfig::* range = nullptr;
    float (*card)(const CarUpgradeCardsConfig&);
    int stars = 0;
};
template <auto Field>
float Percent(const CarUpgradeCardsConfig& card) {
    return static_cast<float>(card.*Field);
}
using Car = CarConfig;
using Card = CarUpgradeCardsConfig;
constexpr Parameter Parameters[] = {
    {.whole = &Car::enginePower, .card = Percent<&Card::power>, .stars = 1},
    {.whole = &Car::nitroPower, .card = Percent<&Card::nitroPower>, .stars = 1},
    {.range = &Car::mass, .card = Percent<&Card::weight>, .stars = -1},
    {.range = &Car::traction, .card = Percent<&Card::grip>, .stars = 1},
    {.range = &Car::gearbox, .card = Percent<&Card::gearboxTime>, .stars = -1},
    {.range = &Car::control, .card = Percent<&Card::control>},
    {.whole = &Car::maxSpeed, .card = Percent<&Card::maxSpeed>, .stars = 1},
    {.whole = &Car::nitroTimeMax, .card = Percent<&Card::maxNitroTime>, .stars = 1},
    {.range = &Car::nitroGeneration, .card = Percent<&Card::nitroRestoreSpeed>},
    {.range = &Car::collision, .card = Percent<&Card::collision>},
};

struct Slot {
    Ptr<CarUpgradeCardsConfig> config;
    float multiplier;  // at the card's level
};

// Parameters of one car: its cards and its combo are looked up once for all of them.
class Model {
public:
    Model(const CarConfig& config, int stars, const List<Ptr<CarCardData>>& ucards) : config(config) {
        if (config.active < 1) return;
        for (const auto& card : ucards) {
            if (!card) continue;
            auto found = DataModelUtils::GetConfig(*card);
            slots.push_back({found, found->multPerLevel[card->Level - 1]});
        }
        starBonus = static_cast<float>(config.skillsMultPerStar[stars - 1]) / 100;
        combo = ConfigurationsExtensions::GetComboConfig(config.id, stars);
        if (combo && !IsMet(*combo)) combo = nullptr;
    }

    float Get(CarParameterType id) const {
        if (config.active < 1) return 1;
        size_t index = static_cast<size_t>(id);
        if (index >= std::size(Parameters)) return 0;
        const Parameter& parameter = Parameters[index];
        float sum = 0;
        for (const Slot& slot : slots) sum += parameter.card(*slot.config) / 100 * slot.multiplier;
        float t = Clamp01(sum);
        if (combo && std::ranges::count(combo->parameters, DataModelUtils::ToConfigId(id)))
            t *= 1 + static_cast<float>(combo->effect) / 100;
        return (1 + static_cast<float>(parameter.stars) * starBonus) * Lerp(End(parameter, 0), End(parameter, 1), t);
    }

    int Cog() const {
        using enum CarParameterType;
        return CalculateCog(Get(ENGINE_POWER), Get(GEARBOX), Get(GRIP), Get(WEIGHT), Get(NITRO_POWER));
    }

private:
    float End(const Parameter& parameter, int end) const {
        return parameter.whole ? static_cast<float>((config.*parameter.whole)[end]) : (config.*parameter.range)[end];
    }
    // Every "brand:count" of the combo has its cards.
    bool IsMet(const CarUpgradeComboConfig& wanted) const {
        return std::ranges::all_of(wanted.combo, [&](const std::string& condition) {
            List<std::string> parts = Split(Trim(condition), ':');
            return std::ranges::count(slots, parts[0], [](auto& slot) { return slot.config->brand; }) >=
                   ParseInt(parts[1]);
        });
    }

    const CarConfig& config;
    std::vector<Slot> slots;
    float starBonus = 0;
    Ptr<CarUpgradeComboConfig> combo;  // none unless it counts
};

List<Ptr<CarCardData>> Find(const List<std::string>& ids, const List<Ptr<CarCardData>>& cards) {
    List<Ptr<CarCardData>> found;
    for (const std::string& id : ids) found.push_back(First(cards, [&](auto& card) { return card.Id == id; }));
    return found;
}

const List<Ptr<CarCardData>>& PlayersCards() { return Profile().CarUpgradeCards; }

}  // namespace

float CalculateCarParam(const CarConfig& config, int stars, const List<Ptr<CarCardData>>& ucards, CarParameterType id) {
    return Model(config, stars, ucards).Get(id);
}
float CalculateCarParam(const CarData& item, const List<Ptr<CarCardData>>& ucardsAll, CarParameterType id) {
    auto config = ConfigurationsExtensions::GetStockConfiguration(item);
    return CalculateCarParam(*config, item.Stars, Find(item.UpgradeCards, ucardsAll), id);
}
float CalculateCarParamPlayer(const CarData& item, CarParameterType id) {
    return CalculateCarParam(item, PlayersCards(), id);
}

int CalculateCog(float power, float gearbox, float grip, float weight, float nitro) {
    float a = (power + nitro) * 53.667f;
    float b = a / weight;
    float c = grip + gearbox / -10000;
    return RoundToInt(c * b * 10);
}
int CalculateCog(const CarConfig& config, int stars, const List<Ptr<CarCardData>>& ucards) {
    return Model(config, stars, ucards).Cog();
}
int CalculateCogPlayer(const CarConfig& config, int stars, const List<std::string>& ucards) {
    return CalculateCog(config, stars, Find(ucards, PlayersCards()));
}

int GetCog(const Ptr<CarData>& item, bool updateCache) { return item ? GetCog(*item, updateCache) : 0; }
int GetCog(const CarData& item, bool updateCache) {
    std::any cached = item.GetCachedValue("cog");
    if (cached.has_value() && !updateCache) return std::any_cast<int>(cached);
    auto config = ConfigurationsExtensions::GetStockConfiguration(item);
    int cog = CalculateCogPlayer(*config, item.Stars, item.UpgradeCards);
    item.AddCacheValue("cog", cog);
    return cog;
}

void ClearCogCache(const CarData& item) { item.RemoveCacheValue("cog"); }

int GetCogMax(const CarData& item) {
    auto config = ConfigurationsExtensions::GetStockConfiguration(item);
    float stars = static_cast<float>(config->skillsMultPerStar[item.Stars - 1]) / 100;
    return CalculateCog((1 + stars) * static_cast<float>(config->enginePower[1]), (1 - stars) * config->gearboxTime[1],
                        (1 + stars) * config->grip[1], (1 - stars) * config->weight[1],
                        (1 + stars) * static_cast<float>(config->nitroPower[1]));
}

}  // namespace Game::CarDataExtensions
