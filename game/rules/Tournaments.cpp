#include "game/rules/Tournaments.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/DayRotation.h"
#include "game/rules/EntryRules.h"
#include "game/rules/Goods.h"
#include "game/rules/RaceGenerators.h"

namespace Game::Tournaments {

namespace {

List<Ptr<TournamentConfig>> Today() {
    return DayRotation::GetCurrentTournaments(GlobalData::Configurations->Tournament);
}

bool HasRecord(const ProfileData& profile, const TournamentConfig& config) {
    const std::string id = std::to_string(config.id);
    return Extensions::Exists(profile.SeriesTournaments, [&](auto& data) { return data->TournamentID == id; });
}

void Clear(TournamentData& data) {
    data.Reset();
    data.Lose = 0;
    data.lastUCardsSet.clear();
}

}  // namespace

Ptr<TournamentConfig> ConfigOf(const std::string& id) {
    return First(GlobalData::Configurations->Tournament, [&](auto& entry) { return std::to_string(entry.id) == id; });
}

bool IsToday(const TournamentConfig& config) {
    return Extensions::Exists(Today(), [&](auto& entry) { return entry->id == config.id; });
}

bool IsOfToday(const TournamentData& data) {
    Ptr<TournamentConfig> config = ConfigOf(data.TournamentID);
    return config && IsToday(*config);
}

int Stages(const TournamentConfig& config) {
    return std::min(config.prizeSilver.Count(), config.prizeCardsAmount.Count());
}

int StagesReached(const TournamentConfig& config, const TournamentData& data) {
    return std::min(data.Progress, Stages(config));
}

Payout PayoutAfter(const TournamentConfig& config, int stages) {
    const int last = std::min(stages, Stages(config)) - 1;
    if (last < 0) return {};
    return {config.prizeSilver[last], CratesUtils::GetCardsMultiplier() * config.prizeCardsAmount[last]};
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
        if (HasRecord(profile, *config)) continue;
        auto data = New<TournamentData>();
        data->TournamentID = std::to_string(config->id);
        all.push_back(data);
    }
    SaveGame();
}

bool IsUnlocked(const TournamentConfig& config, const TournamentData& data) {
    return data.IsStarted || ConfigurationsExtensions::GetLevelCurrent(User())->index >= config.userLevel;
}

int CountWaiting() {
    ProfileData& profile = Profile();
    // A clock that was ahead has left the records of another day, which seem to be today's.
    bool isComplete = std::ranges::all_of(Today(), [&](auto& config) { return HasRecord(profile, *config); });
    if (!isComplete || profile.LastTournamentUpdate < GameDateTime::GetLastDayResetTime())
        UpdateTournamentsData(profile);
    auto isWaiting = [&](auto& data) {
        auto config = ConfigOf(data->TournamentID);
        if (!config || !IsUnlocked(*config, *data)) return false;
        return data->IsStarted ||
               (IsToday(*config) && IsStartFree(*data) && !Entry::CarsFor(Entry::Of(*config)).empty());
    };
    return static_cast<int>(std::ranges::count_if(profile.SeriesTournaments, isWaiting));
}

List<std::string> LastCards(const TournamentData& data, const CarData& car) {
    List<std::string> cards = Extensions::Find(data.UsedUCards, car.Model);
    cards.resize(Entry::Slots);
    return cards;
}

// ---------------------------------------------------------------------------------------------------------- the run

bool IsStartFree(const TournamentData& data) { return data.DateLastStarted < GameDateTime::GetLastDayResetTime(); }

bool CanGoOn(const TournamentConfig& config, const TournamentData& data) {
    return data.Progress < Stages(config) && data.Lose < config.looseMax && !Entry::CarsFor(Entry::Of(config)).empty();
}

bool Start(TournamentData& data) {
    if (!IsOfToday(data)) return false;
    Clear(data);
    data.IsStarted = true;
    data.NeedRestart = false;
    data.DateLastStarted = GameDateTime::UtcNow();
    SaveGame();
    return true;
}

bool StartPaid(TournamentData& data, const ResourceItem& price) {
    return IsOfToday(data) && Purse::Pay({price}, [&] { Start(data); });
}

Ptr<LeagueCratesConfig> PrizeOf(const TournamentConfig& config, const TournamentData& data) {
    const int stage = StagesReached(config, data) - 1;
    if (stage < 0) return nullptr;
    auto crate = ConfigurationsExtensions::GetCrate("crate_tournament_0");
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

Ptr<RaceData> MakeRace(const Ptr<TournamentConfig>& config, const Ptr<TournamentData>& run, const Ptr<CarData>& car,
                       const List<std::string>& cards) {
    // Without a win it was forgotten when its day ended, though the player still had it open; after some days that
    // tournament is there anew.
    List<Ptr<TournamentData>>& all = Profile().SeriesTournaments;
    if (std::ranges::find(all, run) == all.end()) {
        std::erase_if(all, [&](auto& other) { return other->TournamentID == run->TournamentID; });
        all.insert(all.begin(), run);
    }
    run->lastUCardsSet = run->UsedUCards[car->Model] = cards;
    Ptr<RaceData> race;
    {
        Entry::Wearing wearing(*car, cards);
        race = RaceGenerators::GenerateRace(config, *run, car);
    }
    SaveGame();
    return race;
}

}  // namespace Game::Tournaments
