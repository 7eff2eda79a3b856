#include "game/rules/UpgradeRules.h"

#include <algorithm>
#include <tuple>

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/EntryRules.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/TuningUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::UpgradeRules {

using ResourceIdConstants::SILVER;

namespace {

// The active car earns tuning points with every change that makes it better; another one once it is changed as the
// active car, also for cards that rose meanwhile.
void BeforeChange() {
    for (const Ptr<CarData>& car : User().Cars) TuningUtils::Watch(*car);
}
void CarsChanged() {
    for (const Ptr<CarData>& car : User().Cars) CarDataExtensions::ClearCogCache(*car);
    User().UpdateCarCogRank = User().UpdateGarageCogRank = true;
    SaveGame();
    if (Ptr<CarData> active = UserProfileExtensions::GetActiveCar(User())) TuningUtils::Compare(*active);
    EventManager::DispatchEvent(EventTypeConstants::CAR_TECH_UPDATED);  // the garage shows the points, too
}

int SlotOf(const std::string& cardId) {
    auto config = DataModelUtils::GetConfig(CarCardDataBase{.Id = cardId});
    return config ? CarUpgradeCardsConfig::GetSlotIndex(config->type) : 0;
}

auto RankOf(const CarCardData& card) {
    auto config = DataModelUtils::GetConfig(card);
    auto brand = ConfigurationsExtensions::GetBrand(config->brand);
    return std::tuple(DataModelUtils::GetLevel(card), RarityUtils::GetRaritySortingIndex(config->rarity),
                      brand ? -brand->sortIndex : 0);
}

}  // namespace

void Choose(const std::string& model) {
    ReservedPrizes::PayCar(User());
    Profile().ActiveCarModel = model;
    EventManager::DispatchEvent(EventTypeConstants::ACTIVE_CAR_MODEL_CHANGED);
    SaveGame();
}

// ------------------------------------------------------------------------------------------------------------- cards

bool IsBetter(const CarCardData& a, const CarCardData& b) { return RankOf(a) > RankOf(b); }

List<Ptr<CarCardData>> GetCards(int slot) {
    return Where(Profile().CarUpgradeCards, [type = CarUpgradeCardsConfig::GetSlotType(slot)](auto& card) {
        auto config = DataModelUtils::GetConfig(card);
        return config && config->type == type;
    });
}

List<Ptr<CarCardData>> GetCardsBestFirst(int slot) {
    List<Ptr<CarCardData>> cards = GetCards(slot);
    std::ranges::stable_sort(cards, [](auto& a, auto& b) { return IsBetter(*a, *b); });
    return cards;
}

List<Ptr<CarCardData>> GetNewCards(const CarData& car, int slot) {
    Ptr<CarCardData> installed = CardUtils::GetCard(car.UpgradeCards[slot]);
    if (!installed || !DataModelUtils::GetConfig(*installed)) return {};
    return Where(GetCards(slot), [&](auto& card) {
        return !std::ranges::count(card.CarModels, car.Model) && IsBetter(card, *installed);
    });
}

List<Ptr<CarCardData>> GetWaitingCards(const CarData& car, int slot) {
    return car.UpgradeCards[slot].empty() ? GetCards(slot) : GetNewCards(car, slot);
}

static Ptr<CarCardData> FindCardToRaise(const CarData& car) {
    const int now = Entry::CogWith(car, car.UpgradeCards);
    for (const std::string& id : car.UpgradeCards) {
        Ptr<CarCardData> card = CardUtils::GetCard(id);
        if (!card || !DataModelUtils::IsReadyToUpgrade(*card)) continue;
        ++card->Level;  // only to look at it: it stays in its slot
        const bool helps = Entry::CogWith(car, car.UpgradeCards) > now;
        --card->Level;
        if (helps) return card;
    }
    return nullptr;
}

// A higher level may still make the car worse: the card may be of a lower rarity, or end a combo.
Ptr<CarCardData> FindBetterCard(const CarData& car) {
    if (Ptr<CarCardData> worn = FindCardToRaise(car)) return worn;
    const int silver = UserProfileExtensions::GetResource(User(), SILVER);
    const int now = Entry::CogWith(car, car.UpgradeCards), worthAChange = now / 100;  // less wins no race
    int most = now;
    Ptr<CarCardData> best;
    for (auto& card : Profile().CarUpgradeCards) {
        const int slot = SlotOf(card->Id);
        if (GetSlotPrice(car, slot, DataModelUtils::GetLevel(*card)) > silver) continue;
        List<std::string> cards = car.UpgradeCards;
        cards[slot] = card->Id;
        const int cog = Entry::CogWith(car, cards), least = car.UpgradeCards[slot].empty() ? now : now + worthAChange;
        if (cog > std::max(least, most)) most = cog, best = card;
    }
    return best;
}

void Install(CarData& car, const std::string& cardId) {
    BeforeChange();
    car.UpgradeCards[SlotOf(cardId)] = cardId;
    CarsChanged();
}

void Remove(CarData& car, const std::string& cardId) {
    std::string& slot = car.UpgradeCards[SlotOf(cardId)];
    if (slot != cardId) return;
    BeforeChange();
    slot.clear();
    CarsChanged();
}

// ------------------------------------------------------------------------------------------------------------- slots

static const List<int>& SlotPrices(const CarData& car) {
    return ConfigurationsExtensions::GetStockConfiguration(car)->slotsUnlockPrice;
}

int GetSlotLevelMax(const CarData& car) { return SlotPrices(car).Count() + 1; }

int GetSlotPrice(const CarData& car, int slot, int level) {
    int price = 0;
    for (int from = car.SlotLevels[slot]; from < std::min(level, GetSlotLevelMax(car)); ++from)
        price += SlotPrices(car)[from - 1];
    return price;
}

std::string GetSlotText(const char* key, const CarData& car, const CarCardData& card) {
    const int level = DataModelUtils::GetLevel(card), price = GetSlotPrice(car, SlotOf(card.Id), level);
    return price > 0 ? LocalizationManager::Get(key, level, ConfigurationsExtensions::GetAmount(price)) : "";
}

bool Fits(const CarData& car, const CarCardData& card) {
    return DataModelUtils::GetLevel(card) <= car.SlotLevels[SlotOf(card.Id)];
}

bool RaiseSlot(CarData& car, int slot, int level) {
    int& own = car.SlotLevels[slot];
    int raised = std::max(own, std::min(level, GetSlotLevelMax(car)));
    if (!Purse::Pay({{SILVER, GetSlotPrice(car, slot, level)}}, [&] { own = raised; })) return false;
    CarsChanged();
    return true;
}

// --------------------------------------------------------------------------------------------- what brings experience

ResourceItem GetPrice(const CarCardData& card) {
    auto config = DataModelUtils::GetConfig(card);
    if (!config || card.Level > config->pricePerLevel.Count()) return {};
    return ConfigurationsUtils::ParseResource(config->pricePerLevel[card.Level - 1]);
}

std::optional<Purse::NewLevel> RaiseCard(CarCardData& card) {
    auto config = DataModelUtils::GetConfig(card);
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(card.Id, 1));
    bool isLast = !config || card.Level > config->cardsPerLevel.Count();
    if (isLast || DataModelUtils::IsReadyToUpgrade(card).isNeedLvl) return {};
    int step = card.Level - 1, experience = config->xpPerLevel[step];
    Purse::NewLevel reached;
    BeforeChange();
    auto raise = [&] {
        ++card.Level;
        card.CarModels.clear();
        reached = Purse::AddExperience(experience);
        UserProfileExtensions::UpdateQuestDeltaProgress(Profile(), "upgrade", {"brand", config->brand}, 1);
        UserProfileExtensions::UpdateQuestDeltaProgress(Profile(), "upgrade", {resource->type, resource->rarity}, 1);
    };
    if (!Purse::Pay({{card.Id, config->cardsPerLevel[step]}, GetPrice(card)}, raise)) return {};
    CarsChanged();
    return reached;
}

std::optional<StarStep> GetNextStar(const CarData& car) {
    auto config = ConfigurationsExtensions::GetStockConfiguration(car);
    if (car.Stars >= config->blueprintsPerStar.Count()) return {};
    return StarStep{.blueprints = config->blueprintsPerStar[car.Stars],
                    .price = ConfigurationsUtils::ParseResource(config->costOfStar[car.Stars - 1]),
                    .bonus = config->skillsMultPerStar[car.Stars]};
}

bool CanPayStar(const CarData& car) {
    std::optional<StarStep> star = GetNextStar(car);
    const std::string& blueprint = ConfigurationsExtensions::GetStockConfiguration(car)->blueprintId;
    return star && UserProfileExtensions::IsEnoughResources(User(), {{blueprint, star->blueprints}, star->price});
}

std::optional<Purse::NewLevel> AddStar(CarData& car) {
    std::optional<StarStep> step = GetNextStar(car);
    if (!step) return {};
    auto config = ConfigurationsExtensions::GetStockConfiguration(car);
    int experience = config->xpPerStar[car.Stars - 1];
    Purse::NewLevel reached;
    BeforeChange();
    auto add = [&] {
        ++car.Stars;
        reached = Purse::AddExperience(experience);
    };
    if (!Purse::Pay({{config->blueprintId, step->blueprints}, step->price}, add)) return {};
    CarsChanged();
    return reached;
}

// ------------------------------------------------------------------------------------------------------------- combos

bool Combo::IsActive() const {
    return std::ranges::all_of(brands, [](const Brand& brand) { return brand.has >= brand.needs; });
}

std::optional<Combo> GetCombo(const CarData& car) {
    Combo combo{.config = ConfigurationsExtensions::GetComboConfig(car.Model, car.Stars)};
    if (!combo.config) return {};
    for (const std::string& condition : combo.config->combo) {
        List<std::string> parts = Split(Trim(condition), ':');
        auto isOfBrand = [&](const std::string& id) {
            auto card = DataModelUtils::GetConfig(CarCardDataBase{.Id = id});
            return card && card->brand == parts[0];
        };
        combo.brands.push_back({.brand = ConfigurationsExtensions::GetBrand(parts[0]),
                                .has = static_cast<int>(std::ranges::count_if(car.UpgradeCards, isOfBrand)),
                                .needs = ParseInt(parts[1])});
    }
    return combo;
}

}  // namespace Game::UpgradeRules
