#pragma once

#include <nlohmann/json.hpp>
#include <string>

// The short notation for long regular tables; content/Configuration/README.md tells its forms.
namespace Configuration {

using Json = nlohmann::ordered_json;

// The rows that the given one stands for. Throws std::runtime_error that tells what is wrong.
std::vector<Json> ExpandRow(const Json& row, const Json& templates);

}  // namespace Configuration
