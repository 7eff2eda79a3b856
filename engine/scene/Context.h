#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/core/Type.h"
#include "engine/scene/Component.h"

// What a screen, dialog or widget shows, as named properties that its template binds to widgets:
//
//     class MessageDialogContext : public Context {
//     public:
//         Property<std::string> Text;
//         Property<bool> IsError;
//         Property<Ptr<PriceContext>> Price;        // a context inside: bound as {Price.Amount}
//         Collection<MessageRowContext> Rows;
//         TYPE_OF(MessageDialogContext, Context)
//     };
//     FIELDS(MessageDialogContext, Text, IsError, Price, Rows)
//     HANDLERS(MessageDialogContext, OnClick)       // contexts can answer buttons too
//
// Bindings act at once. Assigning an equal value tells nobody.
namespace Engine {

template <class... News>
class Watched {
public:
    using Told = std::function<void(News...)>;
    Watched() = default;
    Watched(const Watched&) {}  // watchers stay with their own
    Watched& operator=(const Watched&) { return *this; }
    // Told until the owner is destroyed, or until Unwatch with the number that this returns.
    int Watch(Ref<Component> owner, Told told);
    void Unwatch(int number);

protected:
    void Tell(News... news);

private:
    struct Watcher {
        Ref<Component> owner;
        Told told;
        int number;
    };
    std::vector<std::shared_ptr<Watcher>> watchers;
};

class Observable : public Watched<> {};

template <class T>
class Property : public Observable {
public:
    Property() = default;
    Property(T value) : value(std::move(value)) {}
    const T& Get() const { return value; }
    operator const T&() const { return value; }
    const T& operator*() const { return value; }
    auto operator->() const
        requires requires(const T& t) { t.operator->(); }
    {
        return value.operator->();
    }
    Property& operator=(const Property& other) { return *this = other.value; }
    Property& operator=(T to) {
        bool same = false;
        if constexpr (std::equality_comparable<T>) same = value == to;
        value = std::move(to);
        if (then) then(value);
        if (!same) Tell();
        return *this;
    }
    // What else happens with every assignment, for exclusive flags and the like. Runs before the watchers are told.
    void Then(std::function<void(const T&)> action) { then = std::move(action); }

private:
    T value{};
    std::function<void(const T&)> then;
};

template <class T>
struct TypeOf<Property<T>> {
    static constexpr Type value = {
        .kind = Kind::Observable,
        .size = sizeof(Property<T>),
        .element = TypePointer<T>,
        .assign = Details::Assign<Property<T>>,
        .get = [](const void* property) -> void* {
            return const_cast<T*>(&static_cast<const Property<T>*>(property)->Get());
        },
        .write =
            [](void* place, const ValueRef& from) {
                auto& property = *static_cast<Property<T>*>(place);
                T value = property.Get();
                Convert(*TypePointer<T>, &value, from);
                property = std::move(value);
            },
        .observable = [](void* property) -> Observable* { return static_cast<Property<T>*>(property); },
        .name = "property"};
};

class Context : public Typed {
public:
    Context() = default;
    Context(const Context&) = delete;
    Context& operator=(const Context&) = default;
    TYPE(Context)
    const Record& GetRecord() const override { return StaticRecord(); }
};

struct CollectionChange {
    enum Kind { Added, Removed, Moved, Cleared } kind;
    int index = 0;
    int to = 0;  // of Moved
};

// A list of rows. Whoever shows it makes or drops the row's object inside the call that changes the list.
class CollectionBase : public Watched<CollectionChange> {
public:
    virtual ~CollectionBase() = default;
    virtual int Count() const = 0;
    virtual Ptr<Context> Item(int index) const = 0;
};

template <class T>
class Collection : public CollectionBase {
public:
    int Count() const override { return items.Count(); }
    Ptr<Context> Item(int index) const override { return items[index]; }
    const Ptr<T>& operator[](int index) const { return items[index]; }
    auto begin() const { return items.begin(); }
    auto end() const { return items.end(); }
    void Add(Ptr<T> item) { Insert(Count(), std::move(item)); }
    void Insert(int index, Ptr<T> item) {
        if (index < 0 || index > Count()) ThrowIndex(index, items.size());
        items.insert(items.begin() + index, std::move(item));
        Tell({CollectionChange::Added, index});
    }
    void RemoveAt(int index) {
        (void)items[index];
        items.erase(items.begin() + index);
        Tell({CollectionChange::Removed, index});
    }
    void Remove(const Ptr<T>& item) {
        for (int i = 0; i < Count(); ++i)
            if (items[i] == item) return RemoveAt(i);
    }
    void Move(int index, int to) {
        Ptr<T> item = items[index];
        (void)items[to];
        items.erase(items.begin() + index);
        items.insert(items.begin() + to, std::move(item));
        Tell({CollectionChange::Moved, index, to});
    }
    void Clear() {
        items.clear();
        Tell({CollectionChange::Cleared});
    }

private:
    List<Ptr<T>> items;
};

// What a binding hands over for a collection; the context keeps the list alive.
struct CollectionRef {
    CollectionBase* list = nullptr;
    Ptr<Context> owner;
};
template <>
struct TypeOf<CollectionRef> {
    static constexpr Type value = {.kind = Kind::Value,
                                   .size = sizeof(CollectionRef),
                                   .assign = Details::Assign<CollectionRef>,
                                   .name = "collection"};
};
template <class T>
struct TypeOf<Collection<T>> {
    static constexpr Type value = {
        .kind = Kind::Collection,
        .size = sizeof(Collection<T>),
        .element = TypePointer<T>,
        .get = [](const void* list) -> void* {
            return static_cast<CollectionBase*>(const_cast<Collection<T>*>(static_cast<const Collection<T>*>(list)));
        },
        .name = "collection"};
};

// Carries one context on an object. The template names its class, or code sets one later.
class ContextHolder : public Component, public Observable {
public:
    const Ptr<Context>& Get() const { return context; }
    template <class T>
    Ptr<T> Get() const {  // none when there is none, or one of another class
        return Cast<T>(context);
    }
    void Set(Ptr<Context> to);
    TYPE_OF(ContextHolder, Component)

private:
    Ptr<Context> context;
};

// The context of this very object; none when it has no holder or another class.
template <class T>
Ptr<T> ContextOf(const SceneObject& object) {
    auto* holder = object.Find<ContextHolder>();
    return holder ? holder->Get<T>() : Ptr<T>();
}

}  // namespace Engine
