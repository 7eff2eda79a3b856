#include "game/rules/PvpUtils.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "engine/core/Math.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LogAppEvents.h"
#include "game/rules/Blueprints.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/NicknameGenerator.h"
#include "game/rules/Purse.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::PvpUtils {

namespace {

constexpr const char* logTitle = "<color=#5998ff>[PvpUtils]</color>";

const Configurations& Config() { return *GlobalData::Configurations; }

template <class... Values>
void Tell(const char* text, const Values&... values) {
    Console::Log(Format(text, logTitle, values...));
}

int Average(int sum, int count) { return RoundToInt(static_cast<float>(sum) / static_cast<float>(count)); }

template <class Predicate>
int CountOffered(Predicate predicate) {
    return static_cast<int>(std::ranges::count_if(Profile().PvpSlots, [&](auto& slot) { return predicate(*slot); }));
}

int RarityOf(const CarData& car) {
    auto config = ConfigurationsExtensions::GetStockConfiguration(car);
    return config ? RarityUtils::GetRaritySortingIndex(Blueprints::RarityOf(config->blueprintId)) : 0;
}

}  // namespace

Ptr<PvpSlot> GetPvpRival(PvpSlotEnum slot) {
    auto rival = New<PvpSlot>();
    rival->slot = slot;
    rival->carData = GetCarData(slot);
    rival->name = NicknameGenerator::GenerateNickname();
    rival->avatar = Extensions::GetRandom(ConfigurationsExtensions::GetDriverAvatars());
    rival->flag = NicknameGenerator::GenerateFlag();
    int level = ConfigurationsExtensions::GetLevelCurrent(User())->index;
    rival->level = std::clamp(level + Random::Range(-1, 2), 1, Config().Levels.back()->index);
    float points = static_cast<float>(Profile().GetResource(ResourceIdConstants::PVP_POINTS));
    rival->pvp_points = static_cast<int>(std::max(10.f, Random::Range(0.8f * points, 1.2f * points))) / 5 * 5;
    rival->raceType = GenerateRaceType();
    rival->rate = GenerateRate();
    return rival;
}

// --------------------------------------------------------------------------------------------------------------- car

Ptr<CarData> GetCarData(PvpSlotEnum slot) {
    const List<Ptr<CarData>>& cars = User().Cars;
    Ptr<CarData> like = Extensions::GetRandom(cars);
    if (CountOffered([&](auto& other) { return other.carData && other.carData->Model == like->Model; }))
        like = Extensions::GetRandom(cars);
    Ptr<CarData> car = CarUtils::GenerateCar(like->Model);
    car->Stars = like->Stars;
    car->UpgradeCards = GenerateCards(slot);
    Tell("{0} Slot({1}), Model:({2}), Stars:({3})", EnumToText(slot), car->Model, car->Stars);
    return car;
}

List<std::string> GenerateCards(PvpSlotEnum slot) {
    List<std::string> cards(6);
    for (const PvpAvgCard& own : GetAvgCards(false)) {
        std::string brand = Extensions::GetRandom(Config().Brands)->id;
        int index = Random::Range(std::max(1, own.rarity - 1), std::min(4, own.rarity + 2));
        std::string rarity = RarityUtils::GetRarityBySortingIndex(index);
        int level = Random::Range(own.minLevel, own.maxLevel + 1);
        auto card = ConfigurationsExtensions::GetCard(own.type, brand, rarity);
        if (card) cards[CarUpgradeCardsConfig::GetSlotIndex(own.type)] = Format("{0}:{1}", card->id, level);
        Tell("{0} Slot:({1}), Card type:({2}), Brand:({3}), Rarity:({4}), Level:({5}), Card ID:({6})", EnumToText(slot),
             own.type, brand, rarity, level, card ? card->id : "NULL");
    }
    return cards;
}

List<PvpAvgCard> GetAvgCards(bool log) {
    List<PvpAvgCard> types;
    for (auto& card : Profile().CarUpgradeCards) {
        auto config = DataModelUtils::GetConfig(*card);
        if (!config) continue;
        auto known = std::ranges::find(types, config->type, &PvpAvgCard::type);
        PvpAvgCard& average = known == types.end() ? types.emplace_back(PvpAvgCard{.type = config->type}) : *known;
        int level = DataModelUtils::GetLevel(*card);
        auto brand = ConfigurationsExtensions::GetBrand(config->brand);
        ++average.count;
        average.brand += brand ? brand->sortIndex : 0;
        average.level += level;
        average.rarity += RarityUtils::GetRaritySortingIndex(config->rarity);
        average.minLevel = average.minLevel ? std::min(average.minLevel, level) : level;
        average.maxLevel = std::max(average.maxLevel, level);
    }
    for (PvpAvgCard& type : types) {
        type.brand = GetRoundBrand(Average(type.brand, type.count));
        type.level = Average(type.level, type.count);
        type.rarity = Average(type.rarity, type.count);
        if (log)
            Tell("{0} AvgCards: Type({1}), Count({2}), Brand({3}), Level({4}-{5}-{6}), Rarity({7})", type.type,
                 type.count, type.brand, type.minLevel, type.level, type.maxLevel, type.rarity);
    }
    return types;
}

int GetRoundBrand(int average) {
    List<int> brands;
    for (auto& brand : Config().Brands) brands.push_back(brand->sortIndex);
    std::ranges::sort(brands, std::greater());
    auto below = std::ranges::find_if(brands, [&](int index) { return index <= average; });
    if (below == brands.end()) return brands.empty() ? 0 : brands.back();
    int above = below == brands.begin() ? *below : *(below - 1);
    return (above - *below) / 2 < average - *below ? above : *below;
}

PvpAvgCar GetAvgCar(bool log) {
    PvpAvgCar average;
    for (auto& car : User().Cars) {
        ++average.count;
        average.stars += car->Stars;
        average.rarity += RarityOf(*car);
    }
    if (average.count) {
        average.stars = Average(average.stars, average.count);
        average.rarity = Average(average.rarity, average.count);
    }
    if (log) Tell("{0} AvgCar: Count({1}), Stars({2}), Rarity({3})", average.count, average.stars, average.rarity);
    return average;
}

List<Ptr<CarCardData>> ReadCards(const CarData& rival) {
    List<Ptr<CarCardData>> cards;
    for (const std::string& entry : rival.UpgradeCards) {
        List<std::string> parts = Split(entry, ':');
        auto card = New<CarCardData>();
        card->Id = parts.empty() ? "" : parts[0];
        auto config = DataModelUtils::GetConfig(*card);
        if (config && parts.Count() > 1)
            card->Level =
                std::min(CardUtils::GetCardMetaLevel(card->Id, ParseInt(parts[1])), config->multPerLevel.Count());
        cards.push_back(config ? card : nullptr);
    }
    return cards;
}

List<Ptr<CarCardDataBase>> TakeCards(CarData& rival) {
    List<Ptr<CarCardDataBase>> taken;
    List<Ptr<CarCardData>> cards = ReadCards(rival);
    for (int slot = 0; slot < cards.Count(); ++slot) {
        rival.UpgradeCards[slot] = cards[slot] ? cards[slot]->Id : "";
        if (cards[slot]) taken.push_back(New<CarCardDataBase>(*cards[slot]));
    }
    return taken;
}

int CogOf(const PvpSlot& rival) {
    auto config = rival.carData ? ConfigurationsExtensions::GetStockConfiguration(*rival.carData) : nullptr;
    return config ? CarDataExtensions::CalculateCog(*config, rival.carData->Stars, ReadCards(*rival.carData)) : 0;
}

EntryRules RulesOf(const PvpSlot& rival) {
    EntryRules rules;
    rules.cogMax = CogOf(rival);
    return rules;
}

// -------------------------------------------------------------------------------------------------- what it is about

std::string GenerateRaceType() {
    List<std::string> kinds{"GhostRaces", "DragRacers", "DragNRace"};
    std::string kind = Extensions::GetRandom(kinds);
    if (!CountOffered([&](auto& other) { return other.raceType == kind; })) return kind;
    std::erase(kinds, kind);
    return Extensions::GetRandom(kinds);
}

ResourceItem GenerateRate() {
    int silver = CountOffered([](auto& other) { return other.rate.Id == "silver"; });
    int gold = CountOffered([](auto& other) { return other.rate.Id == "gold"; });
    bool isGold = silver >= 2 || (gold == 0 && Random::Range(0, 2) == 1);
    const char* key = isGold ? "pvpGoldRate" : "pvpSilverRate";
    List<std::string> limits = isGold ? List<std::string>{"5", "50", "1000"} : List<std::string>{"100", "50", "10000"};
    if (Config().Constants_dic.contains(key)) limits = ConfigurationsExtensions::GetConstantArray(key);

    std::string currency = isGold ? "gold" : "silver";
    float balance = static_cast<float>(Profile().GetResource(currency));
    float percent = ParseFloatOr(limits[1], 0) + 10 * static_cast<float>(Profile().PvpWins);
    float amount = balance / 100 * (Random::Range(0.8f, 1.2f) * percent);
    int stake = static_cast<int>(
        std::clamp(amount, static_cast<float>(ParseInt(limits[0])), static_cast<float>(ParseInt(limits[2]))));
    return {currency, isGold ? stake : stake / 10 * 10};
}

// ------------------------------------------------------------------------------------------------------------- offer

void DropOffer() {
    Profile().PvpSlots.clear();
    SaveGame();
}

bool CheckPvpSlots() {
    TimeSpan age = GameDateTime::UtcNow() - Profile().PvpLastUpdate;
    bool holds = Profile().PvpSlots.Count() == 3 && age < TimeSpan::FromSeconds(LifeTime);
    if (!holds && !Profile().PvpSlots.empty()) DropOffer();
    return holds;
}

void MakeOffer() {
    User().rivalCarColors.clear();
    User().rivalWheelColors.clear();
    Profile().PvpSlots.clear();
    for (PvpSlotEnum slot : {PvpSlotEnum::Slot01, PvpSlotEnum::Slot02, PvpSlotEnum::Slot03})
        Profile().PvpSlots.push_back(GetPvpRival(slot));
    Profile().PvpLastUpdate = GameDateTime::UtcNow();
    SaveGame();
}

bool Start(const Ptr<PvpSlot>& rival) {
    bool isPaid = Purse::Pay({rival->rate}, [&] {
        Profile().PvpLastSlot = rival;
        Profile().PvpSlots.clear();
        SeriesUtils::Begin(RaceOrigin::PVP, rival->rate);
    });
    if (!isPaid) return false;
    EventManager::DispatchEvent(EventTypeConstants::START_PVP);
    std::string kind = rival->raceType.empty() ? "GhostRaces" : rival->raceType;
    EventManager::DispatchEvent(
        LogAppBasicEvent(LogAppEventType::PvpStart, {{"pvp_params", Format("{0}_for_{1}", kind, rival->rate.Id)}}));
    return true;
}

}  // namespace Game::PvpUtils
