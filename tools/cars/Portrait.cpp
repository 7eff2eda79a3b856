#include "tools/cars/Portrait.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "tools/cars/Colours.h"
#include "tools/cars/Writer.h"

namespace Cars {

namespace {

constexpr int Size = 256, Fine = 3;  // drawn at three times the size

class Canvas {
public:
    void Draw(const Tools::Mesh& mesh, Vector3 color, bool trim = false) {
        for (size_t i = 0; i < mesh.indices.size(); i += 3) {
            std::array<Vector3, 3> corner;  // pixels and depth
            std::array<Vector3, 3> light;
            for (int k = 0; k < 3; ++k) {
                uint32_t at = mesh.indices[i + k];
                corner[k] = Project(mesh.positions[at]);
                light[k] = (trim ? Vector3(Tone(mesh.uvs[at])) : color) * Shade(mesh.normals[at]);
                if (!trim) light[k] += Shine(mesh.positions[at], mesh.normals[at]);
            }
            Fill(corner, light);
        }
    }
    Picture Shrunk() const {
        Picture picture(Size, Size, Vector4(0));
        for (int y = 0; y < Size * Fine; ++y)
            for (int x = 0; x < Size * Fine; ++x) {
                const Pixel& pixel = pixels[static_cast<size_t>(y) * Size * Fine + x];
                if (pixel.depth < Far) picture.At(x / Fine, y / Fine) += Vector4(pixel.light, 1);
            }
        for (int y = 0; y < Size; ++y)
            for (int x = 0; x < Size; ++x)
                if (Vector4& sum = picture.At(x, y); sum.w > 0)
                    sum = Vector4(glm::min(Vector3(sum) / sum.w, 1.f), sum.w / (Fine * Fine));
        return picture;
    }

private:
    static constexpr float Far = 1e9f;
    struct Pixel {
        float depth = Far;
        Vector3 light{0};
    };
    std::vector<Pixel> pixels = std::vector<Pixel>(static_cast<size_t>(Size) * Fine * Size * Fine);

    // The camera of the studio in the scene "Menu".
    const Vector3 eye{-4.35f, 1.55f, 5.95f};
    const Quaternion turn = AngleAxis(142.7f, Up) * AngleAxis(7.2f, Right);
    const float zoom = 1 / std::tan(35 * DegreesToRadians / 2);

    Vector3 Project(Vector3 p) const {
        Vector3 seen = Inverse(turn) * (p - eye);
        return {(seen.x / seen.z * zoom + 1) * Size * Fine / 2, (seen.y / seen.z * zoom + 1) * Size * Fine / 2, seen.z};
    }
    static float Shade(Vector3 normal) {
        return 0.42f + 0.58f * std::max(0.f, Dot(normal, Normalized({-0.35f, 0.85f, 0.40f})));
    }
    // The sky on the upper edges, and a long lamp along the shoulder.
    Vector3 Shine(Vector3 p, Vector3 normal) const {
        Vector3 view = Normalized(eye - p), mirrored = 2 * Dot(normal, view) * normal - view;
        float edge = std::pow(1 - std::max(Dot(normal, view), 0.f), 4.f);
        float lamp = std::exp(-std::pow((mirrored.y - 0.55f) / 0.10f, 2.f));
        return Vector3(0.30f, 0.33f, 0.38f) * edge + Vector3(0.22f) * lamp;
    }
    static float Tone(Vector2 uv) {
        int swatch = static_cast<int>(uv.y * 4) * 4 + static_cast<int>(uv.x * 4);
        return swatch == Chrome || swatch == Metal || swatch == Alloy || swatch == Mirror ? 0.8f : 0.12f;
    }
    void Fill(const std::array<Vector3, 3>& c, const std::array<Vector3, 3>& light) {
        auto area = [](Vector3 a, Vector3 b, float x, float y) {
            return (b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x);
        };
        float whole = area(c[0], c[1], c[2].x, c[2].y);
        if (std::fabs(whole) < 1e-6f) return;
        auto [left, right] = std::minmax({c[0].x, c[1].x, c[2].x});
        auto [low, high] = std::minmax({c[0].y, c[1].y, c[2].y});
        auto held = [](float v) { return std::clamp(static_cast<int>(v), 0, Size * Fine - 1); };
        for (int y = held(low); y <= held(high); ++y)
            for (int x = held(left); x <= held(right); ++x) {
                float px = x + 0.5f, py = y + 0.5f;
                float a = area(c[1], c[2], px, py) / whole, b = area(c[2], c[0], px, py) / whole, d = 1 - a - b;
                if (a < 0 || b < 0 || d < 0) continue;
                Pixel& pixel = pixels[static_cast<size_t>(y) * Size * Fine + x];
                float depth = a * c[0].z + b * c[1].z + d * c[2].z;
                if (depth < pixel.depth) pixel = {depth, a * light[0] + b * light[1] + d * light[2]};
            }
    }
};

}  // namespace

Picture DrawPortrait(const Tools::Model& car, const Shape& shape, Vector3 paint) {
    Canvas canvas;
    for (auto& node : car.nodes) {
        const std::string& name = node.name;
        bool isBumper = name.starts_with("bumper"),
             isTrim = name.starts_with("exterior") || name.ends_with("_trim_lod0");
        if (node.mesh < 0 || !name.ends_with("_lod0") || name.starts_with("lights_glass")) continue;
        if (isBumper && name.find("_000") == name.npos) continue;  // as the maker sells it
        Vector3 tone = isTrim                                 ? Vector3(0.10f, 0.11f, 0.13f)
                       : name.starts_with("body") || isBumper ? paint
                       : name.starts_with("lights")           ? Vector3(0.75f)
                                                              : Vector3(0.10f, 0.11f, 0.13f);
        canvas.Draw(car.meshes[node.mesh], tone, isTrim);
    }
    const Proportions& s = shape.size;
    for (float z : {shape.frontAxle, shape.rearAxle})
        for (float side : {1.f, -1.f}) {
            float radius = z > 0 ? s.tyreFront : s.tyreRear, out = side * (shape.half - 0.02f);
            Writer tyre, rim;
            tyre.Tube({out - side * 0.22f, radius, z}, {out, radius, z}, radius, 40, 0, true);
            for (int spoke = 0; spoke < 7; ++spoke) {
                float a = 2 * Pi * spoke / 7;
                Vector3 end(0, std::cos(a) * radius * 0.7f, std::sin(a) * radius * 0.7f);
                Vector3 hub(out + side * 0.01f, radius, z);
                rim.Tube(hub, hub + end, 0.026f, 6, 0, false);
            }
            canvas.Draw(tyre.mesh, Vector3(0.10f)), canvas.Draw(rim.mesh, Vector3(0.70f));
        }
    return canvas.Shrunk();
}

}  // namespace Cars
