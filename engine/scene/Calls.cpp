/*
 * Keeps a list of calls with the game time at which they are due, and Run makes those whose time
 * has come. Entries are matched by owner and key, and the same pair may be listed more than once.
 * Cancel and Run share the cancelled flag, so a call can still be dropped while a round is under
 * way.
 */
#include "engine/scene/Calls.h"

#include <algorithm>
#include <memory>
#include <vector>

#include "engine/core/Guard.h"
#include "engine/core/Time.h"
#include "engine/scene/Component.h"

namespace Engine {

namespace {
struct Call {
    Ref<Component> owner;
    std::string key;
    std::function<void()> call;
    double due;
    float interval;  // below 0: once
    bool cancelled = false;
};
std::vector<std::shared_ptr<Call>> calls;
}  // namespace

void TimedCalls::Add(Component& owner, std::string key, std::function<void()> call, float delay, float interval) {
    double due = Time::Game() + std::max(delay, 0.f);
    calls.push_back(std::make_shared<Call>(Call{&owner, std::move(key), std::move(call), due, interval}));
}

void TimedCalls::Cancel(Component& owner, const std::string* key) {
    std::erase_if(calls, [&](auto& call) {
        bool match = call->owner.Get() == &owner && (!key || call->key == *key);
        if (match) call->cancelled = true;
        return match;
    });
}

bool TimedCalls::Has(const Component& owner, const std::string& key) {
    return std::any_of(calls.begin(), calls.end(),
                       [&](auto& call) { return call->owner.Get() == &owner && call->key == key; });
}

void TimedCalls::Run() {
    std::vector<std::shared_ptr<Call>> due;  // calls made meanwhile wait for the next round
    std::ranges::copy_if(calls, std::back_inserter(due), [](auto& call) { return call->due <= Time::Game(); });
    for (auto& call : due) {
        if (call->cancelled || !call->owner) continue;
        // The next time counts from the last due time, not from now: due at 10 with interval 2 and
        // run at 10.5 gives 12. A call that lags behind is made once a round until it has caught
        // up.
        if (call->interval < 0)
            call->cancelled = true;
        else
            call->due += call->interval;
        // Keeps the component's memory while the call may destroy it.
        Hold<Component> keep = call->owner.Get();
        Guard(call->call);
    }
    std::erase_if(calls, [](auto& call) { return call->cancelled || !call->owner; });
}

void TimedCalls::Clear() { calls.clear(); }

}  // namespace Engine
