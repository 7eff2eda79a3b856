#include "game/rules/DailyWins.h"

#include "game/data/GlobalData.h"
#include "game/data/ResourceItem.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"

namespace Game::DailyWins {

using ConfigurationsExtensions::GetConstantInt;
using GameDateTime::UtcNow;

static TimeSpan Interval() { return TimeSpan::FromHours(GetConstantInt("daily_crate_interval_h", 8)); }

int GetTarget() { return GetConstantInt("wins_to_day_for_crate", 10); }
static bool IsOver() { return Profile().LastEventDailyUpdate + Interval() <= UtcNow(); }
int GetWins() { return IsOver() ? 0 : Profile().DailyWinsTotal; }
TimeSpan GetWaitingTime() { return Profile().LastEventDailyWinsClaim + Interval() - UtcNow(); }
bool IsWaiting() { return GetWaitingTime() > TimeSpan(); }
bool CanClaim() { return GetWins() >= GetTarget() && !IsWaiting(); }
Ptr<LeagueCratesConfig> GetCrate() { return CratesUtils::GetLeagueCrate(LeagueCrateTypeConstants::CROWN); }

void CheckToRefresh() {
    if (!IsOver()) return;
    Profile().DailyWinsTotal = 0;
    Profile().LastEventDailyUpdate = UtcNow();
    SaveGame();
}

void Claim() {
    if (!CanClaim()) return;
    Goods(GetCrate()).Give([] { Profile().LastEventDailyUpdate = Profile().LastEventDailyWinsClaim = UtcNow(); });
}

}  // namespace Game::DailyWins
