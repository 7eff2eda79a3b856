#pragma once

#include "engine/core/List.h"
#include "engine/core/Pointers.h"

namespace Game {

class Car;

// A touch acts once, when it begins (CarCollider). Cars that are inside one another after it come apart again: whose
// nose is in a tail falls back, and else both slide aside. Ghosts are driven through.
namespace CarSeparation {
// How far a car can be pushed to this side, 1 is right, without touching a wall or another car.
float RoomBeside(const Car& car, float side);
void KeepApart(const List<Ptr<Car>>& cars);  // in each step
}  // namespace CarSeparation

}  // namespace Game
