#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"

namespace Game {

// A car's rating within its tech level.
class CogIconPanelContext : public Context {
public:
    Property<Ptr<Sprite>> CogIcon, ClassIcon;
    Property<Color> Color1, Color2, ClassColor;  // of the tech level, and of the car's rarity
    Property<std::string> Cog;
    Property<float> Progress;  // towards the next tech level
    void ShowCog(const CarData& car);
    TYPE_OF(CogIconPanelContext, Context)
};

// Follows the active car.
class CogIconPanelController : public Component {
public:
    void UpdateContext();
    void OnEnabled() override;
    TYPE_OF(CogIconPanelController, Component)
};

}  // namespace Game
