#pragma once

#include "engine/core/Events.h"
#include "engine/core/Type.h"
#include "game/Game.h"

// How far a race is. Whatever runs it holds the phase and tells everybody when it changes (RaceRun::SetPhase); some of
// those who listen bring it to the next one.
namespace Game {

enum class RacePhase {
    // Until the race's screen begins with StartAnimation. Donuts begin with Steady, once their car is built.
    Init = 0,
    // Begun by the screen, and anew by a restart. The start's cutscene ends it with Ready, with StartMinigame, or with
    // Go when the cars are rolling already. In donuts the car does, once it is on its circle.
    StartAnimation = 1,
    // The player warms up his tyres. Begun and ended by the cutscenes around that minigame, played or passed over.
    StartMinigame = 10,
    // The cars stand before the lights until the player first touches something (CutsceneRaceStartLights).
    Ready = 2,
    // The lights count down. They end it with Go when all are green; after a false start FinishStarted follows.
    Steady = 3,
    // The clock runs. Ended by the player's car at the finish, by a goal that can't be reached any more, or by a player
    // who gives up. Donuts end with AfterFinish at once.
    Go = 4,
    // The race is decided: the screen books it at once, and nothing counts any more. The player's car runs on past the
    // line. The finish's cutscene ends it with the result.
    FinishStarted = 5,
    // The car slides to its stop, while the screen shows the result. The cutscene ends it.
    FinishEndedWin = 6,
    FinishEndedLose = 7,
    // The last one. Nothing drives any more.
    AfterFinish = 8
};
ENUM(RacePhase)

class RacePhaseChangedEvent : public Event {
public:
    static constexpr const char* RACE_PHASE_CHANGED = "RacePhaseChanged";
    explicit RacePhaseChangedEvent(RacePhase phase) : Event(RACE_PHASE_CHANGED), Phase(phase) {}
    RacePhase Phase;
};

}  // namespace Game
