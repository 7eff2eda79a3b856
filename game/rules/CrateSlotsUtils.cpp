#include "game/rules/CrateSlotsUtils.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/data/ResourceItem.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/Goods.h"

namespace Game::CrateSlotsUtils {

int GetUnlockTime(const LeagueCratesConfig& crate) {
    return GetUnlockTime(crate, BoostersUtils::CheckActiveBooster(ResourceIdConstants::BOOSTER_CRATE_TIME));
}

int GetUnlockTime(const LeagueCratesConfig& crate, bool isBoosted) {
    auto booster = ConfigurationsExtensions::GetBooster(ResourceIdConstants::BOOSTER_CRATE_TIME);
    float speed = isBoosted && booster && booster->value > 0 ? booster->value : 1;
    return static_cast<int>(static_cast<float>(crate.timeToUnlock) / speed);
}

TimeSpan GetRemaining(const CrateSlotData& data, int timeToUnlock) {
    TimeSpan whole = TimeSpan::FromSeconds(timeToUnlock);
    return data.IsProcess || data.IsOpen() ? whole - (GameDateTime::UtcNow() - data.StartTime) : whole;
}

int GetOpeningCost(const CrateSlotData& data, int timeToUnlock) {
    constexpr float Usual = 0.2f;  // else a price that can't be read would give every crate away
    const auto& constants = GlobalData::Configurations->Constants_dic;
    float rate = ParseFloatOr(Extensions::Find(constants, "gold_for_opening_per_min"), Usual);
    if (timeToUnlock <= 0) timeToUnlock = GetUnlockTime(*GetConfig(data));
    TimeSpan remaining = data.IsProcess ? GetRemaining(data, timeToUnlock) : TimeSpan::FromSeconds(timeToUnlock);
    auto minutes = static_cast<float>(remaining.TotalSeconds() / 60);
    return std::max(0, static_cast<int>(std::ceil(rate * minutes)));
}

// None for one that was opened, or whose crate the game no longer has.
static Goods GoodsOf(const Ptr<CrateSlotData>& slot) {
    return Extensions::Contains(Profile().CrateSlots, slot) ? Goods(GetConfig(*slot), slot) : Goods();
}
bool Open(const Ptr<CrateSlotData>& slot) { return GoodsOf(slot).Give(); }
bool OpenForGold(const Ptr<CrateSlotData>& slot, int shownPrice) {
    Goods crate = GoodsOf(slot);
    if (!crate) return false;
    int price = slot->IsOpen() ? 0 : GetOpeningCost(*slot);
    return crate.Sell({{ResourceIdConstants::GOLD, std::min(price, shownPrice)}});
}

int GetFirstFreeIndex() {
    std::set<int> taken;
    for (const auto& slot : Profile().CrateSlots) taken.insert(slot->slotIndex);
    int index = 0;
    while (taken.contains(index)) ++index;
    return index;
}

Ptr<LeagueCratesConfig> GetConfig(const CrateSlotData& data) { return ConfigurationsExtensions::GetCrate(data.Id); }

Ptr<LeagueCratesConfig> GetNextCrate() {
    const auto& queue = GlobalData::Configurations->LeagueCratesQueue;
    int& number = Profile().LeagueCratesNumber;
    List<int>& given = Profile().ClaimedLeagueNonPeriodCrates;
    Ptr<LeagueCratesQueueConfig> entry;
    for (int tries = 0; tries < queue.Count() && !entry; ++tries) {
        if (number < 0 || number >= queue.Count()) number = 0;
        ++number;
        const auto& next = queue[number - 1];
        if (!next->period) {
            if (Extensions::Contains(given, number)) continue;
            given.push_back(number);
        }
        entry = next;
    }
    Ptr<LeagueCratesConfig> crate;
    if (entry && entry->type == LeagueCrateTypeConstants::TUTORIAL)
        crate = First(GlobalData::Configurations->LeagueCrates, [&](auto& one) { return one.type == entry->type; });
    else if (entry)
        crate = CratesUtils::GetLeagueCrate(entry->type);
    SaveGame();
    std::string line = "[CrateSlotsUtils.GetNextCrate()] #" + std::to_string(number) + " LeagueCrate";
    if (crate)
        Console::Log(line + ": " + crate->id);
    else
        Console::Warning(line + " is null");
    return crate;
}

// ----------------------------------------------------------------------------------------------- what leagues offer

static int Average(int leagueIndex, int LeagueCratesConfig::* value) {
    int sum = 0, count = 0;
    for (const auto& crate : GlobalData::Configurations->LeagueCrates)
        if (crate->leagueIndex == leagueIndex && !crate->isForAllLeagues) sum += (*crate).*value, ++count;
    return count > 0 ? sum / count : 0;
}
static int AdditionalPercents(int first, int other) {
    return first == 0 ? 0 : static_cast<int>(static_cast<float>(other - first) / (static_cast<float>(first) * 0.01f));
}

int GetAverageCardsToLeague(int leagueIndex) { return Average(leagueIndex, &LeagueCratesConfig::cardsTotalAmount); }
int GetAverageCoinsToLeague(int leagueIndex) { return Average(leagueIndex, &LeagueCratesConfig::money); }
static int FirstLeague() { return GlobalData::Configurations->League.front()->index; }
int GetAdditionalPercentsOfCardsToLeague(int leagueIndex) {
    return AdditionalPercents(GetAverageCardsToLeague(FirstLeague()), GetAverageCardsToLeague(leagueIndex));
}
int GetAdditionalPercentsOfCoinsToLeague(int leagueIndex) {
    return AdditionalPercents(GetAverageCoinsToLeague(FirstLeague()), GetAverageCoinsToLeague(leagueIndex));
}

int GetRatingForOpenCrateCrown() {
    constexpr int Usual = 100;
    const char* key = "league_rating_for_crown_crate";
    return ConfigurationsExtensions::GetConstantConfiguration(key).empty()
               ? Usual
               : ConfigurationsExtensions::GetConstantInt(key);
}

}  // namespace Game::CrateSlotsUtils
