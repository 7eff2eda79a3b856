#include "game/presentation/MaskedBlur.h"

#include <algorithm>
#include <cmath>

#include "engine/draw/FullScreen.h"

namespace Game {

FIELDS(MaskedBlur, downsample, mask)
FIELDS(FakeDof, blurSize, blurIterations)
FIELDS(MotionBlur, blurSize, blurIterations, angle, depthLevel)
FIELDS(RadialBlur, offset, blurStrength, blurWidth, steps)

Ptr<RenderTexture> MaskedBlur::Pass(const Ptr<RenderTexture>& from, int pass) {
    Ptr<RenderTexture> to = RenderTexture::Temporary(from->Width(), from->Height(), RenderTexture::For::Pictures);
    FullScreen::Blit(from, *to, *material, pass);
    return to;
}

void MaskedBlur::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    if (!material) material = New<Engine::Material>(shaderName);
    Prepare(*material);
    Ptr<RenderTexture> small =
        RenderTexture::Temporary(std::max(source->Width() >> downsample, 1),
                                 std::max(source->Height() >> downsample, 1), RenderTexture::For::Pictures);
    FullScreen::Blit(source, *small, *material);
    Ptr<RenderTexture> blurred = Blur(small);
    material->Set("_CombTex", Ptr<Texture>(source));
    material->Set("_MaskTex", mask);
    FullScreen::Blit(blurred, target, *material, CombinePass());
    material->Set("_CombTex", Ptr<Texture>());  // it goes back to the pool
}

void FakeDof::Prepare(Material& material) {
    const float size = blurSize * Fraction();
    material.Set("_Parameter", Vector4(size, -size, 0, 0));
}

Ptr<RenderTexture> FakeDof::Blur(Ptr<RenderTexture> small) {
    for (int i = 0; i < blurIterations; ++i) {
        const float size = blurSize * Fraction() + static_cast<float>(i);
        material->Set("_Parameter", Vector4(size, -size, 0, 0));
        small = Pass(Pass(small, 1), 2);
    }
    return small;
}

Vector2 MotionBlur::Direction() const {
    return {std::sin(angle * DegreesToRadians), std::cos(angle * DegreesToRadians)};
}

Ptr<RenderTexture> MotionBlur::Blur(Ptr<RenderTexture> small) {
    material->Set("_DepthLevel", depthLevel);
    for (int i = 0; i < blurIterations; ++i) {
        const Vector2 step = Direction() * (blurSize * Fraction() + static_cast<float>(i));
        material->Set("_Parameter", Vector4(step, 0, 0));
        small = Pass(small, 1);
    }
    return small;
}

Ptr<RenderTexture> RadialBlur::Blur(Ptr<RenderTexture> small) {
    material->Set("_X", offset.x);
    material->Set("_Y", offset.y);
    material->Set("_BlurStrength", blurStrength);
    material->Set("_BlurWidth", blurWidth);
    material->Set("_Steps", steps);
    return Pass(small, 1);
}

}  // namespace Game
