#include "game/frame/CoroutineUtils.h"

#include "engine/core/Time.h"

namespace Game {

namespace CoroutineUtils {

Started<> Start(Task<> task, Component* holder) { return Tasks::Start(std::move(task), holder); }

Task<> DoWithUpdate(float duration, std::function<void(float)> action) {
    for (float elapsed = 0; elapsed < duration; elapsed += Time::Delta()) {
        action(elapsed / duration);
        co_await NextFrame();
    }
    action(1);
}

Task<> WaitForRealTime(float delay) { co_await RealSeconds(delay); }

Task<> Then(Task<> first, std::function<void()> action) {
    co_await first;
    action();
}

Task<> Then(Task<> first, Task<> second) {
    co_await first;
    co_await second;
}

Task<> DoInBackground(std::function<void()> action) { co_await OnThread(std::move(action)); }

void Immediate(Task<> task) { RunImmediately(std::move(task)); }

}  // namespace CoroutineUtils

FIELDS(SelfDisabled, lifetime)
FIELDS(DestroySelfOnLoad)

void SelfDisabled::OnEnabled() {
    StopAllTasks();
    StartTask([this]() -> Task<> {
        co_await Seconds(lifetime);
        Object().SetActive(false);
    });
}

void DestroySelfOnLoad::OnStart() { Object().Destroy(); }

}  // namespace Game
