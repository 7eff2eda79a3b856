#pragma once

#include <optional>
#include <vector>

#include "game/data/ProfileFiles.h"

namespace Game {

// A fault that the profile itself causes returns with every load. Then the error dialog offers another profile: first
// the backup, then a new game. When the fault is back with that one, too, the player's save wasn't its cause, and he
// gets it back.
class WayOut {
public:
    void OnLoad();                 // the game begins to load
    void OnProfile(bool isFresh);  // it goes on with the player's profile, or with one that holds nothing of his yet
    void OnFault();                // the error dialog opens

    enum class Kind { None, Backup, NewGame };
    Kind Offered() const;  // none as long as it may have been a slip
    void Take();           // for the next load

private:
    static constexpr double Soon = 20;  // real seconds: time enough to open what failed before
    bool IsSoon() const;
    std::optional<double> start;  // real time since when this load has a profile; none before, and after a fault
    bool isFresh = false;
    int faults = 0;  // in a row, each soon after a load
    Kind taken = Kind::None;
    std::vector<ProfileFiles::Moved> files;  // that were left behind for what was taken
};

}  // namespace Game
