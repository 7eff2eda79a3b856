#include "game/competition/ChampionshipDialogController.h"

#include <algorithm>

#include "game/competition/ChampionshipLeadersBoardDialogController.h"
#include "game/competition/LeadersBoardDialogController.h"
#include "game/competition/SeasonRewardsDialogController.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkUtils.h"
#include "game/race/RaceTexts.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/Seasons.h"
#include "game/ui/MenuDialogs.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

using State = Championships::EnumChampionshipItemType;

FIELDS(ChampionshipItemContext, Title, TitleColor, RaceType, LastTime, Icon, IsComplete, IsCurrent, IsNext, HasLastTime,
       IsNew)
HANDLERS(ChampionshipItemContext, OnClick)
FIELDS(ChampionshipContext, Items, Points, SeasonText, Timer, SeasonProgress, TimeProgress)
FIELDS(ChampionshipDialogController)
HANDLERS(ChampionshipDialogController, OnClickLeadersBoard)

// -------------------------------------------------------------------------------------------------------------- a tile

void ChampionshipItemContext::Initialize(const Ptr<ChampionshipConfig>& of) {
    const bool isWaiting = Championships::StateOf(*of) == State::Complete;  // the result of an earlier day's
    config = isWaiting ? Championships::ConfigOf(Championships::OverIn(of->slot).front()) : of;
    Title = LocalizationManager::Get(config->title);
    RaceType = LocalizationManager::Get(config->titleRaceType);
    TitleColor = config->carRarity.empty() ? Color(1, 1, 1) : RarityUtils::GetRarityColor(config->carRarity[0]);
    Icon = LoadPicture(config->img);
    ShowTerms(Entry::Of(*config));
    UpdateType();
}

void ChampionshipItemContext::UpdateType() {
    State state = Championships::StateOf(*config);
    IsComplete = state == State::Complete;
    IsCurrent = state == State::Current;
    IsNext = state == State::Next;
    const auto& entries = Profile().ChampionshipSave;
    auto entry = entries.find(std::to_string(config->id));
    HasLastTime = entry != entries.end() && entry->second.time > 0;
    LastTime = HasLastTime ? RaceTexts::ToChampionshipTime(entry->second.time) : "";
    IsNew = Championships::IsNew(*config);
}

// ---------------------------------------------------------------------------------------------------------- the dialog

void ChampionshipDialogController::OnCreated() { context = ContextOf<ChampionshipContext>(Object()); }

void ChampionshipDialogController::OnEnabled() {
    CompetitionDialog::OnEnabled();
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID,
           &ChampionshipDialogController::OnResourcesUpdated);
    UpdateTournamentPoints();
    ShowItems();
    UpdateTimer();
    InvokeRepeating(&ChampionshipDialogController::UpdateTimer, 1, 1);
}
void ChampionshipDialogController::OnDisabled() { CancelInvoke(); }

void ChampionshipDialogController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (event.ResourceId == ResourceIdConstants::CHAMPIONSHIP_POINTS) UpdateTournamentPoints();
}
void ChampionshipDialogController::UpdateTournamentPoints() {
    context->Points = std::to_string(Profile().GetResource(ResourceIdConstants::CHAMPIONSHIP_POINTS));
}

void ChampionshipDialogController::UpdateSeasonButton() {
    // Beside the clock of the day it has to tell what ends.
    context->SeasonText =
        LocalizationManager::Get("season_title", Seasons::GetSeasonNumber(GameDateTime::UtcNow())) + ". " +
        LocalizationManager::Get("season_timer", TimeUtils::ToLowString(Seasons::GetSeasonTimeLeft()));
    context->SeasonProgress = Seasons::GetSeasonProgress();
}

void ChampionshipDialogController::ShowItems() {
    Championships::Tidy();
    shownDay = GameDateTime::GetLastDayChampionshipResetTime();
    context->Items.Clear();
    for (auto& championship : Championships::Today()) {
        auto tile = New<ChampionshipItemContext>();
        tile->clicked = [this](auto& clicked) { OnClick(clicked); };
        tile->Initialize(championship);
        context->Items.Add(tile);
    }
    if (Profile().ChampionshipLastUpdate >= shownDay) return;  // he has seen this day's
    Profile().ChampionshipLastUpdate = GameDateTime::UtcNow();
    SaveGame();
}

void ChampionshipDialogController::UpdateTimer() {
    TimeSpan left = GameDateTime::GetNextDayChampionshipResetTimer();
    context->Timer = TimeUtils::ToTimerString(left);
    context->TimeProgress = Clamp01(1 - static_cast<float>(left.TotalDays()));
    UpdateSeasonButton();
    if (shownDay != GameDateTime::GetLastDayChampionshipResetTime())
        ShowItems();  // a new day, with other championships
}

void ChampionshipDialogController::OnClickLeadersBoard() {
    LeadersBoardDialogController::Open(EnumLeadersTab::TournamentPoints);
}

void ChampionshipDialogController::OnClick(ChampionshipItemContext& tile) {
    if (!leaving.Done()) return;
    if (tile.IsNext)
        leaving = StartTask(ToGarage(tile.Config()));
    else if (!GameSocialAccountUtils::CanCompete())
        UiController::Instance()->ShowDialog("Alerts/SocialLogInAlert");
    else if (tile.IsComplete)
        leaving = StartTask(GetPlayerFinishResults(tile.Config()->slot));
    else
        UiController::Instance()
            ->ShowDialog<ChampionshipLeadersBoardDialogController>("ChampionshipLeadersBoard")
            ->Initialize(tile.Config());
}

Task<> ChampionshipDialogController::GetPlayerFinishResults(int slot) {
    auto* splash = SplashScreenController::Instance();
    for (std::string& id : Championships::OverIn(slot)) {
        co_await splash->ShowByType(SplashScreenType::DEFAULT);
        ChampionshipSaveData entry = Profile().ChampionshipSave.at(id);
        float seconds = Championships::BestTime(entry);
        std::string board = Championships::BoardOf(id, entry.start);
        Ptr<ResponseTopPlayers> reply = co_await NetworkUtils::GetTopPlayers(board, 1, true);
        if (NetworkUtils::IsChampTimeLost(reply, seconds)) {
            NetworkUtils::UpdateTopPlayerChampTime(id, seconds, Championships::CarOf(entry));
            reply = co_await NetworkUtils::GetTopPlayers(board, 1, true);
        }
        // He would be paid by a worse place, or by none. The backend takes the time for some days.
        bool isRefused = NetworkUtils::IsChampTimeLost(reply, seconds) &&
                         Seasons::GetTopState(board, GameDateTime::UtcNow()) == Seasons::TopState::Open;
        if (isRefused || !reply || !reply->player) {  // it waits for the next time
            co_await splash->Hide();
            if (isRefused) MenuDialogs::Tell("error_server_timeout");
            break;
        }
        auto dialog = UiController::Instance()->ShowDialog<SeasonRewardsDialogController>("SeasonRewards");
        dialog->Initialize(ResultOf(id, reply->player->place, static_cast<float>(reply->player->value) / 1000));
        co_await splash->Hide();
        co_await dialog->Wait();
        EventManager::DispatchEvent(EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP);
        if (!dialog->Result) break;
    }
    ShowItems();
}

SeasonCompleteDialogData ChampionshipDialogController::ResultOf(const std::string& id, int place, float seconds) {
    Ptr<ChampionshipConfig> championship = Championships::ConfigOf(id);
    SeasonCompleteDialogData result;
    result.title = LocalizationManager::Get("championship_result");
    result.subTitle = LocalizationManager::Get(championship->title);
    std::ranges::replace(result.subTitle, '\n', ' ');
    result.place = place;
    result.resultValue = place > 0 ? RaceTexts::ToChampionshipTime(seconds) : "-";  // like the boards
    result.resultIcon = LoadPicture("i_time");
    result.prizes = ConfigurationsUtils::ParseResources(Championships::PrizesFor(*championship, place));
    result.take = [id] { Championships::Take(id); };
    return result;
}

// To a car that would open this championship, if there is one.
Task<> ChampionshipDialogController::ToGarage(Ptr<ChampionshipConfig> championship) {
    std::string model = Championships::CarToBuy(*championship);
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    EventManager::DispatchEvent(EventTypeConstants::CLOSE_ALL_DIALOGS);
    UiController::Instance()->ShowScreen(ScreenType::Garage, model);
}

}  // namespace Game
