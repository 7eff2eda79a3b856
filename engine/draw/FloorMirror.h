#pragma once

#include <vector>

#include "engine/draw/CameraView.h"
#include "engine/draw/RenderTexture.h"
#include "engine/scene/Component.h"

namespace Engine {

// A polished floor: before the picture is drawn, the scene is drawn mirrored at the height of this object, for the
// floor's _ReflectionTex. The object itself is left out.
class FloorMirror : public Component {
public:
    float share = 0.5f;  // of the picture's size in each direction
    void Draw(const CameraView& view, int width, int height);
    static const std::vector<FloorMirror*>& Running();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(FloorMirror, Component)

private:
    Ptr<RenderTexture> picture;
};

}  // namespace Engine
