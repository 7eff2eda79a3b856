#pragma once

#include "game/race/RaceHudController.h"

namespace Game {

class RaceRegularContext : public RaceHudContext {
public:
    Property<bool> IsTimelimit, IsSlalom, IsHarvest, IsCheckpoints, IsDamage, IsKillBots, IsParrot, IsDriftPoints;
    Property<bool> IsPlace;    // it is about being first, among several
    Property<bool> IsCounted;  // it is about a figure
    Property<bool> IsTutorial;
    Property<std::string> WinName;  // of the goal
    TYPE_OF(RaceRegularContext, RaceHudContext)
};

class RaceRegularController : public RaceNitroHudController {
public:
    void OnSwitchRaceSettings();  // another view
    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(RaceRegularController, RaceNitroHudController)

private:
    void UpdateRaceGoalCounter();
    Ptr<RaceRegularContext> regular;
};

}  // namespace Game
