#include "game/rules/LuckyChips.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/Goods.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::LuckyChips {

using ResourceIdConstants::LUCKY_CHIP;

Ptr<LuckyCarsConfig> GetCurrentLuckyChipsEventIndex() {
    const auto& days = GlobalData::Configurations->LuckyCars;
    // With the player's day, as the clock beside them says: who saves chips for a car finds it until then.
    TimeSpan since = GameDateTime::GetNextDayResetTime() - Profile().Created;
    if (since.ticks <= 0) return days.front();
    return days[(since.ticks - 1) / TimeSpan::PerDay % days.size()];
}

static List<int>& Opened() { return Profile().EventLuckyChipsProgress; }

int GetTiles() { return ConfigurationsExtensions::GetConstantInt("event_lucky_chips_max_count"); }
int GetHeld() { return UserProfileExtensions::GetResource(User(), LUCKY_CHIP); }
int GetPrice() { return Opened().Count() + 1; }
bool IsOver() { return Opened().Count() >= GetTiles(); }
bool IsClaimed(int tile) { return std::ranges::find(Opened(), tile) != Opened().end(); }

bool Open(int tile) {
    const auto& prizes = GetCurrentLuckyChipsEventIndex()->prizes;
    int price = GetPrice();
    if (IsClaimed(tile) || IsOver() || price > prizes.Count()) return false;
    // The blueprint was the second prize once: who had opened one tile of the day by then finds it there still.
    bool& isFirst = Profile().IsLuckyCarFirst;
    int place = price == 2 && !isFirst ? 0 : price - 1;
    Goods prize = FindPrize(prizes[place], *LeagueUtils::GetCurrentLeague());
    return prize.Sell({{LUCKY_CHIP, price}}, [&] {
        Opened().push_back(tile);
        isFirst = true;
    });
}

}  // namespace Game::LuckyChips
