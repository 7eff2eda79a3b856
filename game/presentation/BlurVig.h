#pragma once

#include "engine/draw/Camera.h"

namespace Game {

// Blurs the picture of its camera, most at the corners, behind an open panel. A size of 0 switches it off.
class BlurVig : public Engine::ImageEffect {
public:
    static BlurVig& Of(Engine::Camera& camera);  // which gets one, if it has none
    void Warm();                                 // the driver builds its shaders now, not when it begins
    float BlurSize() const { return blurSize; }
    void SetBlurSize(float size);  // 0 to 1
    float vignette = 0;            // how much darker the corners are, 0 to 1

    void OnCreated() override { SetBlurSize(blurSize); }
    void OnDisabled() override { SetBlurSize(0); }  // with its camera, too: the panel isn't there next time
    void Apply(const Engine::Ptr<Engine::RenderTexture>& source, Engine::RenderTexture& target) override;
    TYPE_OF(BlurVig, Engine::ImageEffect)

private:
    bool CheckResources();
    float blurSize = 0;
    Engine::Ptr<Engine::Material> m_VignetteMaterial, m_SeparableBlurMaterial, m_ChromAberrationMaterial;
};

}  // namespace Game
