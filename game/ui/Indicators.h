#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/scene/Context.h"
#include "engine/ui/Sprite.h"
#include "game/Game.h"

// Rows of small lights that screens bind: stars, tickets, energy.
namespace Game {

class IndicatorItemContext : public Context {
public:
    Property<bool> IsActive;
    explicit IndicatorItemContext(bool isActive = false);
    TYPE_OF(IndicatorItemContext, Context)

protected:
    virtual void OnActivityChanged(bool newState) { (void)newState; }  // with every assignment, also of the same state
};

// In one of two colours.
class IndicatorItemColoredContext : public IndicatorItemContext {
public:
    Property<Engine::Color> Color;
    Engine::Color ActiveColor{1, 1, 1}, UnactiveColor{0.5f, 0.5f, 0.5f};
    explicit IndicatorItemColoredContext(bool isActive = false) { IsActive = isActive; }
    TYPE_OF(IndicatorItemColoredContext, IndicatorItemContext)

protected:
    void OnActivityChanged(bool newState) override { Color = newState ? ActiveColor : UnactiveColor; }
};

// With one of two pictures. Set them first, then the state.
class IndicatorImageContext : public IndicatorItemContext {
public:
    Property<Ptr<Sprite>> Image;
    Ptr<Sprite> Active, Unactive;
    TYPE_OF(IndicatorImageContext, IndicatorItemContext)

protected:
    void OnActivityChanged(bool newState) override { Image = newState ? Active : Unactive; }
};

// A cell of an energy bar.
class IndicatorEnergyContext : public Context {
public:
    Property<bool> IsActive, IsLighting;
    explicit IndicatorEnergyContext(bool isActive = false, bool isLighting = false)
        : IsActive(isActive), IsLighting(isLighting) {}
    // Whether a cell is lit for an action that costs energyToStart: the cells that it takes, or, when there is too
    // little energy, all that it needs.
    static bool SetActiveLighting(int energyToStart, int curEnergy, int index);
    TYPE_OF(IndicatorEnergyContext, Context)
};

}  // namespace Game
