#pragma once

#include <functional>
#include <string>
#include <vector>

// What a line of source may not do where it stands: the boundaries between the rooms.
namespace Tools {

struct Breach {
    int line;
    std::string reason;
};
std::vector<Breach> CheckLaws(const std::string& path,
                              const std::string& source);  // of a path such as game/car/Car.cpp

// Dialogs are opened by name, which no compiler knows.
std::vector<Breach> CheckDialogs(const std::string& source, const std::function<bool(const std::string&)>& exists);

}  // namespace Tools
