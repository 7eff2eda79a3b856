#include "engine/draw/LensFlare.h"

#include <algorithm>
#include <cmath>

namespace Engine {

FIELDS(LensFlare, size, color, (brightness, Set<&LensFlare::SetBrightness>()))

void LensFlare::OnEnabled() {
    if (!mesh) mesh = New<Mesh>();
    MeshRenderer::OnEnabled();
    Rebuild();
}

void LensFlare::SetBrightness(float value) {
    if (value == brightness) return;
    brightness = value;
    if (mesh) Rebuild();
}

void LensFlare::Rebuild() {
    float wide = size * std::sqrt(std::max(brightness, 0.f));
    mesh->vertices.assign(4, Vector3(0));
    mesh->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    mesh->uv2.assign(4, {wide, 0});
    Color seen = color;
    seen.a *= Clamp01(brightness);
    mesh->colors.assign(4, Mesh::Pack(seen));
    mesh->triangles = seen.a > 0 ? std::vector<uint32_t>{0, 1, 2, 0, 2, 3} : std::vector<uint32_t>();
    mesh->Changed();
    mesh->bounds = {Vector3(-wide / 2), Vector3(wide / 2)};
}

}  // namespace Engine
