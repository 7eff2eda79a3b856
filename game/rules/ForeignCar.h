#pragma once

#include "game/data/CarData.h"

namespace Game {

constexpr int MostForeignVinyls = 100;  // of a car that others see

// A car that came from outside, as this game can show it: what is missing or unknown here is as the model leaves the
// works. None when the model itself isn't in the game.
Ptr<CarData> ForeignCar(const CarData& received);

}  // namespace Game
