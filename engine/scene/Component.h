#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/core/Events.h"
#include "engine/core/Pointers.h"
#include "engine/core/Task.h"
#include "engine/core/Type.h"

namespace Engine {

class SceneObject;
struct Contact;

// What gives a scene object its behaviour. Override the callbacks that are needed; only those are called, each one
// guarded on its own. Order of a life: created, enabled, (Initialize by the opener), started, then fixed, frame and
// late callbacks, disabled, destroyed. Callbacks of one kind run in order of creation.
class Component : public Living, public Typed {
public:
    // At once when made on an active object; otherwise when the object is first activated.
    virtual void OnCreated() {}
    virtual void OnEnabled() {}
    virtual void OnStart() {}  // once, before its first fixed, frame or late callback
    virtual void OnFixedStep() {}
    virtual void OnFrame() {}
    virtual void OnLateFrame() {}  // after all frame callbacks, tasks and animators
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}                        // only when it had been created
    virtual void OnPause(bool paused) { (void)paused; }  // the application went to the background or came back
    virtual void OnQuit() {}
    virtual void OnContactEnter(const Contact& contact) { (void)contact; }
    virtual void OnContactStay(const Contact& contact) { (void)contact; }
    virtual void OnContactExit(const Contact& contact) { (void)contact; }

    SceneObject& Object() const { return *object; }  // stays readable as long as this body
    const std::string& Name() const;                 // of the object

    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool enabled);              // its own flag; the object's active flag is another thing
    bool IsRunning() const { return running; }  // enabled, on an active object, and created

    template <class T>
    T* Find() const;  // on the same object; none when there is none
    template <class T>
    T* FindInParents() const;  // from this object upwards
    template <class T>
    T* FindInChildren(bool alsoInactive = false) const;  // from this object downwards

    // Frame tasks end when the object is deactivated or destroyed; clearing the enabled flag leaves them running.
    template <class T>
    Started<T> StartTask(Task<T> task) {
        return Tasks::Start(std::move(task), this);
    }
    template <class F>
        requires std::invocable<F&>
    auto StartTask(F lambda) {
        return Tasks::StartLambda(std::move(lambda), this);
    }
    void StopAllTasks();

    // Timed calls of one of its own functions, in game seconds. Never inside the call that sets them; they go on
    // while the component is disabled and end with it or when cancelled.
    template <class C>
    void Invoke(void (C::*function)(), float delay) {
        AddCall(Key(function), Bound(function), delay, -1);
    }
    template <class C>
    void InvokeRepeating(void (C::*function)(), float delay, float interval) {
        AddCall(Key(function), Bound(function), delay, interval);
    }
    template <class C>
    void CancelInvoke(void (C::*function)()) {
        CancelCalls(Key(function));
    }
    void CancelInvoke();
    template <class C>
    bool IsInvoking(void (C::*function)()) const {
        return HasCall(Key(function));
    }

    // Calls one of its own functions, which takes the event or nothing, at each event of that name. What OnEnabled
    // begins ends when the component is disabled; all else, from wherever it was begun, when it is destroyed. Either
    // ends before the callback that tells of it.
    template <class C, class... Argument>
    void Listen(EventDispatcher& dispatcher, const std::string& name, void (C::*function)(Argument...)) {
        (enabling ? untilDisabled : untilDestroyed).emplace_back(dispatcher, name, EventHandler(this, function));
    }

    enum Callback : uint32_t {
        Frame = 1,
        LateFrame = 2,
        FixedStep = 4,
        Start = 8,
        Pause = 16,
        Quit = 32,
        ContactAny = 64
    };
    template <class X>
    static constexpr uint32_t Callbacks() {
        auto has = [](auto own, auto base, uint32_t flag) {
            return std::is_same_v<decltype(own), decltype(base)> ? 0u : flag;
        };
        return has(&X::OnFrame, &Component::OnFrame, Frame) | has(&X::OnLateFrame, &Component::OnLateFrame, LateFrame) |
               has(&X::OnFixedStep, &Component::OnFixedStep, FixedStep) | has(&X::OnStart, &Component::OnStart, Start) |
               has(&X::OnPause, &Component::OnPause, Pause) | has(&X::OnQuit, &Component::OnQuit, Quit) |
               has(&X::OnContactEnter, &Component::OnContactEnter, ContactAny) |
               has(&X::OnContactStay, &Component::OnContactStay, ContactAny) |
               has(&X::OnContactExit, &Component::OnContactExit, ContactAny);
    }

    TYPE(Component)
    const Record& GetRecord() const override { return StaticRecord(); }

private:
    friend class SceneObject;
    friend class Loop;
    friend void Destroy(Component& component);
    friend bool Tasks::Admit(const std::shared_ptr<Tasks::Run>& run, Component* owner);
    using CallKey = std::string;
    template <class C>
    static CallKey Key(void (C::*function)()) {
        return {reinterpret_cast<const char*>(&function), sizeof(function)};
    }
    template <class C>
    std::function<void()> Bound(void (C::*function)()) {
        return [this, function] { (static_cast<C*>(this)->*function)(); };
    }
    void AddCall(CallKey key, std::function<void()> call, float delay, float interval);
    void CancelCalls(const CallKey& key);
    bool HasCall(const CallKey& key) const;

    void Create();                               // the created callback, once
    void Refresh();                              // the enabled or disabled callback, when the flags ask for it
    void End();                                  // the destroyed callback, once, if it was created
    void Keep(std::shared_ptr<Tasks::Run> run);  // a started task becomes this component's own

    Hold<SceneObject> object;
    bool enabled = true, enabling = false, running = false, created = false, started = false, doomed = false;
    std::vector<Listening> untilDisabled, untilDestroyed;
    std::vector<std::shared_ptr<Tasks::Run>> tasks;
};

}  // namespace Engine

#include "engine/scene/SceneObject.h"
