#pragma once

#include <exception>

namespace Engine {

// Every call from the engine into the game goes through here: a fault ends that call only, is told once to the
// log as an exception with its text and stack trace, and the loop goes on.
void ReportFault(std::exception_ptr fault);

template <class F>
bool Guard(F&& call) {
    try {
        call();
        return true;
    } catch (...) {
        ReportFault(std::current_exception());
        return false;
    }
}

}  // namespace Engine
