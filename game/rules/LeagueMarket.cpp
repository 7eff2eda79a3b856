#include "game/rules/LeagueMarket.h"

#include <algorithm>
#include <array>
#include <set>

#include "engine/core/Math.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/Blueprints.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/Goods.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::LeagueMarket {

using Extensions::GetRandom;

namespace {

// The first three items go round in six steps: a free one, one at 25 % off, one at 40 % off.
struct Rotation {
    const char* id;
    int amount;
};
constexpr std::array<std::array<Rotation, 3>, 6> Rotations = {{
    {{{"crate_silver", 1}, {"booster_crate_time", 1}, {"crate_market1", 1}}},
    {{{"gold", 5}, {"crate_magic", 1}, {"booster_crate_cards", 1}}},
    {{{"crate_gold", 1}, {"booster_silver", 1}, {"crate_market2", 1}}},
    {{{"gold", 10}, {"crate_crown", 1}, {"booster_crate_time", 1}}},
    {{{"crate_silver", 1}, {"booster_crate_cards", 1}, {"crate_market3", 1}}},
    {{{"gold", 5}, {"crate_giant", 1}, {"booster_silver", 1}}},
}};
constexpr float Discounts[] = {1, 0.25f, 0.4f, 0, 0, 0};

// The other three are for the player's cars and cards.
struct Group {
    const char* rarity;  // of blueprints and cards
    int cardsMost;
};
constexpr Group Groups[] = {{RarityUtils::COMMON, 35}, {RarityUtils::RARE, 20}, {RarityUtils::EPIC, 15}};

constexpr int BlueprintsMost = 5;

const Configurations& Current() { return *GlobalData::Configurations; }
int Held(const std::string& id) { return UserProfileExtensions::GetResource(User(), id); }

struct OwnedCar {
    Ptr<CarData> car;
    Ptr<CarConfig> config;
    bool CanRise() const { return car && car->Stars < config->blueprintsPerStar.Count(); }
    // Blueprints still missing for its next star, as many as one offer may hold.
    ResourceItem Missing() const {
        int missing = config->blueprintsPerStar[car->Stars] - Held(config->blueprintId);
        return {config->blueprintId, Clamp(missing, 1, BlueprintsMost)};
    }
};
List<OwnedCar> OwnedCars() {
    List<OwnedCar> owned;
    for (const auto& car : User().Cars)
        if (auto config = ConfigurationsExtensions::GetStockConfiguration(*car)) owned.push_back({car, config});
    return owned;
}

std::string NewCarBlueprint() {
    std::set<std::string> classes = {Current().Cars.front()->carClass};
    for (const OwnedCar& owned : OwnedCars()) classes.insert(owned.config->carClass);
    auto free = Where(Current().Cars,
                      [](auto& car) { return car.active > 0 && !UserProfileExtensions::GetCar(User(), car.id); });
    if (free.empty()) return "";
    for (const auto& next : Current().CarClasses) {
        if (classes.contains(next->id)) continue;
        auto ofClass = Where(free, [&](auto& car) { return car.carClass == next->id; });
        if (!ofClass.empty()) return GetRandom(ofClass)->blueprintId;
    }
    return GetRandom(free)->blueprintId;
}

// One that he has and that has steps left, else any of that rarity.
ResourceItem CardOffer(const Group& group) {
    List<ResourceItem> rising, all;
    for (const auto& kind : Current().CarUpgradeCards) {
        const List<int>& amounts = kind->cardsPerLevel;
        if (Blueprints::RarityOf(kind->id) != group.rarity) continue;
        all.emplace_back(kind->id, Clamp(amounts[0], 1, group.cardsMost));
        auto card = CardUtils::GetCard(kind->id);
        if (!card || card->Level >= amounts.Count()) continue;
        rising.emplace_back(kind->id, Clamp(amounts[card->Level - 1] - Held(kind->id), 1, group.cardsMost));
    }
    return GetRandom(rising.empty() ? all : rising);
}

ResourceItem PersonalOffer(const Group& group) {
    const CarConfig& first = *Current().Cars.front();
    if (User().Cars.empty() && Blueprints::RarityOf(first.blueprintId) == group.rarity)
        return {first.blueprintId, first.blueprintsPerStar[1]};
    List<OwnedCar> rising = OwnedCars();
    std::erase_if(rising, [&](const OwnedCar& owned) {
        return !owned.CanRise() || Blueprints::RarityOf(owned.config->blueprintId) != group.rarity;
    });
    return rising.empty() ? CardOffer(group) : GetRandom(rising).Missing();
}

Ptr<MarketItem> MakeItem(const ResourceItem& goods, float discount) {
    auto item = New<MarketItem>();
    item->MarketType = "cards";
    item->ResourceId = goods.Id;
    item->ResourceAmount = goods.Amount;
    item->PriceDiscount = discount;
    ResourceItem price = ConfigurationsUtils::ParseResource(ConfigurationsExtensions::GetConfiguration(goods)->price);
    item->PriceId = price.Id;
    item->PriceAmount = price.Amount * goods.Amount;
    return item;
}

}  // namespace

DateTime GetLastMarketRefreshTime() {
    TimeSpan hour{ConfigurationsExtensions::GetConstantInt("market_lc_refresh_time") * TimeSpan::PerHour};
    DateTime refresh = GameDateTime::TimeZoneToUtc(GameDateTime::NowTimeZone().Date() + hour);
    return GameDateTime::UtcNow() < refresh ? refresh - TimeSpan{TimeSpan::PerDay} : refresh;
}

void Reset(MarketData& marketData) {
    marketData.Updated = GameDateTime::UtcNow();
    marketData.IsUpdatedChecked = false;
    marketData.NewCarBlueprintId = NewCarBlueprint();
    marketData.NewCarBlueprintSold = false;

    List<ResourceItem> goods;
    for (const Rotation& entry : Rotations.at(marketData.ItemsGenerationIndex % Rotations.size()))
        goods.emplace_back(entry.id, entry.amount);
    for (const Group& group : Groups) goods.push_back(PersonalOffer(group));
    marketData.Items.clear();
    for (size_t i = 0; i < goods.size(); ++i) marketData.Items.push_back(MakeItem(goods[i], Discounts[i]));

    int& index = marketData.ItemsGenerationIndex;
    index += index >= 200 ? -99 : 1;
    EventManager::DispatchEvent(EventTypeConstants::MARKET_REFRESHED);
    SaveGame();
}

namespace {

// A blueprint of that rarity: of a car not yet owned, else what an owned one needs.
Goods BlueprintCard(const std::string& rarity) {
    List<OwnedCar> owned = OwnedCars();
    auto carOf = [&](const std::string& blueprint) {
        auto car = std::ranges::find(owned, blueprint, [](auto& entry) { return entry.config->blueprintId; });
        return car == owned.end() ? OwnedCar() : *car;
    };
    auto pool = Where(Current().Resources, [&](auto& resource) {
        return resource.type == ResourceTypeConstants::BLUEPRINT && resource.rarity == rarity &&
               First(Current().Cars, [&](auto& car) { return car.active > 0 && car.blueprintId == resource.id; });
    });
    if (pool.empty()) return {};
    auto fresh = Where(pool, [&](auto& resource) { return !carOf(resource.id).car; });
    if (!fresh.empty()) return Goods(ResourceItem(GetRandom(fresh)->id, 1));
    const std::string& id = GetRandom(pool)->id;
    OwnedCar car = carOf(id);
    return Goods(car.CanRise() ? car.Missing() : ResourceItem(id, 1));
}

Goods FindGoods(const MarketItem& item, const std::string& type) {
    using namespace ResourceIdConstants;
    const std::string& id = item.ResourceId;
    if (type == ResourceTypeConstants::BOOSTER) return Goods(ConfigurationsExtensions::GetBooster(id));
    if (type == ResourceTypeConstants::CRATE) return Goods(CratesUtils::GetMarketCrate(id));
    if (type != ResourceTypeConstants::CARD) return Goods(ResourceItem(id, item.ResourceAmount));
    for (const char* card : {CARD_BLUEPRINT_COMMON, CARD_BLUEPRINT_RARE, CARD_BLUEPRINT_EPIC})
        if (id == card) return BlueprintCard(id.substr(id.rfind('_') + 1));
    return {};
}

}  // namespace

bool IsEnough(const std::string& resource, int held) {
    auto covers = [=](const List<int>& amounts, int stepsDone) {
        int missing = -held;
        for (int step = stepsDone; step < amounts.Count(); ++step) missing += amounts[step];
        return missing <= 0;
    };
    if (auto card = CardUtils::GetCard(resource)) {
        auto config = DataModelUtils::GetConfig(*card);
        return !config || covers(config->cardsPerLevel, card->Level - 1);
    }
    return std::ranges::any_of(OwnedCars(), [&](const OwnedCar& own) {
        return own.config->blueprintId == resource && covers(own.config->blueprintsPerStar, own.car->Stars);
    });
}

bool IsNewCarSold() { return Profile().LeagueMarket.NewCarBlueprintSold; }

bool TryBuy(MarketItem& item) {
    MarketData& market = Profile().LeagueMarket;
    bool isNewCar = item.MarketType == NewCarOffer && item.ResourceId == market.NewCarBlueprintId;
    if (item.IsSold || (isNewCar && IsNewCarSold())) return false;
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(item.ResourceId, 0));
    if (!resource || IsEnough(item.ResourceId, Extensions::Find(Profile().Resources, item.ResourceId))) return false;
    if (resource->type == ResourceTypeConstants::BOOSTER && BoostersUtils::CheckActiveBooster(item.ResourceId))
        return false;
    auto mark = [&] {
        item.IsSold = true;
        if (isNewCar) market.NewCarBlueprintSold = true;
    };
    return FindGoods(item, resource->type).Sell({{item.PriceId, item.PriceFinal()}}, mark);
}

Ptr<BankSpecialOfferData> CreateSpecialOfferData(const std::string& id) {
    auto offer = New<BankSpecialOfferData>();
    offer->ItemId = id;
    const std::pair<const char*, const char*> timers[] = {{BankItemConstants::STARTER_PACK_3, "pack_3_timer"},
                                                          {BankItemConstants::STARTER_PACK_4, "pack_4_timer"},
                                                          {BankItemConstants::STARTER_PACK_5, "pack_5_timer"}};
    for (auto& [pack, timer] : timers)
        if (id == pack) {
            offer->IsExpirable = true;
            offer->Expires =
                GameDateTime::UtcNow() + TimeSpan::FromSeconds(ConfigurationsExtensions::GetConstantFloat(timer));
        }
    return offer;
}

}  // namespace Game::LeagueMarket
