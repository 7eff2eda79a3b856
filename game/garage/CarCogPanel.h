#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"

namespace Game {

class CarCogPanelContext : public Context {
public:
    Property<Ptr<Sprite>> CarClassIcon;
    Property<Color> CarClassColor;  // of the car's rarity
    Property<int> Stars, Cog;
    Property<std::string> CogChange;  // "+8"
    Property<bool> IsCompared;        // leaves room for it
    Property<Color> CogColor;
    TYPE_OF(CarCogPanelContext, Context)
};

// Class, stars and rating of a car, beside what it was.
class CarCogPanel : public Component {
public:
    Color colorPositive, colorNegative;
    // Above maxCog (0: no bound) the rating counts as bad.
    void UpdateContext(const CarData& carDataNew, const CarData* carDataOriginal, int maxCog = 0);
    TYPE_OF(CarCogPanel, Component)
};

}  // namespace Game
