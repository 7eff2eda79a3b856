#include "game/presentation/GroundLight.h"

namespace Game {

FIELDS(GroundLight, length, nearWidth, farWidth, color)

// Several rows, or the picture would bend along the patch's diagonal.
void GroundLight::OnCreated() {
    constexpr uint32_t Rows = 12;
    mesh = New<Mesh>();
    for (uint32_t row = 0; row <= Rows; ++row) {
        float share = static_cast<float>(row) / Rows, half = Lerp(nearWidth, farWidth, share) / 2;
        for (float side : {-1.f, 1.f}) {
            mesh->vertices.push_back({side * half, 0, (share - 0.5f) * length});
            mesh->normals.push_back(Up);
            mesh->uv.push_back({side * 0.5f + 0.5f, share});
            mesh->colors.push_back(Mesh::Pack(color));
        }
        if (row == Rows) break;
        uint32_t first = 2 * row;
        for (uint32_t corner : {0u, 2u, 1u, 1u, 2u, 3u}) mesh->triangles.push_back(first + corner);
    }
    mesh->Changed();
}

}  // namespace Game
