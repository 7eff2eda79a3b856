#pragma once

#include "engine/scene/Context.h"
#include "game/data/CarData.h"

namespace Game {

// What screens tell about one car.
class CarInfoContext : public Context {
public:
    Property<std::string> Name, ClassText, ClassIcon, BrandIcon;
    Property<std::string> RarityText, BlueprintIcon;
    Property<Color> RarityColor;
    Property<int> Stars;
    Property<bool> HasNextStar;                  // there are blueprints left to collect
    Property<std::string> Power, Speed, Weight;  // with their units
    Property<std::string> Cog;                   // its rating
    Property<float> CogProgress;                 // of the best that it can reach
    Property<std::string> CogProgressText;
    Property<std::string> LevelIcon;  // of its tech level
    Property<Color> LevelColor;
    Property<float> LevelProgress;  // towards the next one
    static Ptr<CarInfoContext> Of(const CarData& car);
    TYPE_OF(CarInfoContext, Context)
};

}  // namespace Game
