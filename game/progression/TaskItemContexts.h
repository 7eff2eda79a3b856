#pragma once

#include <functional>

#include "game/progression/ContractCarItemContext.h"
#include "game/rules/CarTasks.h"
#include "game/ui/DialogController.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

// A task for the player's cars, as a row: offered, running or done.
class TaskItemContext : public Context {
public:
    Property<bool> IsEnabledObject = true;  // false once it is done for today
    Property<std::string> Text, Requirement;
    Property<Ptr<Sprite>> Image;
    Collection<ResourceContext> Prizes;  // one of them
    Collection<ContractCarItemContext> SlotsCars;
    Property<std::string> Time, Timer;
    Property<float> CurrentProgress;
    Property<bool> CanSelectCars;  // none are sent yet
    // Which one of its controls the row shows; the second one is for a task that takes more than the free cars.
    Property<bool> IsActiveBtnSelectCarsActive, IsActiveBtnSelectCarsEnactive, IsActiveBtnObtain, IsActiveTimer;

    std::function<void()> clicked;
    void OnClickSelectCars();
    void Update();
    void UpdateTimer();
    bool IsDone() const { return IsActiveBtnObtain; }
    virtual void Claim() {}
    virtual Hold<DialogController> ShowDialogSelectCars();
    TYPE_OF(TaskItemContext, Context)

protected:
    struct Status {
        CarTasks::State state;
        TimeSpan left, duration;
        bool canStart;
        bool isConsumed;
    };
    template <class Task>
    static Status StatusOf(const Task& task);
    virtual Status GetStatus() const { return {}; }
    virtual void UpdateTask() {}
};

class TimeTasksItemContext : public TaskItemContext {
public:
    explicit TimeTasksItemContext(const Ptr<TimeTasksData>& task = nullptr) : source(task) {}
    void Claim() override;
    Hold<DialogController> ShowDialogSelectCars() override;
    TYPE_OF(TimeTasksItemContext, TaskItemContext)

protected:
    Status GetStatus() const override;
    void UpdateTask() override;

private:
    Ptr<TimeTasksData> source;
};

class TimeSlotsTasksItemContext : public TaskItemContext {
public:
    explicit TimeSlotsTasksItemContext(const Ptr<TimeSlotsTasksData>& task = nullptr) : source(task) {}
    void Claim() override;
    Hold<DialogController> ShowDialogSelectCars() override;
    TYPE_OF(TimeSlotsTasksItemContext, TaskItemContext)

protected:
    Status GetStatus() const override;
    void UpdateTask() override;

private:
    Ptr<TimeSlotsTasksData> source;
};

}  // namespace Game
