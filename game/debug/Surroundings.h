#pragma once

#include "engine/draw/Texture.h"
#include "game/Game.h"

// What lies around the camera, in all directions.
namespace Game::Surroundings {

// Six views in a cross of 4 x 3 squares, for CubemapConverter.
Ptr<Texture> DrawCross(Vector3 from, int side);
void Save();  // as "Surroundings.png" beside the profile, and shows it

}  // namespace Game::Surroundings
