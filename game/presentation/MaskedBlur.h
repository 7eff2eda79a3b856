#pragma once

#include "engine/draw/Camera.h"
#include "game/Game.h"

// Full-screen effects that blur a smaller copy of the picture, and mix it in where their mask is white. Intro pictures
// use them: the cars stay sharp, what is around them doesn't.
namespace Game {

class MaskedBlur : public ImageEffect {
public:
    int downsample = 0;  // the copy has a half, a quarter… of the size
    Ptr<Texture> mask;   // none: everywhere
    void Apply(const Ptr<RenderTexture>& source, RenderTexture& target) override;
    TYPE_OF(MaskedBlur, ImageEffect)

protected:
    explicit MaskedBlur(const char* shader) : shaderName(shader) {}
    virtual void Prepare(Material&) {}
    virtual Ptr<RenderTexture> Blur(Ptr<RenderTexture> small) = 0;  // with Pass
    virtual int CombinePass() const { return 3; }
    Ptr<RenderTexture> Pass(const Ptr<RenderTexture>& from, int pass);
    float Fraction() const { return 1 / static_cast<float>(1 << downsample); }
    Ptr<Engine::Material> material;

private:
    const char* shaderName;
};

// As if the camera were focused on what the mask leaves out.
class FakeDof : public MaskedBlur {
public:
    static constexpr const char* SHADER_NAME = "Hidden/ImageEffects/FakeDepthOfFields";
    FakeDof() : MaskedBlur(SHADER_NAME) {}
    float blurSize = 0.5f;  // pixels of the first step
    int blurIterations = 8;
    bool IsActive() const override { return blurSize > 0; }
    TYPE_OF(FakeDof, MaskedBlur)

private:
    void Prepare(Material& material) override;
    Ptr<RenderTexture> Blur(Ptr<RenderTexture> small) override;
};

// As if everything moved in one direction.
class MotionBlur : public MaskedBlur {
public:
    static constexpr const char* SHADER_NAME = "Hidden/ImageEffects/MotionBlur";
    MotionBlur() : MaskedBlur(SHADER_NAME) {}
    float blurSize = 0.5f;
    int blurIterations = 8;
    float angle = 315;     // degrees clockwise from upright
    float depthLevel = 1;  // how far away the blur is strongest: 0 everywhere alike
    bool IsActive() const override { return blurSize > 0; }
    bool NeedsDepth() const override { return true; }
    Vector2 Direction() const;
    TYPE_OF(MotionBlur, MaskedBlur)

private:
    Ptr<RenderTexture> Blur(Ptr<RenderTexture> small) override;
};

// As if the camera rushed towards a point.
class RadialBlur : public MaskedBlur {
public:
    static constexpr const char* SHADER_NAME = "Hidden/ImageEffects/RadialBlur2";
    RadialBlur() : MaskedBlur(SHADER_NAME) {}
    Vector2 offset{0};  // of the point from the middle, in pictures
    float blurStrength = 2, blurWidth = 2;
    int steps = 250;  // reads a pixel: without a GPU a tenth will do
    bool IsActive() const override { return blurWidth > 0 && steps > 0; }
    TYPE_OF(RadialBlur, MaskedBlur)

private:
    Ptr<RenderTexture> Blur(Ptr<RenderTexture> small) override;
    int CombinePass() const override { return 2; }
};

}  // namespace Game
