#pragma once

#include <string>

#include "tools/cars/Source.h"
#include "tools/common/ModelFile.h"

namespace Cars {

// All wheels are made for this tyre; a car's markers scale them to its own.
constexpr float WheelRadius = 0.35f, WheelWidth = 0.25f;
constexpr float ShadowMargin = 0.9f;  // of the ground shadow around the car

// Meshes and markers under the names by which the game puts a car together.
Tools::Model MakeCar(const Source& source);

}  // namespace Cars
