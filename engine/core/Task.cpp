#include "engine/core/Task.h"

#include <mutex>

#include "engine/core/Guard.h"
#include "engine/core/ThreadPool.h"
#include "engine/core/Time.h"
#include "engine/core/Workers.h"

namespace Engine {

namespace Tasks {
namespace {

struct Waiter {
    std::shared_ptr<Run> run;
    std::function<bool()> condition;
    int64_t since;  // the frame in which the wait began
};
std::vector<Waiter> waiters[3];
std::shared_ptr<Run> inHand;  // the run that Pass wakes: it goes back into a list without counting

}  // namespace

Run::~Run() = default;

bool Run::BodiesAlive() const {
    for (Frame* frame = innermost; frame; frame = frame->caller)
        if (frame->body && !frame->body.IsAlive()) return false;
    return true;
}

void Run::Step() {  // the caller holds this run
    running = true;
    while (innermost && !waiting) innermost->handle.resume();
    running = false;
    if (!innermost && !stopped) {
        End();
    } else if (stopped) {
        // A fault counts also when its own step stopped the task: opening a screen switches the one before off.
        std::exception_ptr fault = innermost ? nullptr : OutermostFault();
        Free();
        closure = nullptr;
        if (fault) ReportFault(fault);
    }
}

void Run::Wake() {
    waiting = false;
    if (Over()) return;
    if (!BodiesAlive()) return Stop();
    Step();
}

void Run::Stop() {
    if (Over()) return;
    auto keep = shared_from_this();
    stopped = true;
    auto dropped = std::move(waiters);
    waiters.clear();
    if (!running) {
        Free();
        closure = nullptr;
    }
    for (auto& waiter : dropped)
        if (auto run = waiter.lock()) run->Stop();
}

void Run::WaitUntil(Point point, std::function<bool()> condition) {
    if (immediate) return;
    waiting = true;
    auto index = static_cast<size_t>(point);
    auto self = inHand.get() == this ? std::move(inHand) : shared_from_this();
    Tasks::waiters[index].push_back({std::move(self), std::move(condition), Time::FrameCount()});
}

void Run::WaitFor(Run& other) {
    if (immediate) return;
    waiting = true;
    if (other.stopped) return Stop();
    other.waiters.push_back(weak_from_this());
}

void Pass(Point point) {
    auto index = static_cast<size_t>(point);
    auto& list = waiters[index];
    static std::vector<Waiter> spareDue, spareStay;  // their room is kept from frame to frame
    std::vector<Waiter> due = std::move(spareDue), stay = std::move(spareStay);
    due.swap(list);
    for (Waiter& waiter : due) {
        Run& run = *waiter.run;
        if (run.Over()) continue;
        // Who began to wait for the next frame in this one isn't due yet; a step or an end of the same frame will do.
        bool ready = point != Point::Frame || waiter.since < Time::FrameCount();
        if (ready && waiter.condition) {
            run.running = true;  // a condition may stop its own task
            ready = false;
            bool asked = Guard([&] { ready = waiter.condition(); });
            run.running = false;
            if (!asked || run.stopped) {
                run.stopped = false;  // else Stop() would take it for done
                run.Stop();
                continue;
            }
        }
        if (ready) {
            inHand = std::move(waiter.run);
            run.Wake();
            inHand = nullptr;
        } else
            stay.push_back(std::move(waiter));
    }
    // Those who began to wait meanwhile come after those who still wait.
    if (stay.empty())
        stay.swap(list);
    else
        stay.insert(stay.end(), std::make_move_iterator(list.begin()), std::make_move_iterator(list.end()));
    list.swap(stay);
    due.clear(), stay.clear();
    spareDue = std::move(due), spareStay = std::move(stay);
}

void StopWaiting() {
    for (auto& list : waiters)
        while (!list.empty())  // what ends may begin something
            for (Waiter& waiter : std::exchange(list, {})) waiter.run->Stop();
}

void StopAllRuns(std::vector<std::shared_ptr<Run>>& runs) {
    auto taken = std::move(runs);  // stopping runs destructors, which may start or stop tasks
    runs.clear();
    for (auto& run : taken) run->Stop();
}

std::function<bool()> SecondsWait::Elapsed() const {
    if (real) return [end = Time::Real() + seconds] { return Time::Real() >= end; };
    return [end = Time::Game() + seconds] { return Time::Game() >= end; };
}

// ------------------------------------------------------------------------------------------------ other threads

namespace {

struct HandedOver {
    std::mutex mutex;
    std::vector<std::function<void()>> calls;
};
HandedOver& Mailbox() {
    static HandedOver box;
    return box;
}
ThreadPool& Pool() {
    Mailbox();  // outlives the threads
    static ThreadPool threads(16);
    return threads;
}

}  // namespace

void Send(std::shared_ptr<Job> job) {
    Pool().Send([job = std::move(job)]() mutable {
        try {
            job->Work();
        } catch (...) {
            job->fault = std::current_exception();
        }
        CallOnMainThread([job = std::move(job)] {
            job->returned = true;
            if (auto run = job->waiter.lock()) run->Wake();
        });
    });
}
bool AreThreadsAtWork() { return Pool().IsAtWork(); }
void FinishThreads() { Pool().Finish(); }

void RunHandedOver() {
    std::vector<std::function<void()>> calls;
    {
        std::lock_guard lock(Mailbox().mutex);
        calls.swap(Mailbox().calls);
    }
    for (auto& call : calls) Guard(call);
}

}  // namespace Tasks

void CallOnMainThread(std::function<void()> call) {
    std::lock_guard lock(Tasks::Mailbox().mutex);
    Tasks::Mailbox().calls.push_back(std::move(call));
}

void Tasks::Run::End() {
    // The outermost frame is finished: its fault is told once, its value stays for those who wait.
    std::exception_ptr fault = OutermostFault();
    (fault ? stopped : done) = true;
    if (!fault) Finish();
    Free();
    closure = nullptr;
    if (fault) ReportFault(fault);
    auto list = std::move(waiters);
    waiters.clear();
    for (auto& waiter : list) {
        auto run = waiter.lock();
        if (!run) continue;
        if (fault)
            run->Stop();
        else
            run->Wake();
    }
}

void RunImmediately(Task<> task) {
    auto run = std::make_shared<Tasks::RunOfTask<void>>(std::move(task));
    run->immediate = true;
    run->Step();
}

}  // namespace Engine
