#pragma once

#include <concepts>
#include <coroutine>
#include <exception>
#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/core/Pointers.h"

// Frame tasks: functions that return Task<> and wait with co_await.
//   1. Parameters by value; components as T& or Ref<T>, records as Ptr<T>.
//   2. StartTask gets the lambda, not its call: what it captures would be gone after the first wait.
//   3. No wait inside catch. Inside throw, or braces of several values, a task that is dropped there leaks.
//   4. After a wait anything may be gone: fetch the value first, then use the Ref, also in ref->Set(co_await Load()).
namespace Engine {

template <class T = void>
class Task;
class Component;

namespace Tasks {

enum class Point : uint8_t { FixedStep, Frame, EndOfFrame };

// One started task with all the functions that it awaits.
class Run : public std::enable_shared_from_this<Run> {
public:
    virtual ~Run();
    void Stop();
    bool Over() const { return done || stopped; }

    struct Frame {  // what every coroutine frame knows; part of its promise
        std::coroutine_handle<> handle;
        Frame* caller = nullptr;
        Run* run = nullptr;
        std::exception_ptr fault;
        Hold<Living> body;  // the object whose member function this is: its memory stays while the frame does
    };

    Frame* innermost = nullptr;
    bool running = false, waiting = false;
    bool stopped = false, done = false;  // a fault stops it, too: there is no value to go on with
    bool immediate = false;              // nothing is waited for
    std::vector<std::weak_ptr<Run>> waiters;
    std::shared_ptr<void> closure;  // the lambda that the task was started with

    void Step();                                                   // resumes until the next wait or the end
    void Wake();                                                   // the wait is over
    void WaitUntil(Point point, std::function<bool()> condition);  // none: once the point is passed
    void WaitFor(Run& other);

protected:
    virtual void Free() = 0;    // destroys the frames
    virtual void Finish() = 0;  // keeps the result
    virtual std::exception_ptr OutermostFault() const = 0;

private:
    void End();
    bool BodiesAlive() const;
};

template <class T>
struct Result {
    std::optional<T> value;
    template <class U>
    void return_value(U&& given) {
        value.emplace(std::forward<U>(given));
    }
    T Take() { return std::move(*value); }
};
template <>
struct Result<void> {
    void return_void() {}
    void Take() {}
};

// A lambda's type is not complete yet while its own body is compiled.
template <class T>
concept Complete = requires { sizeof(T); };
template <class T>
concept IsLiving = Complete<T> && std::is_base_of_v<Living, T>;

template <class T>
struct Promise : Run::Frame, Result<T> {
    Promise() = default;
    // A member function's frame holds its object's memory, so that clean-up code can still read it.
    template <class S, class... Arguments>
    explicit Promise(S& self, Arguments&...) {
        if constexpr (IsLiving<std::remove_cvref_t<S>>) body = Hold<Living>(const_cast<std::remove_cvref_t<S>*>(&self));
    }
    Task<T> get_return_object();
    std::suspend_always initial_suspend() noexcept { return {}; }
    struct Final {
        bool await_ready() noexcept { return false; }
        void await_suspend(std::coroutine_handle<Promise> handle) noexcept {
            auto& frame = handle.promise();
            frame.run->innermost = frame.caller;
        }
        void await_resume() noexcept {}
    };
    Final final_suspend() noexcept { return {}; }
    void unhandled_exception() { fault = std::current_exception(); }
};

template <class T>
concept ValueLike = Complete<T> && std::is_copy_assignable_v<T> && !std::is_empty_v<T>;
template <class P>
constexpr bool TakesNoTemporary =
    !std::is_same_v<std::remove_cvref_t<P>, std::string_view> && !std::is_rvalue_reference_v<P> &&
    !(std::is_lvalue_reference_v<P> && std::is_const_v<std::remove_reference_t<P>>);
// The first may be the object of a member function or a lambda: those can't be copied over.
template <class P>
constexpr bool FirstTakesNoTemporary = TakesNoTemporary<P> || !ValueLike<std::remove_cvref_t<P>>;

template <class... P>
constexpr bool TakesNoTemporaries = true;
template <class First, class... P>
constexpr bool TakesNoTemporaries<First, P...> = FirstTakesNoTemporary<First> && (TakesNoTemporary<P> && ...);

template <class Promise>
Run& RunOf(std::coroutine_handle<Promise> handle) {
    return *handle.promise().run;
}

}  // namespace Tasks

// What a task function returns. Nothing runs until it is awaited or started. It owns its frame.
template <class T>
class [[nodiscard]] Task {
public:
    using promise_type = Tasks::Promise<T>;
    using Value = T;
    Task() = default;
    explicit Task(std::coroutine_handle<promise_type> handle) : handle(handle) {}
    Task(Task&& other) noexcept : handle(std::exchange(other.handle, nullptr)) {}
    Task& operator=(Task&& other) noexcept {
        std::swap(handle, other.handle);
        return *this;
    }
    ~Task() {
        if (handle) handle.destroy();
    }
    promise_type& Frame() const { return handle.promise(); }
    explicit operator bool() const { return static_cast<bool>(handle); }

    struct Awaiter {
        std::coroutine_handle<promise_type> child;
        bool skipped = false;
        bool await_ready() const { return !child; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> parent) {
            Tasks::Run& run = Tasks::RunOf(parent);
            if ((skipped = run.immediate)) return;
            child.promise().caller = &parent.promise();
            child.promise().run = &run;
            run.innermost = &child.promise();
        }
        T await_resume() {
            if (!child || skipped) {
                if constexpr (!std::is_void_v<T>)
                    return T{};
                else
                    return;
            }
            if (child.promise().fault) std::rethrow_exception(child.promise().fault);
            return child.promise().Take();
        }
    };
    Awaiter operator co_await() const& { return {handle}; }
    Awaiter operator co_await() const&& { return {handle}; }

private:
    std::coroutine_handle<promise_type> handle;
};

template <class T>
Task<T> Tasks::Promise<T>::get_return_object() {
    auto own = std::coroutine_handle<Promise>::from_promise(*this);
    handle = own;
    return Task<T>(own);
}

namespace Tasks {
template <class T>
class RunOfTask final : public Run {
public:
    explicit RunOfTask(Task<T> task) : task(std::move(task)) {
        innermost = &this->task.Frame();
        innermost->run = this;
    }
    using Stored = std::conditional_t<std::is_void_v<T>, char, T>;
    std::optional<Stored> value;

private:
    void Free() override { Task<T> frames = std::move(task); }
    std::exception_ptr OutermostFault() const override { return task.Frame().fault; }
    void Finish() override {
        if constexpr (!std::is_void_v<T>) value.emplace(task.Frame().Take());
    }
    Task<T> task;
};
}  // namespace Tasks

// Handle of a started task. Awaiting it gives the value; who waits for one that is stopped or fails is dropped with it.
// A task that was never begun (its object was inactive) counts as over, with a default value.
template <class T = void>
class Started {
public:
    Started() = default;
    explicit Started(std::shared_ptr<Tasks::RunOfTask<T>> run) : run(std::move(run)) {}
    bool Done() const { return !run || run->Over(); }
    void Stop() const {
        if (run) run->Stop();
    }
    explicit operator bool() const { return run != nullptr; }

    struct Awaiter {
        std::shared_ptr<Tasks::RunOfTask<T>> run;
        bool await_ready() const { return !run || run->done; }
        template <class P>
        void await_suspend(std::coroutine_handle<P> parent) {
            Tasks::RunOf(parent).WaitFor(*run);
        }
        T await_resume() const {
            if constexpr (!std::is_void_v<T>) {
                if (!run || !run->value) return T{};
                if constexpr (std::is_copy_constructible_v<T>)
                    return *run->value;
                else
                    return std::move(*run->value);
            }
        }
    };
    Awaiter operator co_await() const { return {run}; }

private:
    std::shared_ptr<Tasks::RunOfTask<T>> run;
};

namespace Tasks {
struct PointWait {
    Point point;
    bool await_ready() const { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> parent) {
        RunOf(parent).WaitUntil(point, nullptr);
    }
    void await_resume() const {}
};
struct SecondsWait {  // game or real seconds from now; 0 game seconds is a following frame
    float seconds;
    bool real;
    bool await_ready() const { return real && seconds <= 0; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> parent) {
        RunOf(parent).WaitUntil(Point::Frame, Elapsed());
    }
    void await_resume() const {}
    std::function<bool()> Elapsed() const;
};
template <class F>
struct ConditionWait {
    F condition;
    bool await_ready() const { return false; }
    template <class P>
    bool await_suspend(std::coroutine_handle<P> parent) {
        if (condition()) return false;
        RunOf(parent).WaitUntil(Point::Frame, [this] { return static_cast<bool>(condition()); });
        return true;
    }
    void await_resume() const {}
};

// A piece of work on its way to a worker and back. It is destroyed on the main thread.
class Job : public std::enable_shared_from_this<Job> {
public:
    virtual ~Job() = default;
    virtual void Work() = 0;
    std::exception_ptr fault;
    std::weak_ptr<Run> waiter;
    bool returned = false;
};
void Send(std::shared_ptr<Job> job);

template <class F, class T>
class JobOf final : public Job {
public:
    explicit JobOf(F work) : work(std::move(work)) {}
    void Work() override {
        if constexpr (std::is_void_v<T>)
            work();
        else
            value.emplace(work());
    }
    F work;
    std::optional<std::conditional_t<std::is_void_v<T>, char, T>> value;
};
template <class F>
struct ThreadWait {
    using T = std::invoke_result_t<F&>;
    std::shared_ptr<JobOf<F, T>> job;
    bool await_ready() const { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> parent) {
        Run& run = RunOf(parent);
        if (run.immediate) {
            job->Work();
            return;
        }
        job->waiter = run.weak_from_this();
        run.waiting = true;
        Send(job);
    }
    T await_resume() {
        if (job->fault) std::rethrow_exception(job->fault);
        if constexpr (!std::is_void_v<T>) return std::move(*job->value);
    }
};
}  // namespace Tasks

inline Tasks::PointWait NextFrame() { return {Tasks::Point::Frame}; }
inline Tasks::PointWait NextFixedStep() { return {Tasks::Point::FixedStep}; }
inline Tasks::PointWait EndOfFrame() { return {Tasks::Point::EndOfFrame}; }  // after UI layout and drawing
inline Tasks::SecondsWait Seconds(float game) { return {game, false}; }
inline Tasks::SecondsWait RealSeconds(float real) { return {real, true}; }

// Goes on at once when the condition holds already, else asks once a frame.
template <class F>
Tasks::ConditionWait<F> Until(F&& condition) {
    return {std::forward<F>(condition)};
}

// Runs the work on another thread. It must own what it reads: never [&] or [this].
template <class F>
auto OnThread(F work) {
    using Job = Tasks::JobOf<F, std::invoke_result_t<F&>>;
    return Tasks::ThreadWait<F>{std::make_shared<Job>(std::move(work))};
}

// Called on the main thread at the end of the current frame. Safe from every thread.
void CallOnMainThread(std::function<void()> call);

namespace Tasks {
bool Admit(const std::shared_ptr<Run>& run, Component* owner);  // false: the owner's object is inactive
// The component that tasks without an owner belong to. The game gives its UI root.
void SetDefaultOwner(Ref<Component> owner);

template <class T>
Started<T> Start(Task<T> task, Component* owner, std::shared_ptr<void> closure = nullptr) {
    if (!task) return {};
    auto run = std::make_shared<RunOfTask<T>>(std::move(task));
    run->closure = std::move(closure);
    if (!Admit(run, owner)) return {};
    run->Step();
    return Started<T>(run);
}
// For the engine's own work, which nobody's deactivation may stop.
template <class T>
Started<T> StartFree(Task<T> task) {
    auto run = std::make_shared<RunOfTask<T>>(std::move(task));
    run->Step();
    return Started<T>(run);
}
template <class F>
auto StartLambda(F lambda, Component* owner) {
    auto closure = std::make_shared<F>(std::move(lambda));
    return Start((*closure)(), owner, closure);
}

// For the loop: lets everything go on that waits for this point.
void Pass(Point point);
void RunHandedOver();  // calls from other threads
void StopAllRuns(std::vector<std::shared_ptr<Run>>& runs);
void FinishThreads();  // at the end of the process
}  // namespace Tasks

// Runs a task to its end inside the call, without waiting for anything that it waits for; awaited functions are
// passed over.
void RunImmediately(Task<> task);

}  // namespace Engine

template <class T, class... Parameters>
struct std::coroutine_traits<Engine::Task<T>, Parameters...> {
    static_assert(Engine::Tasks::TakesNoTemporaries<Parameters...>, "a task takes its parameters by value");
    using promise_type = typename Engine::Task<T>::promise_type;
};
