#include "engine/core/Ahead.h"

#include <algorithm>
#include <thread>

#include "engine/core/ThreadPool.h"

namespace Engine {

void AheadJob::Send(const std::shared_ptr<AheadJob>& job) {
    // One processor is left to the thread that asks.
    static ThreadPool threads(std::clamp(std::thread::hardware_concurrency(), 2u, 9u) - 1);
    threads.Send([asked = std::weak_ptr(job)] {
        if (auto job = asked.lock()) job->DoUnlessBegun();  // else nobody wants it any more
    });
}

}  // namespace Engine
