#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/data/CarData.h"

namespace Game {

// What a card adds to one parameter, at its level and at the next one.
class ParameterProgressItemContext : public Context {
public:
    Property<std::string> Parameter;
    Property<float> MaxValue;
    Property<std::string> Value;  // "12.5 +2.5"
    Property<float> Progress, ProgressAdditional;
    ParameterProgressItemContext() = default;
    // The factors are those of the card's level, of the next (0: not shown) and of the last one.
    ParameterProgressItemContext(const std::string& param, float maxValue, float currMult, float nextMult,
                                 float lastMult);
    TYPE_OF(ParameterProgressItemContext, Context)
};

// All about one upgrade card of the player.
class CarCardInfoContext : public Context {
public:
    Collection<ParameterProgressItemContext> Items;
    Property<bool> ShowContent = true;
    Property<std::string> CardTitle, Rarity;
    Property<Color> RarityColor;
    Property<std::string> Exp;  // player experience for the next level
    Property<std::string> Price;
    Property<Ptr<Sprite>> PriceIcon;
    Property<bool> IsReadyToUpgrade, IsNotMaxLvl;
    Property<bool> NotEnoughtLvlToUpgrade, NotEnoughtCardsToUpgrade, NotEnoughMoneyToUpgrade;  // one at most
    Property<std::string> LevelNeeded;
    Property<bool> IsIdle;  // no car has it: none gets faster by its next level
    Property<bool> CanInstall, CanUninstall;
    Property<std::string> PutBack;         // what it costs to install it again, once it is removed
    Property<bool> ByGarage, ByInventory;  // only from the garage can it be removed
    void Show(const CarCardData& card);
    TYPE_OF(CarCardInfoContext, Context)
};

}  // namespace Game
