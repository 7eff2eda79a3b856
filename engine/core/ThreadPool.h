#pragma once

#include <condition_variable>
#include <deque>
#include <functional>
#include <mutex>
#include <thread>
#include <vector>

namespace Engine {

// Threads that are begun when work comes in and none of them is free. Where the machine gives not even one, whoever
// sends the work does it.
class ThreadPool {
public:
    explicit ThreadPool(size_t most) : most(most) {}
    ~ThreadPool() { Finish(); }
    void Send(std::function<void()> work);  // it throws nothing
    bool IsAtWork();
    void Finish();  // waits for all that was sent

private:
    void Work();

    const size_t most;
    std::mutex mutex;
    std::condition_variable wake;
    std::deque<std::function<void()>> sent;
    std::vector<std::thread> threads;
    size_t idle = 0;
    bool ending = false;
};

}  // namespace Engine
