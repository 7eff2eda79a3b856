#include "game/car/RacePhase.h"

namespace Game {

ENUM_VALUES(RacePhase, Init, StartAnimation, StartMinigame, Ready, Steady, Go, FinishStarted, FinishEndedWin,
            FinishEndedLose, AfterFinish)

}  // namespace Game
