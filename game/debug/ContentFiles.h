#pragma once

#include <string>

// What tools make for the game. It goes where people edit the game's sources, and is there at once.
namespace Game::ContentFiles {

// By its name without extension, with its text as JSON. Throws ResourceError where the content can't be
// written.
void Save(const std::string& name, const std::string& json);

}  // namespace Game::ContentFiles
