#pragma once

#include <string>

#include "engine/draw/Texture.h"
#include "game/data/DataEnums.h"

namespace Game::VinylTextureUtils {

// The file of a model's baked vinyls. Models of rivals come from outside: throws for one that can't be a file name.
std::string GetVinylCacheUri(VinylTargetType target, const std::string& model);

const Engine::Ptr<Engine::Texture>& ClearTexture();  // what a car without vinyls wears; shared

}  // namespace Game::VinylTextureUtils
