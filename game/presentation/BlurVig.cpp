#include "game/presentation/BlurVig.h"

#include <algorithm>

#include "engine/core/Log.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/Quality.h"
#include "engine/draw/Screen.h"

using namespace Engine;

namespace Game {

FIELDS(BlurVig, blurSize)

void BlurVig::SetBlurSize(float size) {
    blurSize = size;
    SetEnabled(size > 0 && CheckResources());
}

BlurVig& BlurVig::Of(Camera& camera) {
    auto* blur = camera.Find<BlurVig>();
    return blur ? *blur : camera.Object().Add<BlurVig>();
}

void BlurVig::Warm() {
    constexpr int Side = 6;  // pixels: a driver without a GPU has shaders of its own for sizes of 4, 8, 16 ...
    if (Screen::IsDrawnWhenRead()) return;
    SetBlurSize(1);
    Object().Get<Camera>().Render(
        *RenderTexture::Temporary(Side, Side, RenderTexture::For::Scenes, Quality::Antialiasing()));
    SetBlurSize(0);
}

bool BlurVig::CheckResources() {
    struct Need {
        const char* shader;
        Ptr<Material>& material;
    };
    for (auto& [shader, material] :
         {Need{"Hidden/Vignetting", m_VignetteMaterial}, Need{"Hidden/SeparableBlur", m_SeparableBlurMaterial},
          Need{"Hidden/ChromaticAberration", m_ChromAberrationMaterial}}) {
        if (!material) material = New<Material>(shader);
        if (material->GetShader()) continue;
        Log::Warning(std::string("the blur is off: there is no shader \"") + shader + "\"");
        return false;
    }
    return true;
}

void BlurVig::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    int width = std::max(source->Width() / 2, 1), height = std::max(source->Height() / 2, 1);
    auto half = [&] { return RenderTexture::Temporary(width, height, RenderTexture::For::Pictures); };
    constexpr float Step = 1 / 512.f;  // of the picture's height, at full size
    float across = Step * static_cast<float>(source->Height()) / static_cast<float>(source->Width());

    Ptr<RenderTexture> blurred = half();
    FullScreen::Blit(source, *blurred, *m_ChromAberrationMaterial);
    const Vector4 down(0, blurSize * Step, 0, 0), aside(blurSize * across, 0, 0, 0);
    for (Vector4 offsets : {down, aside, down, aside}) {
        Ptr<RenderTexture> next = half();
        m_SeparableBlurMaterial->Set("offsets", offsets);
        FullScreen::Blit(blurred, *next, *m_SeparableBlurMaterial);
        blurred = next;
    }
    m_VignetteMaterial->Set("_Blur", blurSize);
    m_VignetteMaterial->Set("_Intensity", vignette);
    m_VignetteMaterial->Set("_VignetteTex", Ptr<Texture>(blurred));
    FullScreen::Blit(source, target, *m_VignetteMaterial, 1);
    m_VignetteMaterial->Set("_VignetteTex", Ptr<Texture>());  // it goes back to the pool
}

}  // namespace Game
