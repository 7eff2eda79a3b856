#include "game/debug/WheelSpinTest.h"

#include <algorithm>
#include <iterator>

#include "engine/core/Math.h"
#include "game/frame/MathUtils.h"

namespace Game::WheelSpinTest {

// How many of the limits are reached.
template <size_t Count>
static int Reached(const float (&limits)[Count], float value) {
    return static_cast<int>(std::ranges::count_if(limits, [=](float limit) { return value >= limit; }));
}

int StageOfTurning(float degreesPerSecond) { return Reached({180.f, 360.f, 540.f}, degreesPerSecond); }

int StageOfDriving(float metresPerSecond, int before) {
    int stage = Reached({5.f, 15.f, 30.f, 50.f}, metresPerSecond);
    return stage == 0 ? before : stage - 1;
}

float Turned(float angle, float metres, float radius) {
    return std::fmod(angle + metres / radius * Engine::RadiansToDegrees, 360.f);
}

}  // namespace Game::WheelSpinTest
