#include "game/car/CarModifier.h"

namespace Game {

bool CarModifier::Start() {
    if (enabled) return false;
    enabled = true;
    OnStart();
    return true;
}

void CarModifier::Pause() {
    if (!enabled) return;
    enabled = false;
    OnPause();
}

void CarModifier::Stop() {
    if (!enabled) return;
    enabled = false;
    OnStop();
    time = 0;
}

void CarModifier::Update(float deltaTime) {
    if (!enabled) return OnUpdateDisabled(deltaTime);
    OnUpdate(deltaTime);
    time += deltaTime;
    if (time > duration) Stop();
}

}  // namespace Game
