#include "game/progression/TaskItemContexts.h"

#include "engine/core/Math.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/progression/CarsSelectionControllers.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(TaskItemContext, IsEnabledObject, Text, Requirement, Image, Prizes, SlotsCars, Time, Timer, CurrentProgress,
       CanSelectCars, IsActiveBtnSelectCarsActive, IsActiveBtnSelectCarsEnactive, IsActiveBtnObtain, IsActiveTimer)
HANDLERS(TaskItemContext, OnClickSelectCars)
FIELDS(TimeTasksItemContext)
FIELDS(TimeSlotsTasksItemContext)

using CarTasks::State;

template <class Task>
TaskItemContext::Status TaskItemContext::StatusOf(const Task& task) {
    return {CarTasks::GetState(task), CarTasks::GetTimeLeft(task), CarTasks::GetDuration(task),
            CarTasks::CanStartWithCurrentCars(task), task.IsConsumed};
}

void TaskItemContext::OnClickSelectCars() { clicked(); }
Hold<DialogController> TaskItemContext::ShowDialogSelectCars() { return {}; }

void TaskItemContext::Update() {
    Status now = GetStatus();
    IsEnabledObject = !now.isConsumed;
    Time = TimeUtils::ToLowString(now.duration);
    Prizes.Clear();
    UpdateTask();
    CanSelectCars = now.state == State::Idle;
    IsActiveBtnSelectCarsActive = now.state == State::Idle && now.canStart;
    IsActiveBtnSelectCarsEnactive = now.state == State::Idle && !now.canStart;
    IsActiveBtnObtain = now.state == State::Done;
    IsActiveTimer = now.state == State::Running;
    UpdateTimer();
}

void TaskItemContext::UpdateTimer() {
    Status now = GetStatus();
    if (IsActiveTimer && now.state == State::Done) return Update();
    bool isRunning = now.state == State::Running;
    Timer = now.state == State::Idle ? Time.Get() : TimeUtils::ToTimerString(isRunning ? now.left : TimeSpan());
    double gone = 1 - now.left.TotalSeconds() / now.duration.TotalSeconds();
    CurrentProgress = isRunning ? Clamp01(static_cast<float>(gone)) : now.state == State::Done ? 1.f : 0.f;
}

// ------------------------------------------------------------------------------------------------------- time tasks

TaskItemContext::Status TimeTasksItemContext::GetStatus() const { return StatusOf(*source); }
void TimeTasksItemContext::Claim() { CarTasks::Claim(*source); }

void TimeTasksItemContext::UpdateTask() {
    std::string description = DataModelUtils::GetConfig(*source)->description;
    Text = description.empty() ? "ЗАДАНИЕ" : LocalizationManager::Get(description);
    Requirement = Format("{0} {1}", LocalizationManager::Get("time_tasks_requirement"), source->RequiredCog);
    auto prize = New<ResourceContext>(ResourceItem(source->ResourceId, source->Reward));
    Image = prize->Icon;
    Prizes.Add(prize);
    FillSlots(SlotsCars, source->Cars, 0, false);
}

Hold<DialogController> TimeTasksItemContext::ShowDialogSelectCars() {
    auto dialog =
        UiController::Instance()->ShowDialog<TimeTasksCarsSelectionDialogController>("TimeTasksCarsSelection");
    dialog->Initialize(source);
    return dialog;
}

// -------------------------------------------------------------------------------------------------- time-slot tasks

TaskItemContext::Status TimeSlotsTasksItemContext::GetStatus() const { return StatusOf(*source); }
void TimeSlotsTasksItemContext::Claim() { CarTasks::Claim(*source); }

void TimeSlotsTasksItemContext::UpdateTask() {
    auto config = DataModelUtils::GetConfig(*source);
    Text = LocalizationManager::Get(config->description);
    Requirement = Format("{0}: {1}", LocalizationManager::Get("task_cars"), source->Cars.Count());
    Image = LoadPicture(config->image);
    for (const std::string& prize : config->prize)
        Prizes.Add(New<ResourceContext>(ConfigurationsUtils::ParseResource(prize)));
    bool isIdle = GetStatus().state == State::Idle;
    FillSlots(SlotsCars, isIdle ? List<std::string>() : source->Cars, 0, false);
}

Hold<DialogController> TimeSlotsTasksItemContext::ShowDialogSelectCars() {
    auto dialog = UiController::Instance()->ShowDialog<TimeSlotsTasksCarsSelectionDialogController>(
        "TimeSlotsTasksCarsSelection");
    dialog->Initialize(source);
    return dialog;
}

}  // namespace Game
