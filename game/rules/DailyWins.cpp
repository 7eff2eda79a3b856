#include "game/rules/DailyWins.h"

#include "game/data/GlobalData.h"
#include "game/data/ResourceItem.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/Goods.h"

namespace Game::DailyWins {

using ConfigurationsExtensions::GetConstantInt;
using GameDateTime::UtcNow;

static TimeSpan Interval() { return TimeSpan::FromHours(GetConstantInt("daily_crate_interval_h", 8)); }

int GetTarget() { return GetConstantInt("wins_to_day_for_crate", 10); }
static bool IsOver() { return Profile().LastEventDailyUpdate + Interval() <= UtcNow(); }
int GetWins() { return IsOver() ? 0 : Profile().DailyWinsTotal; }
TimeSpan GetCountingTime() { return IsOver() ? Interval() : Profile().LastEventDailyUpdate + Interval() - UtcNow(); }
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

void CountWin() {
    CheckToRefresh();  // or the win would be lost with those of older hours
    ++Profile().DailyWinsTotal;
}

void Claim() {
    if (!CanClaim()) return;
    Goods(GetCrate()).Give([] { Profile().LastEventDailyUpdate = Profile().LastEventDailyWinsClaim = UtcNow(); });
}

std::string GetHint() {
    if (IsWaiting()) return LocalizationManager::Get("daily_wins_pause", TimeUtils::ToLowString(GetWaitingTime()));
    return LocalizationManager::Get("daily_wins_hint", GetTarget() - GetWins(),
                                    TimeUtils::ToLowString(GetCountingTime()));
}

}  // namespace Game::DailyWins
