#include "game/progression/TutorialUtils.h"

#include "engine/core/Time.h"

namespace Game {

void TutorialUtils::Execute(int triggerId) {
    constexpr float SlowMotion = 5;
    if (triggerId == 2) {
        Time::SetFixedStep(Time::FixedStep() / SlowMotion);
        Time::SetScale(Time::Scale() / SlowMotion);
    } else if (triggerId == 4) {
        Time::SetFixedStep(Time::FixedStep() * SlowMotion);
        Time::SetScale(Time::Scale() * SlowMotion);
    }
}

}  // namespace Game
