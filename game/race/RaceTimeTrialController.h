#pragma once

#include "game/race/RaceHudController.h"

namespace Game {

class RaceTimeTrialContext : public RaceHudContext {
public:
    Property<bool> IsWithRival;  // a ghost; otherwise the time is limited
    Property<std::string> TimeLimitText;
    TYPE_OF(RaceTimeTrialContext, RaceHudContext)
};

// Against the clock, or against a ghost.
class RaceTimeTrialController : public RaceNitroHudController {
public:
    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(RaceTimeTrialController, RaceNitroHudController)

private:
    void ShowAtOnce() { OnRaceUiShowHandler(); }  // a standing start has no shot to wait for
    Ptr<RaceTimeTrialContext> trial;
};

}  // namespace Game
