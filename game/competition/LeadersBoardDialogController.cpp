#include "game/competition/LeadersBoardDialogController.h"

#include <algorithm>

#include "game/competition/SeasonRewardsDialogController.h"
#include "game/data/GlobalData.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/online/OutsideServices.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/SeasonAccounts.h"
#include "game/rules/Seasons.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(LeadersTabContext, Title, IsActive, HasPrize)
HANDLERS(LeadersTabContext, OnClick)
FIELDS(LeadersBoardContext, Tabs, DialogTitle, Timer, Progress, IsDebug, HasServices)
FIELDS(LeadersBoardDialogController)
HANDLERS(LeadersBoardDialogController, OpenLeaderboard, OnClickDebugComplete)

static int CurrentSeason() { return Seasons::GetSeasonNumber(GameDateTime::UtcNow()); }

void LeadersBoardDialogController::OnCreated() {
    context = ContextOf<LeadersBoardContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
    context->HasServices = OutsideServices::Games->IsAvailable();
    for (const SeasonBoard& one : SeasonBoards::All()) {
        auto tab = New<LeadersTabContext>();
        tab->Title = LocalizationManager::Get(one.title);
        tab->clicked = [this, which = one.tab] { OnTab(which); };
        context->Tabs.Add(tab);
    }
}
void LeadersBoardDialogController::OnEnabled() {
    LeaderboardDialogController::OnEnabled();
    InvokeRepeating(&LeadersBoardDialogController::UpdateTimer, 0, 1);
    UpdateTimer();
}
void LeadersBoardDialogController::OnDisabled() { CancelInvoke(); }

void LeadersBoardDialogController::Open(EnumLeadersTab tab) {
    if (GameSocialAccountUtils::CanCompete())
        UiController::Instance()->ShowDialog<LeadersBoardDialogController>("LeadersBoard")->Initialize(tab);
    else
        UiController::Instance()->ShowDialog("Alerts/SocialLogInAlert");
}

void LeadersBoardDialogController::Initialize(EnumLeadersTab tab) {
    currentTab = tab;
    UpdateButtons();
    loading.Stop();
    loading = StartTask(ShowItems());
}
void LeadersBoardDialogController::OnTab(EnumLeadersTab tab) {
    const bool isPrizeLeft = context->Tabs[static_cast<int>(tab)]->HasPrize;  // he closed it without taking it
    if (tab != currentTab || isPrizeLeft) Initialize(tab);
}

void LeadersBoardDialogController::UpdateButtons() {
    for (const SeasonBoard& one : SeasonBoards::All()) {
        auto& tab = context->Tabs[static_cast<int>(one.tab)];
        tab->IsActive = one.tab == currentTab;
        tab->HasPrize = !SeasonBoards::Finished(one).empty();
    }
}

void LeadersBoardDialogController::UpdateTimer() {
    const int season = CurrentSeason();
    context->DialogTitle = LocalizationManager::Get("season_title", season);
    context->Timer = TimeUtils::ToLowString(Seasons::GetSeasonTimeLeft());
    context->Progress = Seasons::GetSeasonProgress();
    const bool hasBegun = Profile().SeasonRecords.LastSeasonUpdated == season;  // with the player's last values sent
    if (shownSeason && shownSeason != season && hasBegun && loading.Done()) Initialize(currentTab);
}

Task<> LeadersBoardDialogController::ShowItems() {
    Clear();
    const SeasonBoard& tab = SeasonBoards::Of(currentTab);
    // A season that has just ended is paid by his last values. And the list tells what he has reached since the hub
    // opened, on each board: his level and his car, too. Only for league points he must have raced in this one.
    const bool needsRace = currentTab == EnumLeadersTab::LeaguePoints;
    if (!needsRace || Extensions::Contains(Profile().SeasonRecords.*tab.participated, CurrentSeason()))
        User().*tab.isChanged = true;
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    if (List<int> owed = SeasonBoards::Finished(tab); !owed.empty()) co_await ShowPrizeDialog(owed);
    shownSeason = CurrentSeason();
    Board shown;
    shown.id = tab.id(shownSeason);
    shown.hasCars = shown.hasDetails = tab.hasDetails;
    shown.hasRanks = currentTab == EnumLeadersTab::LeaguePoints;
    shown.showsValue = currentTab != EnumLeadersTab::Cars;
    shown.showsCards = false;
    shown.ranges = SeasonBoards::Ranges();
    co_await Load(shown);
    if (data) Console::Log(Format("[LeaderBoard] Top 100 {0} count: {1}", tab.name, GetDBTop100Count()));
}

const List<std::string>& LeadersBoardDialogController::PrizesFor(int place) const {
    return SeasonBoards::PrizesFor(SeasonBoards::Of(currentTab), place);
}

// The player's own row tells his experience and his championship points as they are, not as last sent. And so it does
// with all that nothing was sent of, as long as he hasn't raced in the season.
int LeadersBoardDialogController::GetDBValue(int entry) const {
    const bool isGrowing = currentTab == EnumLeadersTab::PlayersExp || currentTab == EnumLeadersTab::TournamentPoints;
    return entry == Own && (isGrowing || GetPlayerNumber() == 0) ? SeasonBoards::Of(currentTab).value(User())
                                                                 : LeaderboardDialogController::GetDBValue(entry);
}

LeadersBoardDialogController::Value LeadersBoardDialogController::ValueText(int value) const {
    const char* resource = SeasonBoards::Of(currentTab).resource;
    auto config = ConfigurationsExtensions::GetConfiguration(ResourceItem(resource, 0));
    return {ConfigurationsExtensions::GetAmount(value), LoadPicture(config ? config->imageType : "i_settings")};
}

// One after the other. A season is paid when the player has seen his place and takes the prize; until then it waits.
Task<bool> LeadersBoardDialogController::ShowPrizeDialog(List<int> seasons) {
    const SeasonBoard& tab = SeasonBoards::Of(currentTab);
    auto* splash = SplashScreenController::Instance();
    for (int season : seasons) {
        co_await splash->ShowByType(SplashScreenType::DEFAULT, true);
        Ptr<ResponseTopPlayers> reply = co_await NetworkUtils::GetTopPlayers(tab.id(season), 1, false);
        // His place may be in a file that can't be read. And he is paid by his last value, once it has arrived.
        const bool isKnown = reply && reply->player && NetworkManager::Instance()->KeepsBoards();
        if (!isKnown || SeasonAccounts::IsLastDue(tab, season)) {
            co_await splash->Hide();
            if (!isKnown) co_return false;
            continue;
        }
        SeasonCompleteDialogData result;
        result.title = LocalizationManager::Get("season_title", season);
        result.subTitle = LocalizationManager::Get(tab.title);
        result.place = reply->player->place;
        Value value = ValueText(reply->player->value);
        result.resultValue = value.text;
        result.resultIcon = value.icon;
        result.prizes = ConfigurationsUtils::ParseResources(SeasonBoards::PrizesFor(tab, reply->player->place));
        result.take = [&tab, season] { SeasonAccounts::Pay(tab, season); };
        auto dialog = UiController::Instance()->ShowDialog<SeasonRewardsDialogController>("SeasonRewards");
        dialog->Initialize(result);
        co_await splash->Hide();
        co_await dialog->Wait();
        UpdateButtons();
        EventManager::DispatchEvent(EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP);
        if (!dialog->Result) co_return false;
    }
    co_return true;
}

void LeadersBoardDialogController::OpenLeaderboard() { GameSocialAccountUtils::ShowLeaderboards(); }

void LeadersBoardDialogController::OnClickDebugComplete() {
    if (!GlobalData::IsDebug) return;
    SeasonRecordsData& records = Profile().SeasonRecords;
    int season = CurrentSeason();
    for (const SeasonBoard& one : SeasonBoards::All())
        if (std::ranges::find(records.*one.participated, season) == (records.*one.participated).end())
            (records.*one.participated).push_back(season);
    List<int> all = records.*SeasonBoards::Of(currentTab).participated;
    StartTask([this, all]() -> Task<> { co_await ShowPrizeDialog(all); });
}

}  // namespace Game
