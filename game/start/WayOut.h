#pragma once

#include <string>

namespace Game {

// A fault that the profile itself causes returns with every load. Then the error dialog offers another profile: first
// the backup, then a new game. The files that are left behind stay in the data folder under other names.
class WayOut {
public:
    void OnLoad();   // the game begins to load
    void OnFault();  // the error dialog opens

    enum class Kind { None, Backup, NewGame };
    Kind Offered() const;  // none as long as it may have been a slip
    void Take();           // for the next load

private:
    static constexpr double Soon = 20;  // real seconds: time enough to open what failed before
    double loaded = -Soon;
    int faults = 0;  // in a row, each soon after a load
    Kind taken = Kind::None;
};

}  // namespace Game
