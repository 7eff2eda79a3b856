#include "engine/scene/Context.h"

namespace Engine {

FIELDS(Context)
FIELDS(ContextHolder)

template <class... News>
int Watched<News...>::Watch(Ref<Component> owner, Told told) {
    static int lastNumber = 0;
    watchers.push_back(std::make_shared<Watcher>(Watcher{std::move(owner), std::move(told), ++lastNumber}));
    return lastNumber;
}

template <class... News>
void Watched<News...>::Unwatch(int number) {
    std::erase_if(watchers, [number](auto& watcher) {
        if (watcher->number != number) return false;
        watcher->number = 0;  // also for a round that is under way
        return true;
    });
}

// Over a snapshot: watchers come and go while they are told.
template <class... News>
void Watched<News...>::Tell(News... news) {
    std::erase_if(watchers, [](auto& watcher) { return !watcher->owner; });
    auto snapshot = watchers;
    for (auto& watcher : snapshot)
        if (watcher->owner && watcher->number) watcher->told(news...);
}

template class Watched<>;
template class Watched<CollectionChange>;

void ContextHolder::Set(Ptr<Context> to) {
    if (context == to) return;
    context = std::move(to);
    Tell();
}

}  // namespace Engine
