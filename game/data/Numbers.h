#pragma once

#include <string_view>

// Numbers written as texts in the configuration. Blanks around them don't count; the decimal sign is a point.
namespace Game {

int ParseInt(std::string_view text);                         // throws FormatError for anything else than an integer
float ParseFloatOr(std::string_view text, float otherwise);  // the whole text must be a number

std::string_view Trim(std::string_view text);

}  // namespace Game
