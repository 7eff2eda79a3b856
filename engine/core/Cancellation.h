#pragma once

#include <atomic>
#include <chrono>
#include <memory>

#include "engine/core/Errors.h"

namespace Engine {

// Tells work on another thread that nobody waits for it any more: on demand, or once its time is up. Copies are the
// same one. Safe from every thread.
class Cancellation {
public:
    Cancellation() : Cancellation(Clock::time_point::max(), nullptr) {}
    void Cancel() const { state->cancelled = true; }
    bool IsCancelled() const {
        for (const State* one = state.get(); one; one = one->outer.get())
            if (one->cancelled || Clock::now() >= one->end) return true;
        return false;
    }
    // A new one that ends with this one, and after so many seconds at the latest.
    Cancellation Within(double seconds) const {
        auto length = std::chrono::duration_cast<Clock::duration>(std::chrono::duration<double>(seconds));
        return {Clock::now() + length, state};
    }

private:
    using Clock = std::chrono::steady_clock;
    struct State {
        std::atomic<bool> cancelled = false;
        Clock::time_point end;
        std::shared_ptr<const State> outer;
    };
    Cancellation(Clock::time_point end, std::shared_ptr<const State> outer) : state(std::make_shared<State>()) {
        state->end = end;
        state->outer = std::move(outer);
    }
    std::shared_ptr<State> state;
};

class CancelledError : public Error {
    using Error::Error;
};

}  // namespace Engine
