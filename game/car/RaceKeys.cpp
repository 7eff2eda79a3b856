#include "game/car/RaceKeys.h"

#include <utility>

#include "engine/input/Keys.h"
#include "game/frame/GameTime.h"

namespace Game {

bool RaceKeys::AnyHeld() {
    const bool isHeld = Keys::AnyHeld();
    isOfPause = GameTime::IsPaused() || (isOfPause && isHeld);
    return isHeld && !isOfPause;
}

bool RaceKeys::AnyWentDown() {
    const bool isPaused = GameTime::IsPaused();
    return !std::exchange(wasForOthers, isPaused) && !isPaused && Keys::AnyWentDown();
}

}  // namespace Game
