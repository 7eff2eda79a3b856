#include "game/progression/MissionsController.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/PrizesWaiting.h"
#include "game/ui/ScrollItems.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(MissionsContext, Items, HasNoTasks, AchievementsMarker, QuestsMarker, ContractsMarker)
FIELDS(MissionsController)
HANDLERS(MissionsController, OnClickQuests, OnClickAchievements, OnClickContracts)

void MissionsController::OnCreated() { context = ContextOf<MissionsContext>(Object()); }

void MissionsController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::ACHIEVEMENT_UPDATED, &MissionsController::UpdateMarkers);
    Listen(EventManager::Instance(), EventTypeConstants::QUESTS_UPDATED, &MissionsController::UpdateMarkers);
    Listen(EventManager::Instance(), EventTypeConstants::NEW_DAY_STARTED, &MissionsController::OnNewDay);
    ShowItems();
    InvokeRepeating(&MissionsController::UpdateTimers, 1, 1);
}
void MissionsController::OnDisabled() { CancelInvoke(); }

// The tasks are renewed after this event.
void MissionsController::OnNewDay() { Invoke(&MissionsController::ShowItems, 0); }

void MissionsController::ShowItems() {
    const ProfileData& profile = Profile();
    List<Ptr<TaskItemContext>> rows;
    for (const auto& task : profile.TimeSlotsTasks) rows.push_back(New<TimeSlotsTasksItemContext>(task));
    for (const auto& task : profile.TimeTasks) rows.push_back(New<TimeTasksItemContext>(task));
    context->Items.Clear();
    for (int i = 0; i < rows.Count(); ++i) {
        rows[i]->clicked = [this, i] { StartTask(ItemHandler(context->Items[i])); };
        context->Items.Add(rows[i]);
    }
    UpdateItems();
    StartTask(RevealPrize());
}

Task<> MissionsController::RevealPrize() {
    co_await EndOfFrame();
    for (auto& row : context->Items)
        if (row->IsDone()) co_return RevealRow(*this, *row);
}

// Cars on their way are missing for other tasks.
void MissionsController::UpdateItems() {
    for (auto& row : context->Items) row->Update();
    context->HasNoTasks = std::ranges::none_of(context->Items, [](auto& row) { return *row->IsEnabledObject; });
    UpdateMarkers();
}

void MissionsController::UpdateTimers() {
    for (auto& row : context->Items) row->UpdateTimer();
    UpdateMarkers();  // a contract may be over, a present due
}

void MissionsController::UpdateMarkers() {
    context->AchievementsMarker = PrizesWaiting::OfAchievements();
    context->QuestsMarker = PrizesWaiting::OfQuests();
    context->ContractsMarker = PrizesWaiting::OfContracts();
}

Task<> MissionsController::ItemHandler(Ptr<TaskItemContext> row) {
    if (row->IsDone()) {
        row->Claim();
        StartTask(RevealPrize());
    } else {
        auto dialog = row->ShowDialogSelectCars();
        co_await dialog->Wait();
    }
    UpdateItems();
}

// ---------------------------------------------------------------------------------------------------------- the ways

void MissionsController::OnClickQuests() { UiController::Instance()->ShowDialog("CrateMissions"); }
void MissionsController::OnClickAchievements() { UiController::Instance()->ShowDialog("Achievements"); }

Task<> MissionsController::OnClickContracts() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    UiController::Instance()->ShowScreen(ScreenType::Contracts);  // closes this dialog with its screen
}

}  // namespace Game
