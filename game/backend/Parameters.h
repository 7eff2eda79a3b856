#pragma once

#include <map>
#include <string>

namespace Game {

// What the game's online start asks the program "backend" for, by full name. Throws when the built-in configuration
// can't be read.
std::map<std::string, std::string> BackendParameters();

}  // namespace Game
