#pragma once

#include <cstddef>
#include <memory>
#include <type_traits>
#include <typeinfo>
#include <utility>

// Three ways to remember something. All of them throw NoneError when used while none, so that a slip in one
// handler ends in an error report and never in a dead process.
//   Ref<T>   an object or component of a scene; keeps nothing alive, reads as none once its target is destroyed
//   Hold<T>  the same, but the body stays readable after its destruction
//   Ptr<T>   everything else that has identity: records, assets, contexts; dies with its last holder
namespace Engine {

[[noreturn]] void ThrowNone(const std::type_info& type);

class Living;

// Stays behind when a Living goes, and tells its Refs and Holds so. Main thread only, so the counts are plain.
struct Lifeline {
    Living* body = nullptr;
    unsigned refs = 0;   // every Ref: it needs no more than this line
    unsigned holds = 0;  // who needs the body's memory: the scene itself and every Hold
    bool alive = true;
    void Release();  // one hold less; frees the body with the last one
    void Forget();   // one ref less; frees the line with the last one, if the body is gone
};

// Base of all that a scene owns (SceneObject, Component): it can be destroyed while others remember it.
class Living {
public:
    Living(const Living&) = delete;
    Living& operator=(const Living&) = delete;
    bool IsAlive() const { return line->alive; }
    Lifeline* Line() const { return line; }

protected:
    Living();
    virtual ~Living();

private:
    friend struct Lifeline;
    Lifeline* line;
};

template <class T>
Lifeline* LifelineOf(T* target) {
    if (!target) return nullptr;
    if constexpr (std::is_base_of_v<Living, T>)
        return target->Line();
    else {  // an interface that a component implements
        auto* living = dynamic_cast<const Living*>(target);
        return living ? living->Line() : nullptr;
    }
}

template <class T>
class Ref {
public:
    Ref() = default;
    Ref(std::nullptr_t) {}
    Ref(T* target) : target(target), line(LifelineOf(target)) { Look(); }
    Ref(T& target) : Ref(&target) {}
    Ref(const Ref& other) : target(other.target), line(other.line) { Look(); }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ref(const Ref<U>& other) : Ref(static_cast<T*>(other.Get())) {}
    Ref(Ref&& other) noexcept
        : target(std::exchange(other.target, nullptr)), line(std::exchange(other.line, nullptr)) {}
    Ref& operator=(Ref other) noexcept {
        std::swap(target, other.target);
        std::swap(line, other.line);
        return *this;
    }
    ~Ref() {
        if (line) line->Forget();
    }

    explicit operator bool() const { return line && line->alive; }
    T* Get() const { return *this ? target : nullptr; }
    T& operator*() const {
        if (!*this) ThrowNone(typeid(T));
        return *target;
    }
    T* operator->() const { return &**this; }
    bool operator==(const Ref& other) const { return Get() == other.Get(); }
    bool operator==(std::nullptr_t) const { return !*this; }

private:
    void Look() {
        if (line) ++line->refs;
    }
    T* target = nullptr;
    Lifeline* line = nullptr;
};

template <class T>
class Hold {
public:
    Hold() = default;
    Hold(std::nullptr_t) {}
    Hold(T* target) : target(target), line(LifelineOf(target)) { Take(); }
    Hold(T& target) : Hold(&target) {}
    Hold(const Hold& other) : target(other.target), line(other.line) { Take(); }
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Hold(const Hold<U>& other) : Hold(static_cast<T*>(other.Body())) {}
    Hold(Hold&& other) noexcept
        : target(std::exchange(other.target, nullptr)), line(std::exchange(other.line, nullptr)) {}
    Hold& operator=(Hold other) noexcept {
        std::swap(target, other.target);
        std::swap(line, other.line);
        return *this;
    }
    ~Hold() {
        if (line) line->Release();
    }

    // Whether there is a body to read. Ask IsAlive() whether it still lives in a scene.
    explicit operator bool() const { return target; }
    bool IsAlive() const { return line && line->alive; }
    T* Body() const { return target; }
    T& operator*() const {
        if (!target) ThrowNone(typeid(T));
        return *target;
    }
    T* operator->() const { return &**this; }

private:
    void Take() {
        if (line) ++line->holds;
    }
    T* target = nullptr;
    Lifeline* line = nullptr;
};

template <class T>
class Ptr {
public:
    Ptr() = default;
    Ptr(std::nullptr_t) {}
    explicit Ptr(std::shared_ptr<T> shared) : shared(std::move(shared)) {}
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Ptr(const Ptr<U>& other) : shared(other.Shared()) {}

    explicit operator bool() const { return shared != nullptr; }
    T* Get() const { return shared.get(); }
    T& operator*() const {
        if (!shared) ThrowNone(typeid(T));
        return *shared;
    }
    T* operator->() const { return &**this; }
    const std::shared_ptr<T>& Shared() const { return shared; }
    template <class U>
    bool operator==(const Ptr<U>& other) const {
        return Get() == other.Get();
    }
    bool operator==(std::nullptr_t) const { return !shared; }

private:
    std::shared_ptr<T> shared;
};

template <class T, class... Arguments>
Ptr<T> New(Arguments&&... arguments) {
    return Ptr<T>(std::make_shared<T>(std::forward<Arguments>(arguments)...));
}

// The same body as another type, or none when it is not of that type.
template <class T, class U>
Ptr<T> Cast(const Ptr<U>& from) {
    return Ptr<T>(std::dynamic_pointer_cast<T>(from.Shared()));
}

// A link back to an owner that is held by a Ptr.
template <class T>
class Weak {
public:
    Weak() = default;
    template <class U, class = std::enable_if_t<std::is_convertible_v<U*, T*>>>
    Weak(const Ptr<U>& target) : target(target.Shared()) {}
    Ptr<T> Lock() const { return Ptr<T>(target.lock()); }
    explicit operator bool() const { return !target.expired(); }
    Ptr<T> operator->() const { return Lock(); }

private:
    std::weak_ptr<T> target;
};

}  // namespace Engine

template <class T>
struct std::hash<Engine::Ptr<T>> {
    std::size_t operator()(const Engine::Ptr<T>& pointer) const { return std::hash<T*>()(pointer.Get()); }
};
template <class T>
struct std::hash<Engine::Ref<T>> {
    std::size_t operator()(const Engine::Ref<T>& reference) const { return std::hash<T*>()(reference.Get()); }
};
