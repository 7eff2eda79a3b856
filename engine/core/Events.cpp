#include "engine/core/Events.h"

#include "engine/core/Errors.h"

namespace Engine {

EventHandler::EventHandler(const EventHandler& other)
    : owner(other.owner),
      line(other.line),
      shared(other.shared),
      isShared(other.isShared),
      function(other.function),
      call(other.call),
      kind(other.kind) {
    if (line) ++line->refs;
}

EventHandler::~EventHandler() {
    if (line) line->Forget();
}

void EventHandler::operator()(const Event& event) const {
    if (line && !line->alive) return;
    std::shared_ptr<void> keep = shared.lock();
    if (isShared && !keep) return;
    call(owner, function, event);
}

bool EventHandler::operator==(const EventHandler& other) const {
    return owner == other.owner && kind == other.kind && function == other.function;
}

void EventDispatcher::AddListener(const std::string& name, const EventHandler& listener) {
    if (name.empty()) throw RangeError("a listener needs the name of an event");
    auto& wrapper = wrappers[name];
    auto list = wrapper ? std::make_shared<Listeners>(*wrapper) : std::make_shared<Listeners>();
    list->push_back(listener);
    wrapper = list;
}

void EventDispatcher::RemoveListener(const std::string& name, const EventHandler& listener) {
    auto found = wrappers.find(name);
    if (found == wrappers.end()) return;
    const Listeners& old = *found->second;
    for (size_t i = old.size(); i-- > 0;) {
        if (!(old[i] == listener)) continue;
        auto list = std::make_shared<Listeners>();
        for (size_t k = 0; k < old.size(); ++k)
            if (k != i) list->push_back(old[k]);
        found->second = list;
        return;
    }
}

void EventDispatcher::Dispatch(const Event& event) {
    auto found = wrappers.find(event.Type());
    if (found == wrappers.end()) return;
    std::shared_ptr<const Listeners> snapshot = found->second;
    for (const EventHandler& listener : *snapshot) listener(event);
}

void EventDispatcher::Dispatch(const std::string& name) {
    if (name.empty()) throw RangeError("an event needs a name");
    Dispatch(Event(name));
}

Listening::Listening(EventDispatcher& to, std::string name, const EventHandler& listener)
    : dispatcher(to.self), name(std::move(name)), listener(listener) {
    to.AddListener(this->name, listener);
}

Listening::~Listening() {
    if (auto from = dispatcher.lock()) from->RemoveListener(name, listener);
}

}  // namespace Engine
