#pragma once

#include "engine/draw/Camera.h"
#include "game/Game.h"

namespace Game {

// Covers the picture of its camera with a colour.
class ScreenOverlay2 : public ImageEffect {
public:
    float intensity = 0;  // 1: nothing else can be seen
    Color color{0, 0, 0};
    bool IsActive() const override { return intensity > 0; }
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(ScreenOverlay2, ImageEffect)

private:
    Ptr<Material> overlayMaterial;
};

}  // namespace Game
