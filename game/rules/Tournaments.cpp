#include "game/rules/Tournaments.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/DayRotation.h"
#include "game/rules/Goods.h"
#include "game/rules/RaceGenerators.h"

namespace Game::Tournaments {

namespace {

constexpr int Slots = 6;

List<Ptr<TournamentConfig>> Today() {
    return ConfigurationsExtensions::GetCurrentTournaments(GlobalData::Configurations->Tournament);
}

bool Allows(const List<std::string>& list, const std::string& word) {
    return list.empty() || Extensions::Contains(list, word);
}

void Clear(TournamentData& data) {
    data.Reset();
    data.Lose = 0;
    data.lastUCardsSet.clear();
}

// A race is described with the cards that its car wears at that moment.
class Wearing {
public:
    Wearing(CarData& car, const List<std::string>& cards) : car(car), own(car.UpgradeCards) { Wear(cards); }
    ~Wearing() { Wear(own); }
    Wearing(const Wearing&) = delete;

private:
    void Wear(const List<std::string>& cards) {
        car.UpgradeCards = cards;
        CarDataExtensions::ClearCogCache(car);
    }
    CarData& car;
    List<std::string> own;
};

}  // namespace

Ptr<TournamentConfig> ConfigOf(const std::string& id) {
    return First(GlobalData::Configurations->Tournament, [&](auto& entry) { return std::to_string(entry.id) == id; });
}

bool IsToday(const TournamentConfig& config) {
    return Extensions::Exists(Today(), [&](auto& entry) { return entry->id == config.id; });
}

int Stages(const TournamentConfig& config) {
    return std::min(config.prizeSilver.Count(), config.prizeCardsAmount.Count());
}

void UpdateTournamentsData(ProfileData& profile) {
    profile.LastTournamentUpdate = GameDateTime::UtcNow();
    List<Ptr<TournamentConfig>> today = Today();
    List<Ptr<TournamentData>>& all = profile.SeriesTournaments;
    std::erase_if(all, [&](auto& data) {
        return data->Progress <= 0 && !Extensions::Exists(today, [&](auto& config) {
                   return std::to_string(config->id) == data->TournamentID;
               });
    });
    for (auto& config : today) {
        std::string id = std::to_string(config->id);
        if (Extensions::Exists(all, [&](auto& data) { return data->TournamentID == id; })) continue;
        auto data = New<TournamentData>();
        data->TournamentID = id;
        all.push_back(data);
    }
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
}

// ---------------------------------------------------------------------------------------------------- who may enter

bool CanEnter(const TournamentConfig& config, const CarData& car) {
    Ptr<CarConfig> stock = ConfigurationsExtensions::GetStockConfiguration(car);
    if (!stock || !Allows(config.carModels, car.Model) || !Allows(config.carClass, stock->carClass)) return false;
    auto blueprint = Extensions::Find(GlobalData::Configurations->Resources_dic, stock->blueprintId);
    if (blueprint && !Allows(config.carRarity, blueprint->rarity)) return false;
    return config.cogMax <= 0 || CogWith(car, {}) <= config.cogMax;
}

List<Ptr<CarData>> CarsFor(const TournamentConfig& config) {
    List<Ptr<CarData>> cars;
    for (auto& car : GlobalData::UserProfile->Cars)
        if (CanEnter(config, *car) &&
            !Extensions::Exists(cars, [&](auto& other) { return other->Model == car->Model; }))
            cars.push_back(car);
    return cars;
}

bool AllowsCard(const TournamentConfig& config, const CarCardDataBase& card, int slot) {
    Ptr<CarUpgradeCardsConfig> kind = DataModelUtils::GetConfig(card);
    return kind && kind->type == CarUpgradeCardsConfig::GetSlotType(slot) && Allows(config.partRarity, kind->rarity) &&
           Allows(config.partBrands, kind->brand);
}

List<Ptr<CarCardData>> CardsFor(const TournamentConfig& config, int slot) {
    List<Ptr<CarCardData>> cards;
    for (auto& card : GlobalData::UserProfile->UserProfileData->CarUpgradeCards)
        if (AllowsCard(config, *card, slot)) cards.push_back(card);
    return cards;
}

bool AllowsCog(const TournamentConfig& config, int cog) {
    return (config.cogMin <= 0 || cog >= config.cogMin) && (config.cogMax <= 0 || cog <= config.cogMax);
}

int CogWith(const CarData& car, const List<std::string>& cards) {
    List<std::string> set = cards;
    set.resize(Slots);
    return CarDataExtensions::CalculateCogPlayer(*ConfigurationsExtensions::GetStockConfiguration(car), car.Stars, set);
}

List<std::string> LastCards(const TournamentData& data, const CarData& car) {
    List<std::string> cards = Extensions::Find(data.UsedUCards, car.Model);
    cards.resize(Slots);
    return cards;
}

// ---------------------------------------------------------------------------------------------------------- the run

bool IsStartFree(const TournamentData& data) { return data.DateLastStarted < GameDateTime::GetLastDayResetTime(); }

bool CanGoOn(const TournamentConfig& config, const TournamentData& data) {
    return data.Progress < Stages(config) && data.Lose < config.looseMax && !CarsFor(config).empty();
}

void Start(TournamentData& data) {
    Clear(data);
    data.IsStarted = true;
    data.NeedRestart = false;
    data.DateLastStarted = GameDateTime::UtcNow();
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
}

bool StartPaid(TournamentData& data, const ResourceItem& price) {
    return Purse::Pay({price}, [&] { Start(data); });
}

Ptr<LeagueCratesConfig> PrizeOf(const TournamentConfig& config, const TournamentData& data) {
    int stage = std::min(data.Progress, Stages(config)) - 1;
    if (stage < 0) return nullptr;
    auto crate =
        First(GlobalData::Configurations->LeagueCrates, [](auto& entry) { return entry.id == "crate_tournament_0"; });
    if (!crate) return nullptr;
    auto prize = LeagueCratesConfig::Copy(*crate);
    prize->money = config.prizeSilver[stage];
    prize->cardsTotalAmount = config.prizeCardsAmount[stage];  // the booster doubles them when it is opened
    return prize;
}

bool Stop(const TournamentConfig& config, TournamentData& data) {
    auto end = [&] {
        Clear(data);
        data.NeedRestart = true;
    };
    if (data.Progress > 0) return Goods(PrizeOf(config, data)).Give(end);
    return Purse::Pay({}, end);
}

Ptr<RaceData> MakeRace(const Ptr<TournamentConfig>& config, TournamentData& data, const Ptr<CarData>& car,
                       const List<std::string>& cards) {
    data.lastUCardsSet = data.UsedUCards[car->Model] = cards;
    Ptr<RaceData> race;
    {
        Wearing wearing(*car, cards);
        race = RaceGenerators::GenerateRace(config, data, car);
    }
    EventManager::DispatchEvent(EventTypeConstants::SAVE_GAME);
    return race;
}

}  // namespace Game::Tournaments
