#include "game/rules/Championships.h"

#include <algorithm>
#include <cmath>

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/DayRotation.h"
#include "game/rules/EntryRules.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/Seasons.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::Championships {

namespace {

const List<Ptr<ChampionshipConfig>>& All() { return GlobalData::Configurations->Championship; }

bool IsOver(const ChampionshipSaveData& entry) { return entry.start < GameDateTime::GetLastDayChampionshipResetTime(); }

bool IsPrizeWaiting(int slot) {
    return std::ranges::any_of(OverIn(slot), [](auto& id) { return Profile().ChampionshipSave.at(id).time > 0; });
}

}  // namespace

Ptr<ChampionshipConfig> ConfigOf(const std::string& id) {
    return First(All(), [&](auto& entry) { return std::to_string(entry.id) == id; });
}

List<Ptr<ChampionshipConfig>> Today() { return DayRotation::GetCurrentChampionships(All()); }

std::string BoardOf(const std::string& id, DateTime start) {
    return Seasons::GetChampionshipDailyTopId(id, GameDateTime::GetLastDayChampionshipResetTime(start));
}

Ptr<ChampionshipConfig> OfBoard(const std::string& board) {
    List<std::string> parts = Split(board, '_');  // "ch_daily_3_24_12_2026"
    return parts.Count() > 2 && parts[0] == "ch" && parts[1] == "daily" ? ConfigOf(parts[2]) : nullptr;
}

// By the command "figures championships" a better car or better cards bring more than this, about 0.35 and 0.3: so they
// also bring a better place.
float ParTime(const ChampionshipConfig& championship, int cog) {
    constexpr float Rating = 200, Gain = 0.28f;
    return championship.parTime * std::pow(Rating / static_cast<float>(std::max(cog, 1)), Gain);
}

int BestCog(const ChampionshipConfig& championship) {
    const EntryRules rules = Entry::Of(championship);
    int best = 0;
    for (auto& car : Entry::CarsFor(rules)) best = std::max(best, Entry::CogWith(*car, Entry::BestCards(rules, *car)));
    return best;
}

// ------------------------------------------------------------------------------------------------- days that are over

List<std::string> OverIn(int slot) {
    List<std::string> ids;
    for (auto& [id, entry] : Profile().ChampionshipSave) {
        auto config = ConfigOf(id);
        if (config && config->slot == slot && IsOver(entry)) ids.push_back(id);
    }
    return ids;
}

EnumChampionshipItemType StateOf(const ChampionshipConfig& tile) {
    using enum EnumChampionshipItemType;
    if (IsPrizeWaiting(tile.slot)) return Complete;
    return Entry::CarsFor(Entry::Of(tile)).empty() ? Next : Current;
}

bool IsOpen(const ChampionshipConfig& championship) {
    return !IsPrizeWaiting(championship.slot) && First(Today(), [&](auto& one) { return one.id == championship.id; });
}

int CountPrizes() {
    return static_cast<int>(std::ranges::count_if(Today(), [](auto& tile) { return IsPrizeWaiting(tile->slot); }));
}

bool IsNew(const ChampionshipConfig& championship) {
    if (StateOf(championship) != EnumChampionshipItemType::Current) return false;
    // What is left of an earlier day is only a run without a time, or a prize would wait.
    auto entry = Profile().ChampionshipSave.find(std::to_string(championship.id));
    return entry == Profile().ChampionshipSave.end() || IsOver(entry->second);
}
int CountNew() {
    return static_cast<int>(std::ranges::count_if(Today(), [](auto& championship) { return IsNew(*championship); }));
}

bool Tidy() {
    bool isTidied = std::erase_if(Profile().ChampionshipSave, [](auto& entry) {
        return ConfigOf(entry.first) && IsOver(entry.second) && entry.second.time <= 0;
    });
    if (isTidied) EventManager::DispatchEvent(EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP);
    return isTidied;
}

const List<std::string>& PrizesFor(const ChampionshipConfig& championship, int place) {
    static const List<std::string> none;
    const std::pair<int, const List<std::string>&> tiers[] = {
        {0, none},
        {1, championship.prize_top1},
        {10, championship.prize_top10},
        {25, championship.prize_top25},
        {100, championship.prize_top100},
        {500, championship.prize_top500},
        {1000, championship.prize_top1000},
    };
    for (auto& [last, prizes] : tiers)
        if (place <= last) return prizes;
    return none;
}

void Take(const std::string& id) {
    Profile().ChampionshipSave.erase(id);
    SaveGame();
}

std::string CarToBuy(const ChampionshipConfig& championship) {
    EntryRules rules = Entry::Of(championship);
    for (auto& car : GlobalData::Configurations->Cars) {
        bool isOwned = Extensions::Exists(User().Cars, [&](auto& own) { return own->Model == car->id; });
        if (car->active > 0 && !isOwned && Entry::AllowsModel(rules, *car)) return car->id;
    }
    return "";
}

// ---------------------------------------------------------------------------------------------------------- the race

Ptr<RaceData> MakeRace(const ChampionshipConfig& championship, const Ptr<CarData>& car) {
    Ptr<RaceData> race = RaceGenerators::GenerateChampionshipRace(championship, car);
    ProfileData& profile = Profile();
    std::string id = std::to_string(championship.id);
    ChampionshipSaveData& entry = profile.ChampionshipSave[id];
    entry.start = profile.ChampionshipLastUpdate = GameDateTime::UtcNow();
    profile.ChampionshipLastID = id;
    profile.ChampionshipLastUCardsSet = car->UpgradeCards;
    SaveGame();
    return race;
}

float BestTime(const ChampionshipSaveData& entry) {
    return entry.best > 0 ? std::min(entry.best, entry.time) : entry.time;
}

// His active one may be another by now, which couldn't enter there.
Ptr<CarData> CarOf(const ChampionshipSaveData& entry) {
    Ptr<CarData> own = UserProfileExtensions::GetCar(User(), entry.car);
    if (!own) return UserProfileExtensions::GetActiveCar(User());
    auto driven = New<CarData>(*own);
    driven->UpgradeCards = entry.cards;
    CarDataExtensions::ClearCogCache(*driven);
    return driven;
}

int BoardValue(float seconds) { return RoundToInt(seconds * 1000); }  // as its text is rounded

float StoreTime(float seconds, const CarData& car) {
    auto found = Profile().ChampionshipSave.find(Profile().ChampionshipLastID);
    if (found == Profile().ChampionshipSave.end()) return 0;
    ChampionshipSaveData& entry = found->second;
    float before = entry.time;
    if (seconds <= 0) return before;
    entry.best = BestTime(entry);
    entry.time = seconds;
    if (entry.best > 0 && entry.best <= seconds) return before;
    entry.best = seconds;
    entry.car = car.Model;
    entry.cards = car.UpgradeCards;
    return before;
}

}  // namespace Game::Championships
