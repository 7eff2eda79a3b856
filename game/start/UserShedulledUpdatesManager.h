#pragma once

#include <vector>

#include "engine/core/DateTime.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/Singleton.h"

namespace Game {

// Keeps the live profile in step with the game clock: what regenerates, what is new each day and each season, and what
// follows when an amount changes. The rules are in ShedulledUpdates. Stands in the base scene.
class UserShedulledUpdatesManager : public Singleton<UserShedulledUpdatesManager> {
public:
    // After the profile was loaded or made, and when the game comes back: brings it up to date and plans anew.
    void StartUpdating();

    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(UserShedulledUpdatesManager, Component)

private:
    struct Job {
        void (*run)();
        DateTime (*next)();
        DateTime due;
    };
    void OnProfileResourceChanged(const ProfileResourcesChangedEvent& event);
    void OnNewDayStarted();

    std::vector<Job> jobs;   // in the order in which they run when several are due
    TimeSpan plannedOffset;  // the time zone that they were planned by
};

}  // namespace Game
