#pragma once

#include <string>

#include "engine/draw/Texture.h"
#include "game/data/DataEnums.h"

namespace Game {
class CarVinyl;
struct CarData;
}  // namespace Game

// Bakes a car's stickers into one picture, and keeps those of the player's own cars on the disk.
namespace Game::VinylTextureUtils {

using Engine::Ptr;
using Engine::Texture;

// The file of a car's baked vinyls, for its look of now. Throws for a model that can't be part of a file name.
std::string GetVinylCacheUri(VinylTargetType target, const CarData& car);

const Ptr<Texture>& ClearTexture();  // what a car without vinyls wears; shared

// One over the other. The colour is what lies below them, so that their edges don't get a rim.
Ptr<Texture> MergeAllVinyls(const std::vector<Ptr<CarVinyl>>& vinyls, Engine::Color baseColor,
                            float scaleBakeResolution);

void CacheTexture(const CarData& car, VinylTargetType target, Texture& texture);
Ptr<Texture> GetCachedTexture(const CarData& car, VinylTargetType target);  // none when there is no readable file
void ClearCachedTexture(const CarData& car, VinylTargetType target);

}  // namespace Game::VinylTextureUtils
