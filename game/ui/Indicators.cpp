#include "game/ui/Indicators.h"

namespace Game {

FIELDS(IndicatorItemContext, IsActive)
FIELDS(IndicatorItemColoredContext, Color, ActiveColor, UnactiveColor)
FIELDS(IndicatorImageContext, Image, Active, Unactive)
FIELDS(IndicatorEnergyContext, IsActive, IsLighting)

IndicatorItemContext::IndicatorItemContext(bool isActive) : IsActive(isActive) {
    IsActive.Then([this](bool newState) { OnActivityChanged(newState); });
}

bool IndicatorEnergyContext::SetActiveLighting(int energyToStart, int curEnergy, int index) {
    if (curEnergy < energyToStart) return index < energyToStart;
    return index >= curEnergy - energyToStart && index < curEnergy;
}

}  // namespace Game
