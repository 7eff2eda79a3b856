#pragma once

#include "game/race/RaceHudController.h"

namespace Game {

class RaceDriftContext : public RaceHudContext {
public:
    Property<int> Speed;  // metres a second
    Property<std::string> RaceGoalText;
    Property<bool> ShowPlayerPoints{true};  // beside what is asked, until that is reached
    Property<int> PlayerPoints, PlayerPointsRequired;
    Property<float> ProgressPlayerPoints;  // 0 to 1
    TYPE_OF(RaceDriftContext, RaceHudContext)
};

class RaceDriftController : public RaceHudController {
public:
    Ref<SceneObject> content;  // the buttons stand on it
    void OnCreated() override;
    void OnFrame() override;
    TYPE_OF(RaceDriftController, RaceHudController)

private:
    void UpdateScore();
    Ptr<RaceDriftContext> drift;
};

}  // namespace Game
