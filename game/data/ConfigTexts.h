#pragma once

#include <string>

#include "engine/core/Type.h"

// Texts and constants of the configuration.
namespace Game {

struct LocalizationConfig {
    std::string id;
    std::string rus;
    std::string eng;
    TYPE(LocalizationConfig)
};

struct ConstantConfig {
    std::string id;
    std::string value;
    TYPE(ConstantConfig)
};

}  // namespace Game
