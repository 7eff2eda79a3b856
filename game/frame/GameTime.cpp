#include "game/frame/GameTime.h"

#include "engine/core/Time.h"

namespace Game::GameTime {

namespace {
float timeScaleBeforePause = 1;
const float fixedDeltaTimeDefault = Time::FixedStep();
}  // namespace

void Pause() {
    if (IsPaused()) return;
    timeScaleBeforePause = Time::Scale();
    Time::SetScale(0);
}
void Unpause() { Time::SetScale(timeScaleBeforePause); }
bool IsPaused() { return Time::Scale() == 0; }
void ResetTimeDefaults() {
    Time::SetFixedStep(fixedDeltaTimeDefault);
    Time::SetScale(1);
}

}  // namespace Game::GameTime
