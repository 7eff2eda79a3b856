#include "game/presentation/CubemapConverter.h"

#include <algorithm>
#include <cmath>

namespace Game::CubemapConverter {

namespace {

// Where a direction lies on the cross, in faces from its lower left corner.
Vector2 OnCross(Vector3 direction) {
    const Vector3 size = glm::abs(direction);
    const float most = std::max({size.x, size.y, size.z});
    const float x = -direction.x / most, y = direction.y / most, z = -direction.z / most;
    const float s = (x + 1) / 2, v = (y + 1) / 2, u = (z + 1) / 2;
    if (size.x == most) return x > 0 ? Vector2(3 - u, 1 + v) : Vector2(u, 1 + v);
    if (size.y == most) return y > 0 ? Vector2(1 + s, 3 - u) : Vector2(1 + s, u);
    return z > 0 ? Vector2(1 + s, 1 + v) : Vector2(4 - s, 1 + v);
}

}  // namespace

std::string ConvertToEquirectangular(Texture& cross, int width, int height) {
    Texture round(width, height);
    const Vector2 face(static_cast<float>(cross.Width()) / 4, static_cast<float>(cross.Height()) / 3);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x) {
            const float turn = static_cast<float>(x) / static_cast<float>(width) * 2 * Pi;
            const float down = (1 - static_cast<float>(y) / static_cast<float>(height)) * Pi;
            const Vector3 direction(std::sin(turn) * std::sin(down), std::cos(down), std::cos(turn) * std::sin(down));
            const Vector2 at = OnCross(direction) * face;
            const int column = std::clamp(static_cast<int>(at.x), 0, cross.Width() - 1);
            const int row = std::clamp(static_cast<int>(at.y), 0, cross.Height() - 1);
            round.SetPixel(x, y, cross.GetPixel(column, row));
        }
    return Png::Encode(round);
}

}  // namespace Game::CubemapConverter
