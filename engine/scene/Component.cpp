/*
 * Runs the life of a component: Create, Refresh and End turn its flags into callbacks, and a
 * repeated call without a change does nothing. Refresh compares created, enabled and the object's
 * state with running. The rest hands started tasks to the component that owns them and timed calls
 * to TimedCalls.
 */
#include "engine/scene/Component.h"

#include <utility>

#include "engine/core/Guard.h"
#include "engine/core/Time.h"
#include "engine/scene/Calls.h"
#include "engine/scene/Loop.h"

namespace Engine {

FIELDS(Component)

const std::string& Component::Name() const { return object->name; }

void Component::SetEnabled(bool value) {
    if (enabled == value) return;
    enabled = value;
    if (created) Refresh();
}

void Component::Create() {
    if (created) return;
    created = true;
    Loop::Enrol(*this);
    Guard([this] { OnCreated(); });
}

void Component::Refresh() {
    bool now = created && enabled && object->activeInTree && IsAlive();
    if (running == now) return;
    // Set before the callback, so that a SetEnabled inside it compares with the new state.
    running = now;
    untilDisabled.clear();
    // Tells Listen which list to fill. If OnEnabled calls SetEnabled(false), the inner Refresh
    // sets enabling to false for OnDisabled and then back to true, so what OnEnabled listens to
    // afterwards still lands in untilDisabled and is cleared below.
    bool outer = std::exchange(enabling, now);
    Guard([this, now] { now ? OnEnabled() : OnDisabled(); });
    enabling = outer;
    if (!running) untilDisabled.clear();  // OnEnabled may have disabled it, and gone on
}

void Component::End() {
    if (!std::exchange(created, false)) return;
    untilDestroyed.clear();
    Guard([this] { OnDestroyed(); });
}

void Component::Keep(std::shared_ptr<Tasks::Run> run) {
    std::erase_if(tasks, [](auto& task) { return task->Over(); });
    tasks.push_back(std::move(run));
}

void Component::StopAllTasks() { Tasks::StopAllRuns(tasks); }

static Ref<Component>& DefaultOwner() {
    static Ref<Component> owner;
    return owner;
}
void Tasks::SetDefaultOwner(Ref<Component> owner) { DefaultOwner() = owner; }

// False means that nobody keeps the run: there is no owner, not even a default one, or it is no
// longer alive or its object is inactive.
bool Tasks::Admit(const std::shared_ptr<Run>& run, Component* owner) {
    if (!owner) owner = DefaultOwner().Get();
    if (!owner || !owner->IsAlive() || !owner->Object().IsActive()) return false;
    owner->Keep(run);
    return true;
}

void Component::AddCall(CallKey key, std::function<void()> call, float delay, float interval) {
    TimedCalls::Add(*this, std::move(key), std::move(call), delay, interval);
}
void Component::CancelCalls(const CallKey& key) { TimedCalls::Cancel(*this, &key); }
void Component::CancelInvoke() { TimedCalls::Cancel(*this, nullptr); }
bool Component::HasCall(const CallKey& key) const { return TimedCalls::Has(*this, key); }

}  // namespace Engine
