#include "game/progression/MissionsController.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/rules/PrizesWaiting.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(MissionsContext, Items, HasNoTasks, AchievementsMarker, QuestsMarker, ContractsMarker)
FIELDS(MissionsController)
HANDLERS(MissionsController, OnClickQuests, OnClickAchievements, OnClickContracts)

using Controller = MissionsController;

void Controller::OnCreated() { context = ContextOf<MissionsContext>(Object()); }

void Controller::OnEnabled() {
    EventManager::AddEventListener(EventTypeConstants::ACHIEVEMENT_UPDATED, {this, &Controller::UpdateMarkers});
    EventManager::AddEventListener(EventTypeConstants::QUESTS_UPDATED, {this, &Controller::UpdateMarkers});
    EventManager::AddEventListener(EventTypeConstants::NEW_DAY_STARTED, {this, &Controller::OnNewDay});
    ShowItems();
    InvokeRepeating(&Controller::UpdateTimers, 1, 1);
}
void Controller::OnDisabled() {
    EventManager::RemoveEventListener(EventTypeConstants::ACHIEVEMENT_UPDATED, {this, &Controller::UpdateMarkers});
    EventManager::RemoveEventListener(EventTypeConstants::QUESTS_UPDATED, {this, &Controller::UpdateMarkers});
    EventManager::RemoveEventListener(EventTypeConstants::NEW_DAY_STARTED, {this, &Controller::OnNewDay});
    CancelInvoke();
}

void Controller::OnNewDay() { Invoke(&Controller::ShowItems, 0); }  // the tasks are renewed after this event

void Controller::ShowItems() {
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
}

// Cars on their way are missing for other tasks.
void Controller::UpdateItems() {
    for (auto& row : context->Items) row->Update();
    context->HasNoTasks = std::ranges::none_of(context->Items, [](auto& row) { return *row->IsEnabledObject; });
    UpdateMarkers();
}

void Controller::UpdateTimers() {
    for (auto& row : context->Items) row->UpdateTimer();
    UpdateMarkers();  // a contract may be over, a present due
}

void Controller::UpdateMarkers() {
    context->AchievementsMarker = PrizesWaiting::OfAchievements();
    context->QuestsMarker = PrizesWaiting::OfQuests();
    context->ContractsMarker = PrizesWaiting::OfContracts();
}

Task<> Controller::ItemHandler(Ptr<TaskItemContext> row) {
    if (row->IsDone())
        row->Claim();
    else {
        auto dialog = row->ShowDialogSelectCars();
        co_await dialog->Wait();
    }
    UpdateItems();
}

// ---------------------------------------------------------------------------------------------------------- the ways

void Controller::OnClickQuests() { UiController::Instance()->ShowDialog("CrateMissions"); }
void Controller::OnClickAchievements() { UiController::Instance()->ShowDialog("Achievements"); }

Task<> Controller::OnClickContracts() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
    UiController::Instance()->ShowScreen(ScreenType::Contracts);  // closes this dialog with its screen
}

}  // namespace Game
