#pragma once

#include "engine/core/Task.h"
#include "game/Game.h"

namespace Game {

class CutsceneRaceController;

// A step in the staging of a race. Its routine runs until another step follows; most end by setting the next phase.
class CutsceneRaceModule {
public:
    explicit CutsceneRaceModule(CutsceneRaceController& controller) : Controller(controller) {}
    virtual ~CutsceneRaceModule() = default;
    virtual void Start();
    void Stop() { animation.Stop(); }

protected:
    virtual Task<> Play() = 0;
    CutsceneRaceController& Controller;

private:
    Started<> animation;
};

}  // namespace Game
