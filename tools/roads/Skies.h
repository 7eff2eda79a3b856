#pragma once

#include <string>

namespace Tools {

// Bakes Cubemaps/Sky/<name of the light file>_px.png and the five others from the sky colours of a light preset.
// Each picture shows what one sees looking that way with the head upright (for py and ny: forward is below, above).
void MakeSky(const std::string& light);

// Textures/Scene/Noise.png: red soft layers, green and blue their slope, joined at the edges.
void MakeNoise();

}  // namespace Tools
