#pragma once

#include <atomic>
#include <chrono>
#include <functional>
#include <future>
#include <memory>
#include <type_traits>
#include <utility>

namespace Engine {

class AheadJob {
public:
    explicit AheadJob(std::function<void()> work) : work(std::move(work)) {}
    void DoUnlessBegun() {
        if (begun.test_and_set()) return;
        work();
        work = nullptr;
    }
    static void Send(const std::shared_ptr<AheadJob>& job);

private:
    std::atomic_flag begun;
    std::function<void()> work;
};

// Work that another thread begins as soon as one is free, so that its result is there when it is asked for. Whoever
// asks before that does it himself: a busy machine loses nothing. The work must own what it reads.
template <class T>
class Ahead {
public:
    Ahead() = default;
    template <class F>
    requires std::is_invocable_r_v<T, F>
    explicit Ahead(F work) {
        auto task = std::make_shared<std::packaged_task<T()>>(std::move(work));
        result = task->get_future();
        job = std::make_shared<AheadJob>([task] { (*task)(); });
        AheadJob::Send(job);
    }
    bool IsAsked() const { return result.valid(); }  // until its result is taken
    bool IsDone() const { return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready; }
    // Once. Throws what the work threw.
    T Take() {
        std::exchange(job, nullptr)->DoUnlessBegun();
        return result.get();
    }

private:
    std::shared_ptr<AheadJob> job;
    std::future<T> result;
};

}  // namespace Engine
