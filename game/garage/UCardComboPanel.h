#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"

namespace Game {

class ComboBrandContext : public Context {
public:
    Property<Ptr<Sprite>> Image;
    Property<std::string> Text;  // "2/3"
    Property<Color> TextColor;
    TYPE_OF(ComboBrandContext, Context)
};

class CardComboContext : public Context {
public:
    Property<bool> IsShown, IsActive;
    Property<std::string> Percent;
    Property<int> Stars;  // of the car
    Collection<ComboBrandContext> Brands;
    TYPE_OF(CardComboContext, Context)
};

// What cards of one brand add to a car at its stars, and how many are still missing.
class UCardComboPanel : public Component {
public:
    void UpdateCombo(const CarData& car);
    bool isComboActive = false;
    TYPE_OF(UCardComboPanel, Component)
};

}  // namespace Game
