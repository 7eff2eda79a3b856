#pragma once

#include "tools/cars/Picture.h"
#include "tools/cars/Shape.h"
#include "tools/common/ModelFile.h"

namespace Cars {

// A car that the player doesn't own yet, in the paint of its showcase, seen from where the game takes the pictures of
// owned ones.
Picture DrawPortrait(const Tools::Model& car, const Shape& shape, Vector3 paint);

}  // namespace Cars
