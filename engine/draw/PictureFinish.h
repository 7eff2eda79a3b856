#pragma once

#include "engine/draw/RenderTexture.h"

namespace Engine {

// The last step of a 3D picture: softens its edges while nothing else does, gives it the colours of its place
// (Environment::grade), and stretches it. Quality switches both.
namespace PictureFinish {
void Show(const Ptr<RenderTexture>& picture, RenderTexture& target);
}

}  // namespace Engine
