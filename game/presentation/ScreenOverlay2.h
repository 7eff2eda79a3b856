#pragma once

#include "engine/draw/Camera.h"
#include "game/Game.h"

namespace Game {

// Lays a colour over the picture of its camera.
class ScreenOverlay2 : public ImageEffect {
public:
    enum class OverlayBlendMode { Additive, ScreenBlend, Multiply, Overlay, AlphaBlend };

    OverlayBlendMode blendMode = OverlayBlendMode::AlphaBlend;
    float intensity = 0;  // 1: by AlphaBlend nothing else can be seen
    Color color{0, 0, 0};
    bool IsActive() const override { return intensity > 0; }
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(ScreenOverlay2, ImageEffect)

private:
    Ptr<Material> overlayMaterial;
};
ENUM(ScreenOverlay2::OverlayBlendMode)

}  // namespace Game
