#pragma once

#include "engine/draw/Material.h"

namespace Engine {

class RenderTexture;

// Draws over the whole of what is drawn into now.
namespace FullScreen {
void Copy(Texture& source);                         // stretched
void Draw(const Material& material, int pass = 0);  // with the material's own textures
// A texture through a material's pass into another; the source is the pass's _MainTex.
void Blit(const Ptr<Texture>& source, RenderTexture& target, Material& material, int pass = 0);
}  // namespace FullScreen

// For whoever draws with a pass by hand: its program, blending, depth and values.
void BeginPass(const Shader::Pass& pass, bool mirrored = false);

}  // namespace Engine
