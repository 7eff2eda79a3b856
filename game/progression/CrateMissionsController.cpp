#include "game/progression/CrateMissionsController.h"

#include <algorithm>

#include "engine/core/Math.h"
#include "game/data/GlobalData.h"
#include "game/economy/LeagueMarketCrateInfoController.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/progression/CardsInventoryDialogController.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/CrateQuests.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/LeagueUtils.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(QuestItemContext, Icon, Description, Progress, CurrentProgress, IsShowProgress, IsDone, HasTimer, Timer, Prizes)
FIELDS(QuestItemController)
HANDLERS(QuestItemController, ClickHandler)
FIELDS(TimeLoginItem, index, active, uncative, done, timer, icons)
FIELDS(CrateMissionsContext, LeagueTitle, ProgressTitle, CrateImage, Progress, CanClaim, IsCurrentDay, IsNextDay,
       DailyTimer, Time, HasNextQuest, NextQuestTimer, IsDebug)
FIELDS(CrateMissionsController, item, itemParent)
HANDLERS(CrateMissionsController, ClaimPresentHandler, ClaimMainPrizeHandler, CrateInfoHandler, RefreshDebug)

using EventTypeConstants::QUESTS_UPDATED;

static const CrateQuestStateData& State() { return Profile().CrateQuest; }

// ------------------------------------------------------------------------------------------------------------- a quest

void QuestItemController::Initialize(const Ptr<CrateQuestData>& of,
                                     std::function<void(const Ptr<CrateQuestData>&)> onClick) {
    context = ContextOf<QuestItemContext>(Object());
    quest = of;
    clicked = std::move(onClick);
    UpdateProperties();
}

void QuestItemController::OnEnabled() {
    Listen(EventManager::Instance(), QUESTS_UPDATED, &QuestItemController::UpdateProperties);
    InvokeRepeating(&QuestItemController::UpdateTimer, 0, 1);
}
void QuestItemController::OnDisabled() { CancelInvoke(); }

void QuestItemController::UpdateProperties() {
    if (!quest) return;
    auto config = CrateQuests::GetConfig(*quest);
    auto target = static_cast<float>(config->counterMax);
    context->IsDone = CrateQuests::IsDone(*quest);
    context->Progress = Format("{0}/{1}", static_cast<int>(std::min(quest->Progress, target)), config->counterMax);
    context->CurrentProgress = Clamp01(quest->Progress / target);
    context->IsShowProgress = context->IsDone || config->counterMax > 1;
    context->Icon = LoadPicture(config->img);
    context->Description = LocalizationManager::Get(config->desc);
    context->Prizes.Clear();
    context->Prizes.Add(New<ResourceContext>(ConfigurationsUtils::ParseResource(config->prize)));
    UpdateTimer();
}

void QuestItemController::UpdateTimer() {
    if (!quest) return;
    context->HasTimer = quest->IsTimeQuest && !context->IsDone;
    TimeSpan left = CrateQuests::GetTimeLeft(*quest);
    if (context->HasTimer && left >= TimeSpan()) context->Timer = TimeUtils::ToTimerString(left);
}

void QuestItemController::ClickHandler() {
    if (clicked) clicked(quest);
}

// ----------------------------------------------------------------------------------------------------------- a present

void TimeLoginItem::OnEnabled() {
    Listen(EventManager::Instance(), QUESTS_UPDATED, &TimeLoginItem::UpdateProperties);
    UpdateProperties();
}

void TimeLoginItem::UpdateProperties() {
    int next = State().VisitGameCollectedTimes;
    bool isActive = index == next && CrateQuests::IsPresentWaiting();
    active->SetActive(isActive);
    done->SetActive(index < next);
    uncative->SetActive(!isActive && index >= next);
    auto crate = CratesUtils::GetLeagueCrate(LeagueCrateTypeConstants::DAILY);
    for (auto& icon : icons)
        if (crate) icon->SetSprite(LoadPicture(crate->img));
}

void TimeLoginItem::OnFrame() {
    if (!uncative->IsActiveSelf()) return;
    TimeSpan left = CrateQuests::GetNextPresentTimer();
    bool isNext = index == State().VisitGameCollectedTimes;
    timer->SetText(isNext && left > TimeSpan() ? TimeUtils::ToTimerString(left) : "");
    if (isNext && left < TimeSpan()) UpdateProperties();
}

// ---------------------------------------------------------------------------------------------------------- the dialog

void CrateMissionsController::OnCreated() {
    context = ContextOf<CrateMissionsContext>(Object());
    context->IsDebug = GlobalData::IsDebug;
}

void CrateMissionsController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::CLOSE_ALL_DIALOGS, &DialogController::Terminate);
    Listen(EventManager::Instance(), QUESTS_UPDATED, &CrateMissionsController::OnQuestsUpdated);
    // The main crate is that of the player's league, which a new season may lower.
    Listen(EventManager::Instance(), EventTypeConstants::UPDATE_SEASON_OR_CHAMPIONSHIP,
           &CrateMissionsController::ShowItems);
    ShowItems();
    InvokeRepeating(&CrateMissionsController::UpdateTimer, 0, 1);
}
void CrateMissionsController::OnDisabled() { CancelInvoke(); }

void CrateMissionsController::OnQuestsUpdated() {
    ShowItems();
    UpdateTimer();
}

void CrateMissionsController::ShowItems() {
    CrateQuests::ValidateQuests(User());
    itemParent->DestroyChildren();
    for (const auto& quest : State().Quests)
        if (CrateQuests::GetConfig(*quest))
            Instantiate(item, itemParent.Get()).Get<QuestItemController>().Initialize(quest, [this](auto& clicked) {
                ItemHandler(clicked);
            });
    constexpr int Needed = CrateQuestStateData::MAIN_CRATE_PROGRESS;
    context->Progress = Clamp01(static_cast<float>(State().Progress) / Needed);
    context->ProgressTitle = Format("{0}/{1}", State().Progress, Needed);
    context->CanClaim = CrateQuests::CanClaimMainCrate();
    context->LeagueTitle = LocalizationManager::Get(LeagueUtils::GetCurrentLeague()->name);
    if (auto crate = CratesUtils::GetLeagueCrate(LeagueCrateTypeConstants::MAGIC))
        context->CrateImage = LoadPicture(crate->img);
}

void CrateMissionsController::UpdateTimer() {
    if (CrateQuests::IsListOutdated()) ShowItems();
    context->IsCurrentDay = State().VisitGameCollectedTimes < CrateQuestStateData::PRESENTS_IN_DAY;
    context->IsNextDay = !context->IsCurrentDay;
    context->DailyTimer =
        LocalizationManager::Get("refresh_in", TimeUtils::ToTimerString(GameDateTime::GetNextDayResetTimer()));
    DateTime now = GameDateTime::NowTimeZone();
    context->Time = TimeUtils::ToLowString(now - now.Date());
    context->HasNextQuest = !CrateQuests::IsListFull();
    if (context->HasNextQuest)
        context->NextQuestTimer =
            LocalizationManager::Get("quests_next_timer", TimeUtils::ToTimerString(CrateQuests::GetNextQuestTimer()));
}

void CrateMissionsController::ItemHandler(const Ptr<CrateQuestData>& quest) {
    if (CrateQuests::IsDone(*quest))
        CrateQuests::ReceivePrize(quest);
    else
        ShowSource(*quest);
}

void CrateMissionsController::ShowSource(const CrateQuestData& quest) {
    auto config = CrateQuests::GetConfig(quest);
    CrateQuests::ChooseCarFor(*config);
    CrateQuests::ChooseRaceFor(*config);
    // Perhaps it was opened from there.
    EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_CLOSE_CURRENT);
    bool isAboutCards = config->subject.starts_with("ucard") || config->subject.starts_with("brand");
    if (config->action == "upgrade" && isAboutCards)
        UiController::Instance()
            ->ShowDialog<CardsInventoryDialogController>("CardsInventory")
            ->Choose(CrateQuests::GetCardFor(*config));
    Close(false);
}

Task<> CrateMissionsController::LoadScreen(ScreenType type, bool defaultLoader, ScreenData data) {
    SplashScreenType cover = defaultLoader ? SplashScreenType::DEFAULT : SplashScreenType::BLACK;
    co_await SplashScreenController::Instance()->ShowByType(cover);
    UiController::Instance()->ShowScreen(type, data, false);
    Close(true);
}

void CrateMissionsController::ClaimPresentHandler() { CrateQuests::ClaimPresent(); }
void CrateMissionsController::ClaimMainPrizeHandler() { CrateQuests::ClaimMainCrate(); }
void CrateMissionsController::RefreshDebug() { CrateQuests::RefreshDebug(); }

void CrateMissionsController::CrateInfoHandler() {
    auto crate = CratesUtils::GetLeagueCrate(LeagueCrateTypeConstants::MAGIC);
    UiController::Instance()->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo")->Initialize(crate, false);
}

}  // namespace Game
