#include "engine/core/Time.h"

#include <algorithm>

#include "engine/core/Math.h"

namespace Engine {

Time::State Time::state;
float Time::Delta() { return state.delta; }
float Time::RealDelta() { return state.realDelta; }
double Time::Game() { return state.game; }
double Time::Real() { return state.real; }
int64_t Time::FrameCount() { return state.frames; }
float Time::Scale() { return state.scale; }
void Time::SetScale(float scale) { state.scale = std::max(scale, 0.f); }
float Time::FixedStep() { return state.fixedStep; }
void Time::SetFixedStep(float seconds) {
    if (seconds > 0) state.fixedStep = seconds;
}
float Time::StepShare() { return Clamp01(static_cast<float>(state.toStep / state.fixedStep)); }

}  // namespace Engine
