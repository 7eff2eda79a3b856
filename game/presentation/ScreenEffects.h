#pragma once

#include "engine/draw/Camera.h"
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

// Darker corners, and red and blue that drift apart there, as in a cheap lens.
class Vignette : public ImageEffect {
public:
    float intensity = 0.036f, chromaticAberration = 0.2f;
    bool IsActive() const override { return intensity > 0 || chromaticAberration > 0; }
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(Vignette, ImageEffect)

private:
    Ptr<Engine::Material> corners, drift;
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
