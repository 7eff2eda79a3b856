#include "game/presentation/ScreenOverlay2.h"

#include "engine/draw/FullScreen.h"

namespace Game {

FIELDS(ScreenOverlay2, intensity, color)

void ScreenOverlay2::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    if (!overlayMaterial) overlayMaterial = New<Material>("Hidden/ScreenOverlay");
    overlayMaterial->Set("_Intensity", intensity);
    overlayMaterial->Set("_Overlay", color);
    FullScreen::Blit(source, target, *overlayMaterial);
}

}  // namespace Game
