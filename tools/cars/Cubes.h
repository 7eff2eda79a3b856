#pragma once

#include <string>

// The surroundings that paint and glass reflect: not the sky that a player sees, but one with more contrast.
namespace Cars {

// Six pictures, <file>_px.png to <file>_nz.png, each with its first row on top, as a cube map is uploaded. They hold
// the root of a quarter of the light, so that lamps may be brighter than white.
void BakeCube(const std::string& place, const std::string& file);

}  // namespace Cars
