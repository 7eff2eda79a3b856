#include "game/presentation/ScreenEffects.h"

#include <algorithm>

#include "engine/draw/FullScreen.h"
#include "engine/draw/Quality.h"

namespace Game {

FIELDS(DirtLens, threshold, dirtPower, dirtTexture)
ENUM_VALUES(GradingQuality, Mobile, Standard)
FIELDS(Grading, quality, amount, look, second, mask, usesDepthMask, depthMaskCurve)
ENUM_VALUES(VignetteMode, Simple, Advanced)
FIELDS(Vignette, mode, intensity, chromaticAberration, axialAberration, blur, blurSpread, blurDistance,
       luminanceDependency)
FIELDS(GausianBlur, blurSize)
FIELDS(BlurForUs, BlurSize, downsample)
FIELDS(ZBuffer, depthLevel)

namespace {
// A curve from 0 to 1 as shaders read it.
Ptr<Texture> Drawn(const AnimationCurve& curve) {
    constexpr int Steps = 256;
    auto picture = New<Texture>(Steps, 1);
    for (int x = 0; x < Steps; ++x) {
        const float value = curve.Evaluate(static_cast<float>(x) / (Steps - 1));
        picture->SetPixel(x, 0, {value, value, value});
    }
    picture->wrap = Wrap::Clamp;
    return picture;
}

Ptr<RenderTexture> Smaller(const RenderTexture& picture, int halvings) {
    return RenderTexture::Temporary(std::max(picture.Width() >> halvings, 1), std::max(picture.Height() >> halvings, 1),
                                    RenderTexture::For::Pictures);
}

void Soften(const Ptr<RenderTexture>& source, RenderTexture& target, float size, Ptr<Engine::Material>& material) {
    constexpr float Step = 0.0025f * 0.5f;  // of the picture
    if (!material) material = New<Engine::Material>("Hidden/GaussianBlur");
    material->Set("_Blur", size * Step);
    Ptr<RenderTexture> down = Smaller(*source, 1), across = Smaller(*source, 1);
    FullScreen::Blit(source, *down, *material, 0);
    FullScreen::Blit(down, *across, *material, 1);
    FullScreen::Blit(across, *down, *material, 0);
    FullScreen::Blit(down, target, *material, 1);
}
}  // namespace

void DirtLens::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    if (!material) material = New<Engine::Material>(SHADER_NAME);
    material->Set("_DirtTex", dirtTexture);
    material->Set("_Threshold", threshold);
    material->Set("_DirtPower", dirtPower);
    FullScreen::Blit(source, target, *material);
}

bool Grading::IsActive() const { return Quality::Grading() && (look || usual || second); }

void Grading::OnEnabled() {
    place = Environment::Current();
    if (place) usual = std::exchange(place->grade, nullptr);
}
void Grading::OnDisabled() {
    if (place) place->grade = std::exchange(usual, nullptr);
}

void Grading::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    if (!material) material = New<Engine::Material>("Hidden/Grading");
    Ptr<Texture> from = look ? look : usual, to = second;
    if (!from) std::swap(from, to);
    material->Set("_GradeTex", from);
    material->Set("_BlendTex", to);
    material->Set("_Blends", static_cast<int>(to != nullptr));
    material->Set("_Fine", static_cast<int>(quality == GradingQuality::Standard));
    material->Set("_Amount", amount);
    material->Set("_MaskTex", mask);
    material->Set("_UsesDepth", static_cast<int>(usesDepthMask));
    if (usesDepthMask) material->Set("_CurveTex", Drawn(depthMaskCurve));
    FullScreen::Blit(source, target, *material);
}

bool Vignette::IsActive() const {
    const bool blurs = mode == VignetteMode::Advanced && (axialAberration > 0 || blur > 0);
    return intensity > 0 || chromaticAberration > 0 || blurs;
}

void Vignette::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    constexpr float Drift = 0.01f;  // of the picture, at full strength
    if (!corners) corners = New<Engine::Material>("Hidden/Vignetting");
    if (!drift) drift = New<Engine::Material>("Hidden/ChromaticAberration");
    drift->Set("_Drift", chromaticAberration * Drift);
    corners->Set("_Intensity", intensity);
    Ptr<RenderTexture> drifted = Smaller(*source, 0);
    FullScreen::Blit(source, *drifted, *drift);
    if (mode == VignetteMode::Simple) return FullScreen::Blit(drifted, target, *corners);
    Ptr<RenderTexture> blurred = Smaller(*source, 1);
    Soften(drifted, *blurred, blurDistance, soft);
    corners->Set("_VignetteTex", Ptr<Texture>(blurred));
    corners->Set("_Blur", blur);
    corners->Set("_Spread", blurSpread);
    corners->Set("_Axial", axialAberration);
    corners->Set("_Luminance", luminanceDependency);
    FullScreen::Blit(drifted, target, *corners, 2);
    corners->Set("_VignetteTex", Ptr<Texture>());  // it goes back to the pool
}

void GausianBlur::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    Soften(source, target, blurSize, material);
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
