#include "engine/scene/Context.h"

#include <algorithm>

namespace Engine {

FIELDS(Context)
FIELDS(ContextHolder)

namespace {
int nextWatcher = 1;

// Over a snapshot: watchers come and go while they are told.
template <class Watchers, class Call>
void TellAll(Watchers& watchers, Call&& call) {
    std::erase_if(watchers, [](auto& watcher) { return !watcher->owner; });
    auto snapshot = watchers;
    for (auto& watcher : snapshot)
        if (watcher->owner && watcher->number) call(*watcher);
}

template <class Watchers>
void Drop(Watchers& watchers, int number) {
    std::erase_if(watchers, [number](auto& watcher) {
        if (watcher->number != number) return false;
        watcher->number = 0;  // also for a round that is under way
        return true;
    });
}
}  // namespace

int Observable::Watch(Ref<Component> owner, std::function<void()> told) {
    watchers.push_back(std::make_shared<Watcher>(Watcher{std::move(owner), std::move(told), nextWatcher}));
    return nextWatcher++;
}
void Observable::Unwatch(int number) { Drop(watchers, number); }
void Observable::Tell() {
    TellAll(watchers, [](Watcher& watcher) { watcher.told(); });
}

int CollectionBase::Watch(Ref<Component> owner, Told told) {
    watchers.push_back(std::make_shared<Watcher>(Watcher{std::move(owner), std::move(told), nextWatcher}));
    return nextWatcher++;
}
void CollectionBase::Unwatch(int number) { Drop(watchers, number); }
void CollectionBase::Tell(Change change, int index, int to) {
    TellAll(watchers, [&](Watcher& watcher) { watcher.told(change, index, to); });
}

void ContextHolder::Set(Ptr<Context> to) {
    if (context == to) return;
    context = std::move(to);
    Tell();
}

}  // namespace Engine
