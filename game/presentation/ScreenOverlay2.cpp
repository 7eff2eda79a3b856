#include "game/presentation/ScreenOverlay2.h"

#include "engine/draw/FullScreen.h"

namespace Game {

ENUM_VALUES(ScreenOverlay2::OverlayBlendMode, Additive, ScreenBlend, Multiply, Overlay, AlphaBlend)
FIELDS(ScreenOverlay2, blendMode, intensity, color)

void ScreenOverlay2::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    if (!overlayMaterial) overlayMaterial = New<Material>("Hidden/ScreenOverlay");
    overlayMaterial->Set("_Intensity", intensity);
    overlayMaterial->Set("_Overlay", color);
    overlayMaterial->Set("_BlendMode", static_cast<float>(blendMode));
    FullScreen::Blit(source, target, *overlayMaterial);
}

}  // namespace Game
