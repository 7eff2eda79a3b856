#pragma once

#include <cstdint>
#include <string>
#include <vector>

namespace Tools {

// Three bytes a point, the upper row first. Throws when the file can't be written.
void SavePicture(const std::string& file, int width, int height, std::vector<uint8_t>& rgb);

}  // namespace Tools
