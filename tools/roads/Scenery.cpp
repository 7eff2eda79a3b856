#include "tools/roads/Scenery.h"

#include <algorithm>
#include <cmath>

namespace Tools {

using namespace Engine;

Mesh& Scenery::Get(float along, Level level, const std::string& material) {
    return meshes[{static_cast<int>(std::floor((along - line.First()) / PieceLength)), level, material}];
}

void Scenery::LightUp() {
    constexpr float Reach = 45;
    std::map<std::pair<int, int>, std::vector<Vector3>> near;  // by squares as wide as a lamp reaches
    auto square = [](Vector3 p) { return std::pair(int(std::floor(p.x / Reach)), int(std::floor(p.z / Reach))); };
    for (auto& lamp : lamps) {
        auto [x, z] = square(lamp);
        for (int i = -1; i <= 1; ++i)
            for (int k = -1; k <= 1; ++k) near[{x + i, z + k}].push_back(lamp);
    }
    for (auto& [key, mesh] : meshes) {
        if (key.material.starts_with("Roads/")) continue;  // lights itself, point by point
        if (key.material == "Scene/Ground")
            for (size_t i = 0; i < mesh.positions.size(); ++i) {
                Vector3 point = mesh.positions[i] + Up * 0.1f;
                mesh.uvs[i] = {shadows.Sunlight(point, Shadows::Day, false),
                               shadows.Sunlight(point, Shadows::Evening, false)};
            }
        for (size_t i = 0; i < mesh.positions.size(); ++i) {
            auto found = near.find(square(mesh.positions[i]));
            if (found == near.end()) continue;
            float light = 0;
            for (auto& lamp : found->second) {
                Vector3 way = mesh.positions[i] - lamp;
                float above = std::max(0.f, way.y + 0.5f);  // a lamp shines downwards
                float square = way.x * way.x + way.z * way.z + 0.2f * way.y * way.y + 30 * above * above;
                light += std::max(0.f, 1 / (1 + 0.03f * square) - 0.015f);
            }
            mesh.colors[i].a = std::min(1.f, mesh.colors[i].a + light);
        }
    }
}

Model Scenery::ToModel() const {
    static const char* names[] = {"always", "near", "middle", "far"};
    Model model;
    std::map<int, int> pieces;
    std::map<std::pair<int, Level>, int> levels;
    for (auto& [key, mesh] : meshes) {
        if (mesh.indices.empty()) continue;
        float middle = line.First() + (key.piece + 0.5f) * PieceLength;
        Vector3 origin = line.Surface(middle, 0);
        if (!pieces.contains(key.piece)) {
            std::string number = std::to_string(key.piece);
            Node piece{.name = "piece_" + std::string(number.size() < 2, '0') + number, .position = origin};
            pieces[key.piece] = model.Add(piece);
        }
        auto [level, fresh] = levels.try_emplace({key.piece, key.level}, 0);
        if (fresh) {
            Node node{.name = names[static_cast<int>(key.level)], .parent = pieces[key.piece]};
            level->second = model.Add(node);
        }
        Mesh moved = mesh;
        for (auto& position : moved.positions) position -= origin;
        Node node{.name = key.material.substr(key.material.rfind('/') + 1),
                  .parent = level->second,
                  .material = key.material};
        model.Add(node, std::move(moved));
    }
    return model;
}

}  // namespace Tools
