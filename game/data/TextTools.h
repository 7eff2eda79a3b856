#pragma once

#include <string>
#include <string_view>

#include "engine/core/List.h"

// Texts of the configuration. Blanks around numbers don't count; the decimal sign is a point.
namespace Game {

int ParseInt(std::string_view text);                         // throws FormatError for anything else than an integer
float ParseFloatOr(std::string_view text, float otherwise);  // the whole text must be a number

std::string_view Trim(std::string_view text);
Engine::List<std::string> Split(std::string_view text, char separator);  // pieces as they stand, at least one
std::string ToLower(std::string_view text);                              // letters A to Z

}  // namespace Game
