#include "engine/core/ThreadPool.h"

#include <pthread.h>
#include <unistd.h>

#include <string>
#include <system_error>

namespace Engine {

void ThreadPool::Send(std::function<void()> work) {
    std::unique_lock lock(mutex);
    if (idle <= sent.size() && threads.size() < most) {
        try {
            threads.emplace_back([this] { Work(); });
        } catch (const std::system_error&) {
            // The machine gives no more: those that are there do it, too.
        }
    }
    if (threads.empty()) {
        lock.unlock();
        return work();
    }
    sent.push_back(std::move(work));
    wake.notify_one();
}

bool ThreadPool::IsAtWork() {
    std::lock_guard lock(mutex);
    return !sent.empty() || idle < threads.size();
}

void ThreadPool::Finish() {
    {
        std::lock_guard lock(mutex);
        ending = true;
    }
    wake.notify_all();
    for (auto& thread : threads) thread.join();
    threads.clear();
    ending = false;
}

void ThreadPool::Work() {
    pthread_setname_np(pthread_self(), ("bgThread" + std::to_string(gettid())).c_str());  // for debuggers
    std::unique_lock lock(mutex);
    for (;;) {
        ++idle;
        wake.wait(lock, [this] { return ending || !sent.empty(); });
        --idle;
        if (sent.empty()) return;
        auto work = std::move(sent.front());
        sent.pop_front();
        lock.unlock();
        work();
        work = nullptr;  // what it holds may take a while to go
        lock.lock();
    }
}

}  // namespace Engine
