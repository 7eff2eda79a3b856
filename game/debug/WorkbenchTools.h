#pragma once

#include <span>

namespace Game {

// A row of the Workbench. A new tool is a new row in WorkbenchTools.cpp.
struct WorkbenchTool {
    const char* text;  // key of its name
    void (*run)();
    bool (*works)() = nullptr;  // whether it can work now; none: always
    bool (*isOn)() = nullptr;   // for what is switched on and off
};

std::span<const WorkbenchTool> WorkbenchTools();  // in the order of the list

}  // namespace Game
