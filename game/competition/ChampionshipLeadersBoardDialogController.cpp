#include "game/competition/ChampionshipLeadersBoardDialogController.h"

#include <algorithm>

#include "game/competition/CompetitionCarSelectionController.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkUtils.h"
#include "game/race/RaceTexts.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ChampionshipLeadersBoardContext, Title, Points, Timer, TimeProgress, IsDebug, IsLogIn)
FIELDS(ChampionshipLeadersBoardDialogController, championship)
HANDLERS(ChampionshipLeadersBoardDialogController, OnClickNext, OnClickSocialAutentificate, OnClickDebugRefresh)

void ChampionshipLeadersBoardDialogController::Initialize(const Ptr<ChampionshipConfig>& of) {
    config = of;
    std::string title = LocalizationManager::Get(config->title);
    std::ranges::replace(title, '\n', ' ');
    context->Title = title;
    context->IsDebug = GlobalData::IsDebug;
    UpdateTimer();
    ShowItems();
}

void ChampionshipLeadersBoardDialogController::OnCreated() {
    context = ContextOf<ChampionshipLeadersBoardContext>(Object());
}
void ChampionshipLeadersBoardDialogController::OnEnabled() {
    LeaderboardDialogController::OnEnabled();
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID,
           &ChampionshipLeadersBoardDialogController::UpdateTournamentPoints);
    UpdateTournamentPoints();
    InvokeRepeating(&ChampionshipLeadersBoardDialogController::UpdateTimer, 1, 1);
}
void ChampionshipLeadersBoardDialogController::OnDisabled() { CancelInvoke(); }

void ChampionshipLeadersBoardDialogController::UpdateTournamentPoints() {
    context->Points = std::to_string(Profile().GetResource(ResourceIdConstants::CHAMPIONSHIP_POINTS));
}

void ChampionshipLeadersBoardDialogController::ShowItems() {
    shownDay = GameDateTime::GetLastDayChampionshipResetTime();
    context->IsLogIn = GameSocialAccountUtils::CanSignIn();
    ContextOf<ChampionshipItemContext>(*championship)->Initialize(config);
    Board shown;
    shown.id = Championships::BoardOf(std::to_string(config->id), GameDateTime::UtcNow());
    shown.isAscending = true;
    shown.isOwnLive = false;
    shown.ranges = {1, 10, 25, 100, 500, 1000};
    StartTask(ShowTimes(shown));
}

// A time that was driven while the server was off goes there now.
Task<> ChampionshipLeadersBoardDialogController::ShowTimes(Board today) {
    co_await Load(today);
    const std::string id = std::to_string(config->id);
    auto run = Profile().ChampionshipSave.find(id);
    if (run == Profile().ChampionshipSave.end() || Championships::BoardOf(id, run->second.start) != today.id) co_return;
    const float best = Championships::BestTime(run->second);
    if (!NetworkUtils::IsChampTimeLost(data, best)) co_return;
    NetworkUtils::UpdateTopPlayerChampTime(id, best, Championships::CarOf(run->second));
    co_await Load(today);
}

const List<std::string>& ChampionshipLeadersBoardDialogController::PrizesFor(int place) const {
    return Championships::PrizesFor(*config, place);
}

ChampionshipLeadersBoardDialogController::Value ChampionshipLeadersBoardDialogController::ValueText(int value) const {
    return {value > 0 ? RaceTexts::ToChampionshipTime(static_cast<float>(value) / 1000) : "-", nullptr};
}

void ChampionshipLeadersBoardDialogController::UpdateTimer() {
    TimeSpan left = GameDateTime::GetNextDayChampionshipResetTimer();
    context->Timer = TimeUtils::ToTimerString(left);
    context->TimeProgress = Clamp01(1 - static_cast<float>(left.TotalDays()));
    if (shownDay == DateTime() || shownDay == GameDateTime::GetLastDayChampionshipResetTime()) return;
    if (isChoosing)
        OnClickToMap();  // what lies above prepares a run of the old day
    else
        Close(false);
}

Task<> ChampionshipLeadersBoardDialogController::OnClickNext() {
    auto cars = UiController::Instance()->ShowDialog<CompetitionCarSelectionController>("ChampionshipCarSelection");
    cars->Initialize(Competition::Of(config));
    isChoosing = true;
    co_await cars->Wait();
    isChoosing = false;
    if (cars->Result) Close(true);
}

void ChampionshipLeadersBoardDialogController::OnClickSocialAutentificate() {
    GameSocialAccountUtils::Authenticate([self = Ref(this)](bool success) {
        if (success && self) self->ShowItems();
    });
}

Task<> ChampionshipLeadersBoardDialogController::OnClickDebugRefresh() {
    if (!GlobalData::IsDebug) co_return;
    auto* splash = SplashScreenController::Instance();
    co_await splash->ShowByType(SplashScreenType::DEFAULT);
    Ptr<ResponseTopPlayers> reply = co_await NetworkUtils::GetTopPlayers(board.id, 1, board.isAscending);
    if (!reply || !reply->player) {
        co_await splash->Hide();
        co_return;
    }
    auto result = ChampionshipDialogController::ResultOf(std::to_string(config->id), reply->player->place,
                                                         static_cast<float>(reply->player->value) / 1000);
    result.take = [] {};
    auto dialog = UiController::Instance()->ShowDialog<SeasonRewardsDialogController>("SeasonRewards");
    dialog->Initialize(result);
    co_await splash->Hide();
    co_await dialog->Wait();
    EventManager::DispatchEvent(EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP);
}

}  // namespace Game
