#include "game/car/RaceKeys.h"

#include "engine/input/Keys.h"
#include "game/frame/GameTime.h"

namespace Game {

bool RaceKeys::AnyHeld() {
    const bool isHeld = Keys::AnyHeld();
    isOfPause = GameTime::IsPaused() || (isOfPause && isHeld);
    return isHeld && !isOfPause;
}

}  // namespace Game
