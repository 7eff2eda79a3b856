#include "game/rules/EntryRules.h"

#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"

namespace Game::Entry {

template <class Config>
static EntryRules Take(const Config& config) {
    return {config.carModels,  config.carClass, config.carRarity, config.partRarity,
            config.partBrands, config.cogMin,   config.cogMax};
}
EntryRules Of(const TournamentConfig& config) { return Take(config); }
EntryRules Of(const ChampionshipConfig& config) { return Take(config); }

static bool Allows(const List<std::string>& list, const std::string& word) {
    return list.empty() || Extensions::Contains(list, word);
}

bool AllowsModel(const EntryRules& rules, const CarConfig& car) {
    if (!Allows(rules.carModels, car.id) || !Allows(rules.carClass, car.carClass)) return false;
    auto blueprint = Extensions::Find(GlobalData::Configurations->Resources_dic, car.blueprintId);
    return !blueprint || Allows(rules.carRarity, blueprint->rarity);
}

static bool IsWithin(const EntryRules& rules, int cog) { return rules.cogMax <= 0 || cog <= rules.cogMax; }

bool CanEnter(const EntryRules& rules, const CarData& car) {
    Ptr<CarConfig> stock = ConfigurationsExtensions::GetStockConfiguration(car);
    return stock && AllowsModel(rules, *stock) && IsWithin(rules, CogWith(car, {}));
}

List<Ptr<CarData>> CarsFor(const EntryRules& rules) {
    List<Ptr<CarData>> cars;
    for (auto& car : User().Cars)
        if (CanEnter(rules, *car) && !Extensions::Exists(cars, [&](auto& other) { return other->Model == car->Model; }))
            cars.push_back(car);
    return cars;
}

bool AllowsCard(const EntryRules& rules, const CarCardDataBase& card, int slot) {
    Ptr<CarUpgradeCardsConfig> kind = DataModelUtils::GetConfig(card);
    return kind && kind->type == CarUpgradeCardsConfig::GetSlotType(slot) && Allows(rules.partRarity, kind->rarity) &&
           Allows(rules.partBrands, kind->brand);
}

List<Ptr<CarCardData>> CardsFor(const EntryRules& rules, int slot) {
    return Where(Profile().CarUpgradeCards, [&](auto& card) { return AllowsCard(rules, card, slot); });
}

bool CanAddCard(const EntryRules& rules, const CarData& car, const List<std::string>& cards) {
    List<std::string> set = cards;
    set.resize(Slots);
    for (std::string& place : set) {
        if (!place.empty()) continue;
        for (auto& card : CardsFor(rules, static_cast<int>(&place - set.data()))) {
            place = card->Id;
            if (IsWithin(rules, CogWith(car, set))) return true;
        }
        place.clear();
    }
    return false;
}

List<std::string> BestCards(const EntryRules& rules, const CarData& car) {
    List<std::string> best(Slots);
    int most = CogWith(car, best);
    for (int slot = 0; slot < Slots; ++slot)
        for (auto& card : CardsFor(rules, slot)) {
            List<std::string> cards = best;
            cards[slot] = card->Id;
            int cog = CogWith(car, cards);
            if (cog <= most || !IsWithin(rules, cog)) continue;
            most = cog;
            best = cards;
        }
    return best;
}

bool AllowsCog(const EntryRules& rules, int cog) {
    return (rules.cogMin <= 0 || cog >= rules.cogMin) && IsWithin(rules, cog);
}

int CogWith(const CarData& car, const List<std::string>& cards) {
    List<std::string> set = cards;
    set.resize(Slots);
    return CarDataExtensions::CalculateCogPlayer(*ConfigurationsExtensions::GetStockConfiguration(car), car.Stars, set);
}

void Wearing::Wear(const List<std::string>& cards) {
    car.UpgradeCards = cards;
    car.UpgradeCards.resize(Slots);
    CarDataExtensions::ClearCogCache(car);
}

}  // namespace Game::Entry
