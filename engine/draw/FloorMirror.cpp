#include "engine/draw/FloorMirror.h"

#include <algorithm>

#include "engine/draw/Material.h"
#include "engine/draw/Quality.h"
#include "engine/draw/SceneRenderer.h"

namespace Engine {

FIELDS(FloorMirror, share)

namespace {
std::vector<FloorMirror*> mirrors;
}

const std::vector<FloorMirror*>& FloorMirror::Running() { return mirrors; }
void FloorMirror::OnEnabled() { mirrors.push_back(this); }
void FloorMirror::OnDisabled() {
    std::erase(mirrors, this);
    picture = nullptr;
    Material::SetGlobal("_ReflectionTex", Ptr<Texture>());
}

void FloorMirror::Draw(const CameraView& view, int width, int height) {
    auto size = [this](int full) { return std::max(1, static_cast<int>(static_cast<float>(full) * share)); };
    // Thin bars of a car that drives by would blink in so small a picture. Without a GPU smoothing costs too much.
    const int samples = Quality::HasGpu() ? 4 : 0;
    if (!picture) picture = New<RenderTexture>(size(width), size(height), samples);
    picture->Resize(size(width), size(height));
    picture->Clear({0, 0, 0});
    CameraView mirrored = view;
    mirrored.MirrorAt(Object().Position().y);
    mirrored.without = &Object();
    {
        Target target(*picture);
        SceneRenderer::Draw(mirrored);
    }
    Material::SetGlobal("_ReflectionTex", Ptr<Texture>(picture));
}

}  // namespace Engine
