#pragma once

#include <string>

#include "engine/draw/Texture.h"
#include "game/Game.h"

// Pictures made and changed pixel by pixel. Pixel 0, 0 is the lower left one. New ones reach the graphics card when
// they are first drawn.
namespace Game::TextureUtils {

enum class ImageFilterMode { Nearest, Biliner, Average };

Ptr<Texture> CreateTexture(int width, int height, Color color, bool mipmap = false);
// A picture of the game; a small magenta one, with a warning, when there is none of that name. A copy can be changed.
Ptr<Texture> LoadTexture(const std::string& name, Wrap wrapMode, bool copy = false);

// Lays the second over the first by its alpha, with its lower left corner at x, y; only within the crop rectangle.
// The caller applies the changes.
void MergeTexture(const Ptr<Texture>& base, const Ptr<Texture>& composite, Rect cropRect, int x, int y);
void MergeTexture(const Ptr<Texture>& base, const Ptr<Texture>& composite, int x, int y);
Ptr<Texture> InvertAlpha(Texture& texture);
Ptr<Texture> FlipYTexture(Texture& texture);  // top to bottom
Ptr<Texture> FlipXTexture(Texture& texture);  // left to right

Ptr<Texture> ResizeTextureCPU(Texture& source, ImageFilterMode filterMode, float scale);
Ptr<Texture> ResizeTextureGPU(const Ptr<Texture>& source, float scale);
void Point(Texture& texture, int newWidth, int newHeight);     // in place, hard pixels
void Bilinear(Texture& texture, int newWidth, int newHeight);  // in place, soft ones

// The base drawn by a shader that reads the other texture as _CombTex.
Ptr<Texture> MergeTextureBlit(const Ptr<Texture>& base, const Ptr<Texture>& combine, const std::string& shaderName);
// Clear, with a black block where the rectangle (0..1) lies.
Ptr<Texture> CreateMask(float width, float height, Rect maskUVRect, float ratio);

}  // namespace Game::TextureUtils
