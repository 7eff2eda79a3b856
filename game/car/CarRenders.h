#pragma once

#include "engine/draw/Texture.h"
#include "game/data/CarData.h"

// What stands ready of a car's looks: the small pictures in lists, and its baked vinyls.
namespace Game::CarRenders {

// Pictures of 256 x 256 pixels, on a clear background: made once, then kept in memory and as files. A small orange one
// for no car, a magenta one while no scene can make any.
Ptr<Texture> GetCarRender(const Ptr<CarData>& car);
Ptr<Texture> GetCarRenderNotCached(const Ptr<CarData>& car);  // for cars of others
void BakeCarRender(const Ptr<CarData>& car);
bool HasCarRender(const CarData& car);  // of its look of now
bool IsCarImagesAvailable();            // that of the player's first car

bool AvailableOnDriveVynils(VinylTargetType type, const CarData& carData);  // its vinyls are baked
bool IsPainted(const CarData& carData);  // everywhere; else it takes a while to show it

}  // namespace Game::CarRenders
