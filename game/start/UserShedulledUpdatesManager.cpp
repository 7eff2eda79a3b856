#include "game/start/UserShedulledUpdatesManager.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/rules/ProfileRepair.h"
#include "game/rules/Seasons.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/ShedulledUpdates.h"

namespace Game {

FIELDS(UserShedulledUpdatesManager)

using namespace ShedulledUpdates;

static DateTime InASecond() { return GameDateTime::UtcNow() + TimeSpan{TimeSpan::PerSecond}; }
static DateTime AfterTheSeason() { return Seasons::GetSeasonEndTime() + TimeSpan{TimeSpan::PerSecond}; }
static void DispatchNewDayEvent() { EventManager::DispatchEvent(EventTypeConstants::NEW_DAY_STARTED); }

void UserShedulledUpdatesManager::StartUpdating() {
    jobs.clear();
    ForgetTheFuture();
    ProfileRepair::Validate(User());
    RegenResourcesFirstTime();
    ValidateAchievements();
    if (IsNewDay()) DispatchNewDayEvent();  // it began while the game was closed or asleep
    // The new day comes first: it refills by timers that a unit which regenerates moves on.
    plannedOffset = Profile().UtcOffset;
    jobs = {{DispatchNewDayEvent, GameDateTime::GetNextDayResetTime, GameDateTime::GetNextDayResetTime()},
            {RegenResourcesEachSecond, InASecond, {}},
            {RestartTimeSlotsTasks, GameDateTime::GetNextDayResetTime, {}},
            {RestartTimeTasks, GameDateTime::GetNextDayResetTime, {}},
            {RefreshCrateQuestData, GameDateTime::GetNextDayResetTime, {}},
            {RefreshMarket, GameDateTime::GetNextDayResetTime, {}},
            {RefreshSeasonRankings, AfterTheSeason, {}},
            {RefreshLuckyChips, GameDateTime::GetNextDayResetTime, {}}};
    OnFrame();
    SeriesUtils::ValidateCarPrizes();
}

void UserShedulledUpdatesManager::OnFrame() {
    if (jobs.empty() || !GlobalData::UserProfile || !GlobalData::Configurations) return;
    // Days begin at another hour once the player has changed his time zone.
    if (Profile().UtcOffset != plannedOffset) return StartUpdating();
    DateTime now = GameDateTime::UtcNow();
    for (size_t i = 0; i < jobs.size(); ++i) {  // a job may start everything anew
        Job& job = jobs[i];
        if (now < job.due) continue;
        job.due = job.next();  // first: a job that fails must not fail every frame
        job.run();
    }
}

void UserShedulledUpdatesManager::OnCreated() {
    Singleton::OnCreated();
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID,
           &UserShedulledUpdatesManager::OnProfileResourceChanged);
    Listen(EventManager::Instance(), EventTypeConstants::NEW_DAY_STARTED,
           &UserShedulledUpdatesManager::OnNewDayStarted);
}

void UserShedulledUpdatesManager::OnProfileResourceChanged(const ProfileResourcesChangedEvent& event) {
    if (event.ResourceId == ResourceIdConstants::LEAGUE_RATING_POINTS)
        GameSocialAccountUtils::ReportScoreToLeaderboards(event.Current);
    ApplyResourceChange(event);
}
void UserShedulledUpdatesManager::OnNewDayStarted() { StartNewDay(); }

}  // namespace Game
