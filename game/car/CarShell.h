#pragma once

#include <map>
#include <string>

#include "engine/draw/Mesh.h"
#include "game/data/CarData.h"

// The body of a car and its trim come without bumpers; a car's record says which ones it has.
namespace Game::CarShell {

using Meshes = std::map<std::string, Ptr<Mesh>>;

// `part` is "body" or "exterior": one mesh of it with both bumpers, shared by all cars that look the same. A bumper
// that the model doesn't have is the maker's own. None when the model has no such part.
Ptr<Mesh> Find(const CarData& car, const Meshes& model, const std::string& part, int lod);

}  // namespace Game::CarShell
