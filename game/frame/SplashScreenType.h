#pragma once

#include "engine/core/Type.h"
#include "game/Game.h"

namespace Game {

enum class SplashScreenType {
    DEFAULT,
    GAME_LOAD,
    BLACK,
    RACE,
    RACE_DRAG_SERIES,
    RACE_DRIFT_SERIES,
    RACE_CROWD_SERIES,
    RACE_TIMETRIALS_SERIES,
    RIVALS_LOAD,
    CAR_SWITCH,
    RACE_GHOSTRACE_SERIES,
    RACE_DRAGNRACE_SERIES,
};
ENUM(SplashScreenType)

}  // namespace Game
