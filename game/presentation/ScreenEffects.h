#pragma once

#include "engine/core/AnimationCurve.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "game/Game.h"

// Smaller full-screen effects. A strength of 0 leaves the picture as it is and costs nothing.
namespace Game {

// Dust on the lens, that lights up where the picture is bright.
class DirtLens : public ImageEffect {
public:
    static constexpr const char* SHADER_NAME = "Hidden/ImageEffects/DirtLens";
    float threshold = 0.5f, dirtPower = 0.5f;  // how bright it must be; how strongly the dust shows
    Ptr<Texture> dirtTexture;
    bool IsActive() const override { return threshold > 0 && dirtPower > 0; }
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(DirtLens, ImageEffect)

private:
    Ptr<Engine::Material> material;
};

enum class GradingQuality { Mobile, Standard };  // the second one is finer, and reads each look twice
ENUM(GradingQuality)

// From the drawn colours to those of a look, or from one look to a second. While it is enabled its place has no look of
// its own (Environment::grade): this shows that one, too.
class Grading : public ImageEffect {
public:
    GradingQuality quality = GradingQuality::Mobile;
    float amount = 1;
    Ptr<Texture> look, second;  // no look: that of the place
    Ptr<Texture> mask;          // none: everywhere
    bool usesDepthMask = false;
    AnimationCurve depthMaskCurve = AnimationCurve::Constant(1);  // how much by the distance, from 0 to 100 m
    bool IsActive() const override;
    bool NeedsDepth() const override { return usesDepthMask; }
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(Grading, ImageEffect)

private:
    Ptr<Engine::Material> material;
    Ref<Environment> place;
    Ptr<Texture> usual;  // look of the place
};

enum class VignetteMode { Simple, Advanced };
ENUM(VignetteMode)

// Darker corners, and red and blue that drift apart there, as in a cheap lens. The advanced one isn't sharp either.
class Vignette : public ImageEffect {
public:
    VignetteMode mode = VignetteMode::Simple;
    float intensity = 0.036f, chromaticAberration = 0.2f;
    float axialAberration = 0.5f;        // how blurred red and blue are, everywhere
    float blur = 0, blurSpread = 0.75f;  // of the corners; how far from them it reaches, 1: to the middle
    float blurDistance = 2.5f;           // how wide both are
    float luminanceDependency = 0.25f;   // 1: what is dark stays sharp
    bool IsActive() const override;
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(Vignette, ImageEffect)

private:
    Ptr<Engine::Material> corners, drift, soft;
};

// Soft and even, in all directions.
class GausianBlur : public ImageEffect {
public:
    float blurSize = 0;
    void SetBlurSize(float size) { blurSize = size; }
    bool IsActive() const override { return blurSize > 0; }
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(GausianBlur, ImageEffect)

private:
    Ptr<Engine::Material> material;
};

// The fastest blur: one step down and one across, on a smaller copy.
class BlurForUs : public ImageEffect {
public:
    float BlurSize = 0;  // pixels
    int downsample = 0;
    bool IsActive() const override { return BlurSize > 0; }
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(BlurForUs, ImageEffect)

private:
    Ptr<Engine::Material> blurMaterial;
};

// Shows how far everything is, for whoever tunes effects that use it.
class ZBuffer : public ImageEffect {
public:
    float depthLevel = 0.5f;
    bool NeedsDepth() const override { return true; }
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(ZBuffer, ImageEffect)

private:
    Ptr<Engine::Material> material;
};

}  // namespace Game
