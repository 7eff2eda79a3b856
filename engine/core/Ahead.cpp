#include "engine/core/Ahead.h"

#include <algorithm>
#include <thread>

#include "engine/core/ThreadPool.h"

namespace Engine {

static ThreadPool& AheadThreads() {
    // One processor is left to the thread that asks.
    static ThreadPool threads(std::clamp(std::thread::hardware_concurrency(), 2u, 9u) - 1);
    return threads;
}

void AheadJob::Send(const std::shared_ptr<AheadJob>& job) {
    AheadThreads().Send([asked = std::weak_ptr(job)] {
        if (auto job = asked.lock()) job->DoUnlessBegun();  // else nobody wants it any more
    });
}

void AheadJob::FinishAll() { AheadThreads().Finish(); }

void AheadJob::DoUnlessBegun() {
    auto waiting = Stage::Waiting;
    if (!stage.compare_exchange_strong(waiting, Stage::Begun)) return;
    try {
        work();
    } catch (...) {
        fault = std::current_exception();
    }
    work = nullptr;
    stage = Stage::Done;
    stage.notify_all();
}

void AheadJob::Finish() {
    DoUnlessBegun();
    stage.wait(Stage::Begun);
    if (fault) std::rethrow_exception(fault);
}

}  // namespace Engine
