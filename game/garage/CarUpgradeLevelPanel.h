#pragma once

#include "engine/scene/Context.h"
#include "game/data/CarData.h"

namespace Game {

class CarUpgradeLevelPanelContext : public Context {
public:
    Property<int> Level, LevelMax;
    Property<bool> IsLevelMaxReached, LevelCanUpgrade;
    Property<bool> IsAnimated;  // the bar moves, and nothing can be raised meanwhile
    Property<float> LevelProgress;
    Property<std::string> CurrentFreeExpCar;  // "12/30": what the player holds, and what a level takes
    TYPE_OF(CarUpgradeLevelPanelContext, Context)
};

// The level of the active car. Free car experience raises it, as far as the player's own level allows.
class CarUpgradeLevelPanel : public Component {
public:
    float speedAnimation = 2.5f;  // lengths of the bar a second
    void OnUpgradeLevel();
    void OnCantUpgradeLevel();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CarUpgradeLevelPanel, Component)

private:
    void OnActiveCarChanged();
    void OnChanged() {
        if (!isRising) RefreshLevel(false);  // the new level comes when the bar is full
    }
    void RefreshLevel(bool withAnimation);
    Task<> OnEnableLevelAnimate(float target);
    Task<> UpgradeLevelAnimate();
    void EndLevelUp();
    Ptr<CarUpgradeLevelPanelContext> context;
    Ptr<CarData> carData;
    bool isRising = false;
};

}  // namespace Game
