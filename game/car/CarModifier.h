#pragma once

#include "game/Game.h"

namespace Game {

// A timed behaviour of one car. Its control advances all that it has with every fixed step, running or not.
class CarModifier {
public:
    CarModifier() = default;
    explicit CarModifier(float duration) : duration(duration) {}
    CarModifier(const CarModifier&) = delete;
    virtual ~CarModifier() = default;

    bool Enabled() const { return enabled; }
    float Time() const { return time; }
    bool IsPaused() const { return !enabled && time < duration; }
    float ElapsedTime() const { return duration - time; }  // what is left
    float Progress() const { return time / duration; }

    bool Start();  // false when it runs already; goes on where it was paused
    void Pause();
    void Stop();
    void Reset() { time = 0; }
    void Update(float deltaTime);

protected:
    virtual void OnStart() {}
    virtual void OnUpdate(float deltaTime) { (void)deltaTime; }
    virtual void OnUpdateDisabled(float deltaTime) { (void)deltaTime; }
    virtual void OnPause() {}
    virtual void OnStop() {}

    float duration = 3;  // seconds
    bool enabled = false;
    float time = 0;
};

}  // namespace Game
