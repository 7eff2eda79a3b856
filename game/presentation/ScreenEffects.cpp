#include "game/presentation/ScreenEffects.h"

#include <algorithm>

#include "engine/draw/FullScreen.h"

namespace Game {

FIELDS(DirtLens, threshold, dirtPower, dirtTexture)
FIELDS(Vignette, intensity, chromaticAberration)
FIELDS(GausianBlur, blurSize)
FIELDS(BlurForUs, BlurSize, downsample)
FIELDS(ZBuffer, depthLevel)

namespace {
Ptr<RenderTexture> Smaller(const RenderTexture& picture, int halvings) {
    return RenderTexture::Temporary(std::max(picture.Width() >> halvings, 1), std::max(picture.Height() >> halvings, 1),
                                    RenderTexture::For::Pictures);
}
}  // namespace

void DirtLens::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    if (!material) material = New<Engine::Material>(SHADER_NAME);
    material->Set("_DirtTex", dirtTexture);
    material->Set("_Threshold", threshold);
    material->Set("_DirtPower", dirtPower);
    FullScreen::Blit(source, target, *material);
}

void Vignette::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    constexpr float Drift = 0.01f;  // of the picture, at full strength
    if (!corners) corners = New<Engine::Material>("Hidden/Vignetting");
    if (!drift) drift = New<Engine::Material>("Hidden/ChromaticAberration");
    drift->Set("_Drift", chromaticAberration * Drift);
    corners->Set("_Intensity", intensity);
    Ptr<RenderTexture> drifted = Smaller(*source, 0);
    FullScreen::Blit(source, *drifted, *drift);
    FullScreen::Blit(drifted, target, *corners);
}

void GausianBlur::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    constexpr float Step = 0.0025f * 0.5f;  // of the picture
    if (!material) material = New<Engine::Material>("Hidden/GaussianBlur");
    material->Set("_Blur", blurSize * Step);
    Ptr<RenderTexture> down = Smaller(*source, 1), across = Smaller(*source, 1);
    FullScreen::Blit(source, *down, *material, 0);
    FullScreen::Blit(down, *across, *material, 1);
    FullScreen::Blit(across, *down, *material, 0);
    FullScreen::Blit(down, target, *material, 1);
}

void BlurForUs::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    if (!blurMaterial) blurMaterial = New<Engine::Material>("Hidden/FastBlur");
    const float size = BlurSize / static_cast<float>(1 << downsample);
    blurMaterial->Set("_Parameter", Vector4(size, -size, 0, 0));
    Ptr<RenderTexture> small = Smaller(*source, downsample), down = Smaller(*source, downsample);
    FullScreen::Blit(source, *small, *blurMaterial, 0);
    FullScreen::Blit(small, *down, *blurMaterial, 1);
    FullScreen::Blit(down, target, *blurMaterial, 2);
}

void ZBuffer::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    if (!material) material = New<Engine::Material>("Custom/ZBuffer");
    material->Set("_DepthLevel", depthLevel);
    FullScreen::Blit(source, target, *material);
}

}  // namespace Game
