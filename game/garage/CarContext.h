#pragma once

#include <functional>

#include "engine/core/ValueTypes.h"
#include "engine/draw/Texture.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/rules/CarContextManager.h"

namespace Game {

// One car in a list from which one is chosen.
class CarContext : public Context {
public:
    Ptr<CarConfig> Source;
    Property<std::string> Name;
    Property<bool> IsClaimed;
    Property<int> Cog;
    Property<Ptr<Sprite>> TechIcon;  // of the tier of its rating
    Property<Color> TechColor;
    Property<float> CogProgress;   // towards the next tier
    Property<int> RankLvl;         // points towards its racing ranks
    Property<float> RankProgress;  // to the next one
    Property<Ptr<Texture>> Image;  // of an own car
    Property<Ptr<Sprite>> LockedImage;
    Property<Ptr<Sprite>> ClassIcon;
    Property<Color> RarityColor;
    Property<int> Stars;
    Property<std::string> BlueprintsHint, LockedText;  // the league that brings it, while the player is below
    Property<float> BlueprintsProgress;
    Property<bool> HasNextStar;
    Property<bool> IsLeagueLocked;
    Property<bool> CanClaim, CanStarsUpgrade, IsRankWaiting, CanUpgrade;
    Property<int> Waiting;  // cards for its slots
    Property<bool> IsSelected, IsActiveCar;
    std::function<void(CarContext&)> CarSelected;

    CarContext() = default;
    explicit CarContext(const CarContextGlobal& car);
    void UpdateProperties();  // from what the game knows of the car now
    void OnClick();
    TYPE_OF(CarContext, Context)
};

}  // namespace Game
