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
    DateTime anchor = Profile().Created;
    int hour = ConfigurationsExtensions::GetConstantInt("dayStartHour");
    if (anchor.Hour() > hour) anchor = anchor.Date() + TimeSpan{hour * TimeSpan::PerHour};
    TimeSpan since = GameDateTime::UtcNow() - anchor;
    return since.ticks < 0 ? days.front() : days[since.ticks / TimeSpan::PerDay % days.size()];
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
    Goods prize = FindPrize(prizes[price - 1], *LeagueUtils::GetCurrentLeague());
    return prize.Sell({{LUCKY_CHIP, price}}, [&] { Opened().push_back(tile); });
}

}  // namespace Game::LuckyChips
