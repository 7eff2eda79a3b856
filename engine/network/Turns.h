#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string>

namespace Engine {

// Whose work is done next: one piece of each in turn, so that nobody waits for all that another one has brought.
class Turns {
public:
    void Add(const std::string& who, std::function<void()> work) { waiting[who].push_back(std::move(work)); }
    bool IsEmpty() const { return waiting.empty(); }
    void DoNext() {
        auto next = waiting.upper_bound(last);
        if (next == waiting.end()) next = waiting.begin();
        last = next->first;
        std::function<void()> work = std::move(next->second.front());
        next->second.pop_front();
        if (next->second.empty()) waiting.erase(next);
        work();
    }

private:
    std::map<std::string, std::deque<std::function<void()>>> waiting;  // none of them empty
    std::string last;
};

}  // namespace Engine
