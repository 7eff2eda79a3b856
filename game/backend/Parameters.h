#pragma once

#include <map>
#include <string>

namespace Game {

// What the game's online start asks the program "backend" for, by full name. What was offered last is remembered in
// the database, and in a small file beside it. Throws when the built-in configuration can't be read.
std::map<std::string, std::string> BackendParameters(const std::string& databaseFile);

}  // namespace Game
