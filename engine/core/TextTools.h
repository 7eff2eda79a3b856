#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/core/List.h"

// Texts as data files hold them. Blanks around numbers don't count; the decimal sign is a point.
namespace Engine {

int ParseInt(std::string_view text);                         // throws FormatError for anything else than an integer
float ParseFloatOr(std::string_view text, float otherwise);  // the whole text must be a number

std::string_view Trim(std::string_view text);
List<std::string> Split(std::string_view text, char separator);  // pieces as they stand, at least one
std::string ToLower(std::string_view text);                      // letters A to Z
std::string ToUpper(std::string_view text);                      // of the Latin and the Russian alphabet

// Finds the leftmost place where the pattern fits and returns what its words took, or none. Words in a pattern:
// A letters (also _ and the other signs between Z and a), 9 digits, N both; each takes all it can, maybe nothing.
std::optional<List<std::string>> Match(std::string_view text, std::string_view pattern);

}  // namespace Engine
