#pragma once

#include "game/data/ProfileProgress.h"

// Tasks that the player's cars do while he is away. A time task needs cars whose ratings add up, a time-slot task a
// number of cars. Each car does one task of a kind at a time.
namespace Game::CarTasks {

enum class State { Idle, Running, Done };

TimeSpan GetDuration(const TimeTasksData& task);
TimeSpan GetDuration(const TimeSlotsTasksData& task);

// For both kinds.
template <class Task>
State GetState(const Task& task);
template <class Task>
TimeSpan GetTimeLeft(const Task& task);  // of one that runs
template <class Task>
List<std::string> GetCarsElsewhere(const Task& task);  // that do another task of its kind

int GetCogSum(const List<std::string>& cars);
bool CanStart(const TimeTasksData& task, const List<std::string>& cars);
bool CanStart(const TimeSlotsTasksData& task, const List<std::string>& cars);
template <class Task>
bool CanStartWithCurrentCars(const Task& task);  // with all that do nothing else

// False when these cars don't do.
bool Start(TimeTasksData& task, const List<std::string>& cars);
bool Start(TimeSlotsTasksData& task, const List<std::string>& cars);

// Pays the prize and shows it. The task comes back with the next day, or at once when it was begun on an earlier one.
template <class Task>
void Claim(Task& task);

}  // namespace Game::CarTasks
