#pragma once

#include <string>

#include "tools/cars/Source.h"

namespace Cars {

// The pictures of one car, into its folder: decor, decor_RSG, lights, lights_RSG, shadow.
void DrawCarTextures(const Source& source, const std::string& folder);

// The pictures that all cars share, into their folder.
void DrawCommonTextures(const std::string& folder);

}  // namespace Cars
