#pragma once

#include <array>
#include <cstring>
#include <memory>
#include <string>
#include <typeindex>
#include <unordered_map>
#include <vector>

#include "engine/core/Pointers.h"

namespace Engine {

// What happened, under the name by which listeners are found. Subclasses add what the listener needs to know.
class Event {
public:
    explicit Event(std::string type) : type(std::move(type)) {}
    virtual ~Event() = default;
    const std::string& Type() const { return type; }

protected:
    std::string type;
};

// A listener: an owner and one of its member functions. Two made apart from the same owner and function are equal,
// so whoever unsubscribes just makes it again. The function takes the event, a subclass of it, or nothing.
// An owner that is destroyed, or whose last Ptr is gone, is skipped.
class EventHandler {
public:
    template <class Owner, class Class, class... Argument>
    EventHandler(Owner* owner, void (Class::*function)(Argument...))
        : owner(static_cast<Class*>(owner)), line(LineOf(owner)) {
        Bind<Class>(function);
    }
    template <class Owner, class Class, class... Argument>
    EventHandler(const Ptr<Owner>& owner, void (Class::*function)(Argument...))
        : owner(static_cast<Class*>(owner.Get())), shared(owner.Shared()), isShared(true) {
        Bind<Class>(function);
    }
    EventHandler(const EventHandler& other);
    EventHandler& operator=(const EventHandler&) = delete;
    ~EventHandler();

    void operator()(const Event& event) const;
    bool operator==(const EventHandler& other) const;

private:
    static constexpr size_t FunctionSize = 2 * sizeof(void*);
    using Function = std::array<char, FunctionSize>;

    template <class Owner>
    static Lifeline* LineOf(Owner* owner) {
        if constexpr (std::is_base_of_v<Living, Owner>) {
            ++owner->Line()->refs;
            return owner->Line();
        } else
            return nullptr;
    }
    template <class Class, class... Argument>
    void Bind(void (Class::*member)(Argument...)) {
        static_assert(sizeof(member) == FunctionSize && sizeof...(Argument) <= 1);
        std::memcpy(function.data(), &member, FunctionSize);
        call = [](void* owner, const Function& bytes, [[maybe_unused]] const Event& event) {
            void (Class::*member)(Argument...);
            std::memcpy(&member, bytes.data(), FunctionSize);
            (static_cast<Class*>(owner)->*member)(dynamic_cast<const std::remove_cvref_t<Argument>&>(event)...);
        };
        kind = typeid(member);
    }

    void* owner;  // the part of the owner that the function belongs to
    Lifeline* line = nullptr;
    std::weak_ptr<void> shared;
    bool isShared = false;
    Function function{};
    void (*call)(void*, const Function&, const Event&) = nullptr;
    std::type_index kind = typeid(void);
};

// Named events, delivered at once, in the order of subscription, over the list as it was when the dispatch began.
// A nested dispatch runs to its end first. A listener removed meanwhile is still called once. A listener's fault
// goes to whoever raised the event.
class EventDispatcher {
public:
    EventDispatcher() = default;
    EventDispatcher(const EventDispatcher&) = delete;
    virtual ~EventDispatcher() = default;
    void AddListener(const std::string& name, const EventHandler& listener);
    void RemoveListener(const std::string& name, const EventHandler& listener);  // the last equal one
    void Dispatch(const Event& event);
    void Dispatch(const std::string& name);

private:
    using Listeners = std::vector<EventHandler>;
    std::unordered_map<std::string, std::shared_ptr<const Listeners>> wrappers;

    friend class Listening;
    std::shared_ptr<EventDispatcher> self{this, [](auto*) {}};  // tells a Listening that this one is gone
};

// A listener that is removed with this object, unless its dispatcher went before.
class Listening {
public:
    Listening(EventDispatcher& to, std::string name, const EventHandler& listener);
    Listening(Listening&&) = default;
    ~Listening();

private:
    std::weak_ptr<EventDispatcher> dispatcher;
    std::string name;
    EventHandler listener;
};

}  // namespace Engine
