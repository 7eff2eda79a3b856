#pragma once

#include <map>
#include <string>

namespace Game {

// What the game's online start asks the program "backend" for, by full name. The database file remembers the rules that
// were offered. Throws when the built-in configuration can't be read.
std::map<std::string, std::string> BackendParameters(const std::string& databaseFile);

void EndOffer(const std::string& databaseFile);  // when the program ends: started again at once, it offers the same

}  // namespace Game
