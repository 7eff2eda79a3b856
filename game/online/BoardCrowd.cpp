#include "game/online/BoardCrowd.h"

#include <algorithm>
#include <cmath>
#include <limits>
#include <numeric>
#include <utility>

#include "engine/core/Json.h"
#include "engine/core/Math.h"
#include "engine/core/RandomScope.h"
#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/Extensions.h"
#include "game/frame/MarkovNameGenerator.h"
#include "game/online/TopPlayerData.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarUtils.h"
#include "game/rules/CardUtils.h"
#include "game/rules/Championships.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/EntryRules.h"
#include "game/rules/NicknameGenerator.h"

namespace Game {

FIELDS(BoardPace, start, best, few)
FIELDS(BoardCrowd, seed, value, cog, experience)

namespace {

const Configurations& Config() { return *GlobalData::Configurations; }

// 0 to 1, the same for the same numbers on every machine.
float Chance(int64_t seed, int number) {
    uint64_t mix = static_cast<uint64_t>(seed) + static_cast<uint64_t>(number + 1) * 0x9E3779B97F4A7C15u;
    mix = (mix ^ (mix >> 30)) * 0xBF58476D1CE4E5B9u;
    mix = (mix ^ (mix >> 27)) * 0x94D049BB133111EBu;
    return static_cast<float>((mix ^ (mix >> 31)) >> 40) / static_cast<float>(1 << 24);
}

// How far the one at that rank comes on the way to the best.
float PartAt(float rank, bool isTime, float few) {
    if (isTime) {  // of a championship: half of all near the middle, few at either end
        float side = 2 * rank - 1;
        return 0.5f + 0.17f * side + 0.33f * side * side * side;
    }
    // In a season a fifth stands below the start. Of the others most play little, and few come near the best: who gets
    // half as far is among the first hundred.
    constexpr float Idle = 0.2f;
    if (rank < Idle) return (rank / Idle - 1) * 0.4f;
    rank = (rank - Idle) / (1 - Idle);
    return rank / few + (1 - 1 / few) * std::pow(rank, few);
}

// A rank near that one: nobody is equally far in everything.
float Beside(float rank, float chance) {
    constexpr float Apart = 0.04f;
    rank += Apart * (2 * chance - 1);
    return rank > 1 ? 2 - rank : std::abs(rank);
}

int Along(const BoardPace& pace, float rank) {
    float start = static_cast<float>(pace.start), best = static_cast<float>(pace.best);
    return std::max(0, RoundToInt(start + (best - start) * PartAt(rank, best < start, static_cast<float>(pace.few))));
}

// ---------------------------------------------------------------------------------------------------------------- cars

struct Choice {
    Ptr<CarConfig> car;
    int stars = 0;
    int cog = 0, most = 0;  // without cards, and with the best there are
};

// All cars with all their stars, worked out once for a configuration.
const List<Choice>& Choices() {
    static List<Choice> all;
    static Ptr<Configurations> of;
    if (of == GlobalData::Configurations) return all;
    of = GlobalData::Configurations;
    all.clear();
    for (auto& config : Config().Cars) {
        if (config->active <= 0) continue;
        Ptr<CarData> car = CarBuilding::ToCarData(*config);
        for (car->Stars = config->starsDefault; car->Stars <= config->starsMax; ++car->Stars)
            all.push_back({config, car->Stars, CarDataExtensions::CalculateCog(*config, car->Stars, {}),
                           CarDataExtensions::GetCogMax(*car)});
    }
    return all;
}

Choice ChooseCar(const EntryRules& rules, int cog) {
    List<Choice> allowed, able, usual;
    for (auto& choice : Choices())
        if (Entry::AllowsModel(rules, *choice.car)) allowed.push_back(choice);
    if (allowed.empty()) allowed = Choices();
    for (auto& choice : allowed) {
        if (cog < choice.cog || cog > choice.most) continue;
        able.push_back(choice);
        // Hardly anybody has the best of all cards in a weak car.
        if (choice.cog * 3 >= cog * 2) usual.push_back(choice);
    }
    if (!able.empty()) return Extensions::GetRandom(usual.empty() ? able : usual);
    return *std::ranges::min_element(allowed, {}, [&](auto& choice) { return std::abs(choice.cog - cog); });
}

using Cards = List<Ptr<CarCardData>>;  // one for each slot, or none
constexpr int Levels = 10;             // of a card

Cards CardSet(const std::string& brand, const std::string& rarity, int level) {
    Cards cards(Entry::Slots);
    for (int slot = 0; slot < Entry::Slots && level > 0; ++slot) {
        auto config = ConfigurationsExtensions::GetCard(CarUpgradeCardsConfig::GetSlotType(slot), brand, rarity);
        if (!config) continue;
        cards[slot] = New<CarCardData>();
        cards[slot]->Id = config->id;
        cards[slot]->Level = CardUtils::GetCardMetaLevel(config->id, level);
    }
    return cards;
}

List<std::string> BrandsOf(const EntryRules& rules) {
    List<std::string> brands;
    for (auto& brand : Config().Brands)
        if (rules.partBrands.empty() || Extensions::Contains(rules.partBrands, brand->id)) brands.push_back(brand->id);
    return brands;
}
List<std::string> RaritiesOf(const EntryRules& rules) {  // of cards, the plainest first
    List<std::string> rarities;
    for (int index = 1; index <= 4; ++index)
        if (std::string rarity = RarityUtils::GetRarityBySortingIndex(index);
            rules.partRarity.empty() || Extensions::Contains(rules.partRarity, rarity))
            rarities.push_back(rarity);
    return rarities;
}

// The plainest with which the car comes near that figure; never beyond it.
Cards ChooseCards(const Choice& choice, const EntryRules& rules, int cog) {
    auto cogWith = [&](const Cards& cards) {
        return CarDataExtensions::CalculateCog(*choice.car, choice.stars, cards);
    };
    const std::string brand = Extensions::GetRandom(BrandsOf(rules));
    const List<std::string> rarities = RaritiesOf(rules);
    auto suffices = [&](auto& rarity) { return cogWith(CardSet(brand, rarity, Levels)) >= cog; };
    auto found = std::ranges::find_if(rarities, suffices);
    const std::string rarity = found == rarities.end() ? rarities.back() : *found;
    int level = 0;
    while (level < Levels && cogWith(CardSet(brand, rarity, level + 1)) <= cog) ++level;
    Cards cards = CardSet(brand, rarity, level);
    if (level == Levels) return cards;
    const Cards better = CardSet(brand, rarity, level + 1);
    for (int i = 0, first = Random::Range(0, Entry::Slots); i < Entry::Slots; ++i) {
        const int slot = (first + i) % Entry::Slots;
        auto before = std::exchange(cards[slot], better[slot]);
        if (cogWith(cards) > cog) cards[slot] = before;
    }
    return cards;
}

// ------------------------------------------------------------------------------------------------------ a season long

// The command "figures months" prints where players end.
constexpr int Days = 14;

// Defeats hold everybody near the league that fits him: whoever is there climbs little more, and few climb past it. The
// player may have won or lost some races since the season began, but nobody began it higher than its cut.
BoardPace Higher(int points) {
    constexpr int SomeRaces = 400;  // points
    const int cut = ConfigurationsExtensions::GetConstantInt("league_points_null_lower", points + SomeRaces);
    // From the cut on it depends on what he owns: after a year he comes much further than after two months.
    if (points > cut - SomeRaces) return {std::min(points, cut), cut + 2600, 25};
    return {points, std::max(3300, points + 800)};
}
// Late players gain nothing in many a season, and would end behind everybody. So some of the others begin behind them.
// Where hardly anything is better, the others are still apart.
BoardPace Among(int value, int best, int late) {
    if (value <= late) return {value, best};
    return {std::min(value - (best - value) / 7, best - best / 20), best};
}
// What each car reaches with all its stars and the best cards.
List<int> MostCogs() {
    List<int> cogs;
    for (auto& choice : Choices())
        if (choice.stars == choice.car->starsMax) cogs.push_back(choice.most);
    return cogs;
}
// Who upgrades with all that he wins gets as much in each season.
BoardPace Wiser(int experience) { return Among(experience, experience + 13000, 50000); }
// In a season the busiest reach a supercar with good cards; later it takes luck with crates.
BoardPace Better(int cog) {
    const int most = std::max(cog, std::ranges::max(MostCogs()));
    return Among(cog, std::min(std::max(1050, cog + cog / 4), most), 900);
}
// Who is the first of all in something leads the board that counts it, and no other one.
BoardPace Behind(BoardPace pace) {
    pace.best -= (pace.best - pace.start) / 10;
    return pace;
}
// A new garage fills quickly; in a full one cars get better, not more.
BoardPace Fuller(int cog) {
    const List<int> cogs = MostCogs();
    const int most = std::max(cog, std::accumulate(cogs.begin(), cogs.end(), 0));
    return Among(cog, std::min(std::max(6500, cog + 2500), most), 7000);
}

// ------------------------------------------------------------------------------------------------------------- players

// The best rating that a car may enter with.
int MostIn(const EntryRules& rules) {
    int most = 0;
    for (auto& choice : Choices())
        if (choice.stars == choice.car->starsMax && Entry::AllowsModel(rules, *choice.car)) {
            Cards best = CardSet(BrandsOf(rules).front(), RaritiesOf(rules).back(), Levels);
            most = std::max(most, CarDataExtensions::CalculateCog(*choice.car, choice.stars, best));
        }
    return rules.cogMax > 0 ? std::min(most, rules.cogMax) : most;
}

// By chance alone, whoever was named before: a player's row and his car's plate are made one after the other.
std::string MakeNickname() {
    static MarkovNameGenerator names = MarkovNameGenerator::CreateDefault();
    names.Reset();
    return NicknameGenerator::ToDecorateNickname(names.GetNextName());
}

struct MadeUp {
    SeasonDefaultTopLightData row;
    Choice choice;
    Cards cards;
};

MadeUp Make(const std::string& board, int value, int cog, int experience) {
    MadeUp player;
    Ptr<ChampionshipConfig> championship = Championships::OfBoard(board);
    bool isOfCars = board.starts_with("car_cog_");
    EntryRules rules;
    if (championship) rules = Entry::Of(*championship);
    player.choice = ChooseCar(rules, isOfCars ? value : cog);
    player.cards = ChooseCards(player.choice, rules, isOfCars ? value : cog);
    player.row.nickname = MakeNickname();
    player.row.flag = NicknameGenerator::GenerateFlag();
    player.row.experience = board.starts_with("exp_") ? value : experience;

    CarDataBestShortInfo& car = *player.row.car_short_info;
    car.number = player.row.nickname;
    car.cog = isOfCars ? value : CarDataExtensions::CalculateCog(*player.choice.car, player.choice.stars, player.cards);
    car.experience = Random::Range(5, 20 + experience / 10);
    car.stars = player.choice.stars;
    car.cclass = player.choice.car->carClass;
    car.model = player.choice.car->id;
    return player;
}

}  // namespace

float BoardCrowd::Rank(int number) const { return Chance(seed, number); }
int BoardCrowd::Value(int number) const { return Along(value, Rank(number)); }
int BoardCrowd::Cog(int number) const { return Along(cog, Beside(Rank(number), Chance(seed + 1, number))); }
int BoardCrowd::Experience(int number) const {
    return Along(experience, Beside(Rank(number), Chance(seed + 2, number)));
}

std::string BoardCrowd::Row(const std::string& board, int number) const {
    RandomScope same(static_cast<uint64_t>(seed + number));
    return ToJson(Make(board, Value(number), Cog(number), Experience(number)).row);
}

std::string BoardCrowd::Details(const std::string& board, int number) const {
    RandomScope same(static_cast<uint64_t>(seed + number));
    MadeUp player = Make(board, Value(number), Cog(number), Experience(number));
    SeasonDefaultTopHeavyData details;
    details.car_data = CarUtils::GenerateCar(*player.choice.car);
    details.car_data->Stars = player.choice.stars;
    details.car_data->FinishCount = player.row.car_short_info->experience;
    details.car_data->Nickname = player.row.nickname;
    CarDataExtensions::FixNickname(*details.car_data);
    for (int slot = 0; slot < player.cards.Count(); ++slot) {
        if (!player.cards[slot]) continue;
        details.car_data->UpgradeCards[slot] = player.cards[slot]->Id;
        details.ucards.push_back(player.cards[slot]);
    }
    return ToJson(details);
}

BoardCrowd BoardCrowd::For(const std::string& board, const Beginner& player) {
    BoardCrowd crowd;
    crowd.seed = Random::Range(1, 1 << 30);
    crowd.cog = Behind(Better(player.carCog));
    crowd.experience = Behind(Wiser(player.experience));
    if (auto championship = Championships::OfBoard(board)) {
        auto par = [&](int cog) { return Championships::ParTime(*championship, cog) * 1000; };
        // Who steers and uses nitro well comes among the first two hundred, who touches nothing among the last.
        int quickest = std::max(player.carCog, player.quickestCog);
        crowd.value = {RoundToInt(1.22f * par(player.carCog)), RoundToInt(0.92f * par(quickest))};
        if (player.quickestCog > 0) crowd.cog.best = quickest;
        const int most = MostIn(Entry::Of(*championship));
        crowd.cog.start = std::min(crowd.cog.start, most * 3 / 4);  // few have the best there can be, if he has it
        crowd.cog.best = std::min(crowd.cog.best, most);
    } else if (board.starts_with("league_points_"))
        crowd.value = Higher(player.leaguePoints);
    else if (board.starts_with("car_cog_"))
        crowd.value = Better(player.carCog);
    else if (board.starts_with("garage_cog_"))
        crowd.value = Fuller(player.garageCog);
    else if (board.starts_with("exp_"))
        crowd.value = Wiser(player.experience);
    else  // points of championships: from nothing, a good place each day
        crowd.value = {0, Days * 60};
    return crowd;
}

BoardCrowd BoardCrowd::ForAll(const std::string& board) {
    // With the first car and some cards, as after a few weeks.
    Ptr<CarConfig> first = ConfigurationsExtensions::GetFirstCarConfig(Config().Cars);
    int cog = CarDataExtensions::CalculateCog(*first, first->starsDefault, {}) * 3 / 2;
    Beginner usual{.leaguePoints = 600, .carCog = cog, .garageCog = 3 * cog, .experience = 300};
    if (auto championship = Championships::OfBoard(board)) {
        List<int> cogs;  // of its cars as they come from the maker
        for (auto& choice : Choices())
            if (choice.stars == choice.car->starsDefault && Entry::AllowsModel(Entry::Of(*championship), *choice.car))
                cogs.push_back(choice.cog);
        int most = championship->cogMax > 0 ? championship->cogMax : std::numeric_limits<int>::max();
        if (!cogs.empty()) {
            usual.carCog = std::min(most, std::ranges::min(cogs) * 3 / 2);
            usual.quickestCog = std::min(most, std::ranges::max(cogs) * 7 / 4);  // with good cards
        }
    }
    return For(board, usual);
}

}  // namespace Game
