#pragma once

#include <string>

#include "engine/core/Type.h"

namespace Game::MD5HashGenerator {

// A digest of everything that a value holds, as 32 capital digits: equal content, equal key. Empty, with a line in the
// log, when the value can't be written.
std::string GenerateKey(Engine::ValueRef value);  // throws for none

}  // namespace Game::MD5HashGenerator
