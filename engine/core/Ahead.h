#pragma once

#include <atomic>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <type_traits>
#include <utility>

namespace Engine {

class AheadJob {
public:
    explicit AheadJob(std::function<void()> work) : work(std::move(work)) {}
    static void Send(const std::shared_ptr<AheadJob>& job);
    static void FinishAll();  // waits for all that was sent
    void DoUnlessBegun();
    bool IsDone() const { return stage == Stage::Done; }
    void Finish();  // here, or waits for the thread that began it. Throws what the work threw

private:
    enum class Stage : int { Waiting, Begun, Done };
    std::atomic<Stage> stage = Stage::Waiting;
    std::function<void()> work;
    std::exception_ptr fault;
};

// Work that another thread begins as soon as one is free, so that its result is there when it is asked for. Whoever
// asks before that does it himself: a busy machine loses nothing. The work must own what it reads.
template <class T>
class Ahead {
public:
    Ahead() = default;
    template <class F>
        requires std::is_invocable_r_v<T, F>
    explicit Ahead(F work) : result(std::make_shared<std::optional<T>>()) {
        job = std::make_shared<AheadJob>([result = result, work = std::move(work)]() mutable { *result = work(); });
        AheadJob::Send(job);
    }
    bool IsAsked() const { return job != nullptr; }  // until its result is taken
    bool IsDone() const { return job->IsDone(); }
    // Once. Throws what the work threw.
    T Take() {
        std::exchange(job, nullptr)->Finish();
        return std::move(**std::exchange(result, nullptr));
    }

private:
    std::shared_ptr<AheadJob> job;
    std::shared_ptr<std::optional<T>> result;
};

}  // namespace Engine
