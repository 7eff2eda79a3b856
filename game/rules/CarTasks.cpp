#include "game/rules/CarTasks.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Extensions.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/Goods.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/MissionsIdsConstants.h"
#include "game/rules/ProgressionRules.h"
#include "game/rules/UserProfileExtensions.h"

namespace Game::CarTasks {

namespace {

const List<Ptr<TimeTasksData>>& All(const TimeTasksData&) { return Profile().TimeTasks; }
const List<Ptr<TimeSlotsTasksData>>& All(const TimeSlotsTasksData&) { return Profile().TimeSlotsTasks; }

std::string DrawPrize(const TimeTasksData& task) { return task.ResourceId + ":" + std::to_string(task.Reward); }
std::string DrawPrize(const TimeSlotsTasksData& task) {
    std::string prize = Extensions::GetRandom(DataModelUtils::GetConfig(task)->prize);
    if (prize.empty()) throw FormatError("the task \"" + task.Id + "\" has no prize");
    return prize;
}

template <class Task>
void Begin(Task& task, const List<std::string>& cars) {
    task.Cars = cars;
    task.Updated = GameDateTime::UtcNow();
    SaveGame();
}

}  // namespace

TimeSpan GetDuration(const TimeTasksData& task) { return TimeSpan::FromHours(DataModelUtils::GetConfig(task)->time); }
TimeSpan GetDuration(const TimeSlotsTasksData& task) {
    return TimeSpan::FromMinutes(DataModelUtils::GetConfig(task)->time);
}

template <class Task>
TimeSpan GetTimeLeft(const Task& task) {
    return task.Updated + GetDuration(task) - GameDateTime::UtcNow();
}

template <class Task>
State GetState(const Task& task) {
    if (task.Cars.empty() || task.Cars[0].empty()) return State::Idle;
    return GetTimeLeft(task) > TimeSpan() ? State::Running : State::Done;
}

template <class Task>
List<std::string> GetCarsElsewhere(const Task& task) {
    List<std::string> cars;
    for (const auto& other : All(task))
        if (&*other != &task) cars.insert(cars.end(), other->Cars.begin(), other->Cars.end());
    std::erase(cars, "");
    return cars;
}

int GetCogSum(const List<std::string>& cars) {
    int sum = 0;
    for (const auto& car : User().Cars)
        if (Extensions::Contains(cars, car->Id)) sum += CarDataExtensions::GetCog(car);
    return sum;
}

bool CanStart(const TimeTasksData& task, const List<std::string>& cars) {
    int sum = GetCogSum(cars);
    return sum > 0 && sum >= task.RequiredCog;
}
bool CanStart(const TimeSlotsTasksData& task, const List<std::string>& cars) {
    return !task.Cars.empty() && cars.size() >= task.Cars.size();
}

template <class Task>
bool CanStartWithCurrentCars(const Task& task) {
    List<std::string> busy = GetCarsElsewhere(task), free;
    for (const auto& car : User().Cars)
        if (!Extensions::Contains(busy, car->Id)) free.push_back(car->Id);
    return CanStart(task, free);
}

bool Start(TimeTasksData& task, const List<std::string>& cars) {
    if (!CanStart(task, cars)) return false;
    Begin(task, cars);
    return true;
}
bool Start(TimeSlotsTasksData& task, const List<std::string>& cars) {
    if (!CanStart(task, cars)) return false;
    Begin(task, cars);
    UserProfileExtensions::UpdateAchievementsDeltaProgress(Profile(), MissionsIdsConstants::TIME_TASKS, 1);
    return true;
}

template <class Task>
void Claim(Task& task) {
    if (GetState(task) != State::Done) return;
    auto config = DataModelUtils::GetConfig(task);
    bool isOfEarlierDay = task.Updated < GameDateTime::GetLastDayResetTime();
    auto mark = [&] {
        ProgressionRules::Restart(task, *config);
        task.IsConsumed = !isOfEarlierDay;
    };
    GenerateCratePrizeAndShowDialog(DrawPrize(task), *LeagueUtils::GetCurrentLeague(), mark);
}

template State GetState(const TimeTasksData&);
template State GetState(const TimeSlotsTasksData&);
template TimeSpan GetTimeLeft(const TimeTasksData&);
template TimeSpan GetTimeLeft(const TimeSlotsTasksData&);
template List<std::string> GetCarsElsewhere(const TimeTasksData&);
template List<std::string> GetCarsElsewhere(const TimeSlotsTasksData&);
template bool CanStartWithCurrentCars(const TimeTasksData&);
template bool CanStartWithCurrentCars(const TimeSlotsTasksData&);
template void Claim(TimeTasksData&);
template void Claim(TimeSlotsTasksData&);

}  // namespace Game::CarTasks
