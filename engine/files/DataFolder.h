#pragma once

#include <string>

namespace Engine {

// Where the game keeps what must survive its end. FOUR_LANES_WEST_DATA names it; otherwise it is four-lanes-west in
// the place that the desktop keeps for such data.
class DataFolder {
public:
    static const std::string& Path();          // a full path without a slash at its end; made when it is missing
    static void Set(const std::string& path);  // for tests and the demonstration; empty: as the device says
    // Keeps other games out until this process ends or takes another folder. False when another one is there already:
    // both would save over each other's progress.
    static bool Claim();
};

}  // namespace Engine
