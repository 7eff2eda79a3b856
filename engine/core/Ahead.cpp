#include "engine/core/Ahead.h"

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>
#include <vector>

namespace Engine {

namespace {

class Helpers {
public:
    ~Helpers() {
        {
            std::lock_guard lock(mutex);
            ending = true;
        }
        wake.notify_all();
        for (auto& thread : threads) thread.join();
    }
    void Send(std::shared_ptr<AheadJob> job) {
        std::lock_guard lock(mutex);
        jobs.push_back(std::move(job));
        // One processor is left to the thread that asks.
        static const size_t most = std::clamp(std::thread::hardware_concurrency(), 2u, 9u) - 1;
        if (idle < jobs.size() && threads.size() < most) threads.emplace_back([this] { Work(); });
        wake.notify_one();
    }

private:
    void Work() {
        std::unique_lock lock(mutex);
        for (;;) {
            ++idle;
            wake.wait(lock, [this] { return ending || !jobs.empty(); });
            --idle;
            if (ending) return;
            auto job = std::move(jobs.front());
            jobs.pop_front();
            lock.unlock();
            job->DoUnlessBegun();
            job = nullptr;
            lock.lock();
        }
    }
    std::mutex mutex;
    std::condition_variable wake;
    std::deque<std::shared_ptr<AheadJob>> jobs;
    std::vector<std::thread> threads;
    size_t idle = 0;
    bool ending = false;
};

}  // namespace

void AheadJob::Send(std::shared_ptr<AheadJob> job) {
    static Helpers helpers;
    helpers.Send(std::move(job));
}

}  // namespace Engine
