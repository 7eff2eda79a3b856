#pragma once

#include "engine/core/ValueTypes.h"
#include "engine/draw/MeshRenderer.h"

namespace Engine {

// The halo of a lamp, with a material like "Effects/Flare". It faces the camera; what stands before it hides it.
class LensFlare : public MeshRenderer {
public:
    float size = 1;  // metres across at a brightness of 1
    Color color{1, 1, 1};
    float Brightness() const { return brightness; }
    void SetBrightness(float value);  // 0: dark; size and light grow with it

    void OnEnabled() override;
    TYPE_OF(LensFlare, MeshRenderer)

private:
    void Rebuild();
    float brightness = 1;
};

}  // namespace Engine
