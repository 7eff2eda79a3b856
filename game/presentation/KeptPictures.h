#pragma once

#include <string>

#include "engine/draw/Texture.h"
#include "game/Game.h"
#include "game/data/CarData.h"

// Pictures of cars that the game could make again, kept as files so that it needn't. Each stands for one look: when the
// car has changed, or the way in which the game draws it, its old picture isn't found.
namespace Game::KeptPictures {

std::string LookOf(const CarData& car);
std::string FileOf(const std::string& name, const std::string& look);
bool Has(const std::string& name, const std::string& look);
Ptr<Texture> Find(const std::string& name, const std::string& look);  // none when there is no readable one
// In place of those of other looks. A full disk costs a warning only: the picture is made again.
void Keep(const std::string& name, const std::string& look, Texture& picture);
void Forget(const std::string& name);  // of all looks

}  // namespace Game::KeptPictures
