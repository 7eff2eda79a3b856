#pragma once

#include <functional>

#include "engine/scene/Component.h"
#include "game/Game.h"

// Small frame tasks that are used everywhere.
namespace Game::CoroutineUtils {

// On the holder; without one on the UI root, and without that not at all.
Started<> Start(Task<> task, Component* holder = nullptr);
// Calls the action now and then once a frame with the share of the time that went by, the last time with exactly 1.
// Game time: it stands still while the game is paused.
Task<> DoWithUpdate(float duration, std::function<void(float)> action);
Task<> WaitForRealTime(float delay);
Task<> Then(Task<> first, std::function<void()> action);
Task<> Then(Task<> first, Task<> second);
// On another thread; goes on when it is done, and throws what it threw. The action must own what it touches.
Task<> DoInBackground(std::function<void()> action);
void Immediate(Task<> task);  // to its end inside the call, without waiting for anything

}  // namespace Game::CoroutineUtils

namespace Game {

// Deactivates its object some time after it was enabled.
class SelfDisabled : public Component {
public:
    float lifetime = 3;  // game seconds
    void OnEnabled() override;
    TYPE_OF(SelfDisabled, Component)
};

// Destroys its object in its first frame.
class DestroySelfOnLoad : public Component {
public:
    void OnStart() override;
    TYPE_OF(DestroySelfOnLoad, Component)
};

}  // namespace Game
