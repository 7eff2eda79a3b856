#include "tools/cars/Grid.h"

#include <cmath>

namespace Cars {

void AddSheet(Tools::Mesh& mesh, const std::vector<std::vector<Vector3>>& rows,
              const std::function<Vector3(Vector3)>& outside, const std::function<Vector2(int, int)>& uv, float light) {
    auto first = static_cast<uint32_t>(mesh.positions.size());
    int height = static_cast<int>(rows.size()), width = static_cast<int>(rows[0].size());
    bool ring = height > 3 && Distance(rows.front()[width / 2], rows.back()[width / 2]) < 1e-5f;
    // Both sizes of a part must be turned alike, so the whole sheet decides, not each triangle.
    float facing = 0;
    std::vector<Vector3> normals;
    for (int i = 0; i < height; ++i)
        for (int j = 0; j < width; ++j) {
            int above = i + 1 < height ? i + 1 : ring ? 1 : i, below = i ? i - 1 : ring ? height - 2 : 0;
            Vector3 along = rows[above][j] - rows[below][j];
            Vector3 across = rows[i][std::min(j + 1, width - 1)] - rows[i][std::max(j - 1, 0)];
            Vector3 normal = Normalized(Cross(along * 100.f, across * 100.f));
            if (normal == Vector3(0)) normal = normals.empty() ? Forward : normals.back();  // at a pole
            normals.push_back(normal);
            facing += Dot(normal, outside(rows[i][j]));
        }
    for (int i = 0; i < height; ++i)
        for (int j = 0; j < width; ++j)
            mesh.AddVertex(rows[i][j], normals[i * width + j] * (facing < 0 ? -1.f : 1.f), uv(i, j), {1, 1, 1, light});
    for (int i = 0; i + 1 < height; ++i)
        for (int j = 0; j + 1 < width; ++j) {
            uint32_t a = first + i * width + j, b = a + 1, c = a + width + 1, d = a + width;
            if (facing < 0) std::swap(b, d);
            mesh.AddTriangle(a, d, c);
            mesh.AddTriangle(a, c, b);
        }
}

std::vector<std::vector<Vector3>> Turned(const std::vector<Vector2>& profile, int steps) {
    std::vector<std::vector<Vector3>> rows;
    for (int i = 0; i <= steps; ++i) {
        float a = 2 * Pi * (i % steps) / steps;
        rows.emplace_back();
        for (Vector2 p : profile) rows.back().emplace_back(p.x * std::cos(a), p.x * std::sin(a), p.y);
    }
    return rows;
}

}  // namespace Cars
