#include "tools/roads/Skies.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <thread>
#include <vector>

#include "engine/core/Math.h"
#include "tools/roads/Picture.h"
#include "tools/roads/Random.h"

namespace Tools {

using namespace Engine;
using Json = nlohmann::ordered_json;

namespace {

struct SkyLight {
    Vector3 sun, sunColor, haze, top, middle, middleSunward, horizon, horizonSunward, cloudLight, cloudShade;
    float exposure, saturation, glow, clouds, stars, hills;
    int size;
};

SkyLight ReadLight(const std::string& file) {
    Json json = Json::parse(std::ifstream(file), nullptr, true, true);
    auto vector = [](const Json& from) { return Vector3(from.at(0), from.at(1), from.at(2)); };
    const Json& sky = json.at("Sky");
    return {Normalized(vector(json.at("SunDirection"))),
            vector(json.at("SunColor")),
            vector(json.at("Fog")),
            vector(sky.at("top")),
            vector(sky.at("middle")),
            vector(sky.at("middleSunward")),
            vector(sky.at("horizon")),
            vector(sky.at("horizonSunward")),
            vector(sky.at("cloudLight")),
            vector(sky.at("cloudShade")),
            json.at("Exposure").at(0),
            json.at("Exposure").at(1),
            sky.at("glow"),
            sky.at("clouds"),
            sky.at("stars"),
            sky.at("hills"),
            sky.at("size")};
}

// The same curve as Finish in content/shaders/Common.glsl.
Vector3 Finish(Vector3 c, const SkyLight& light) {
    c *= light.exposure;
    float grey = Dot(c, {0.30f, 0.59f, 0.11f});
    for (int i = 0; i < 3; ++i) {
        float v = std::max(0.f, grey + (c[i] - grey) * light.saturation);
        c[i] = std::sqrt(v * (2.51f * v + 0.03f) / (v * (2.43f * v + 0.59f) + 0.14f));
    }
    return c;
}

class Painter {
public:
    explicit Painter(const SkyLight& light) : light(light) {}

    Vector3 At(Vector3 d) const {
        float up = std::max(0.f, d.y), s = std::max(0.f, Dot(d, light.sun));
        float sunward = s * s * s;
        Vector3 horizon = Lerp(light.horizon, light.horizonSunward, sunward);
        Vector3 middle = Lerp(light.middle, light.middleSunward, sunward);
        Vector3 color = Lerp(Lerp(horizon, middle, Smooth(0, 0.22f, up)), light.top, Smooth(0.12f, 0.75f, up));
        float halo = 0.05f * std::pow(s, 8.f) + 0.16f * std::pow(s, 60.f) + 0.6f * std::pow(s, 500.f);
        color += light.sunColor * (halo * light.glow);
        if (light.stars > 0) color += Stars(d) * (light.stars * Smooth(0.03f, 0.3f, d.y));
        color = Clouds(color, d, s);
        color += light.sunColor * (light.glow * 6 * Smooth(0.99978f, 0.99990f, s) * (1 - Cover(d) * 0.8f));
        return Hills(color, d, horizon);
    }

private:
    static Vector2 Dome(Vector3 d) { return Vector2(d.x, d.z) / (std::max(0.f, d.y) + 0.10f); }

    float Density(Vector2 p) const {
        float large = LayeredNoise(p.x * 0.55f + 3, p.y * 0.9f + 1, 40, 3);
        float fine = LayeredNoise(p.x * 1.5f, p.y * 2.2f, 77, 5);
        return Smooth(1 - light.clouds, 1.42f - light.clouds, 0.55f * large + 0.45f * fine + 0.12f);
    }

    float Cover(Vector3 d) const { return d.y <= 0 ? 0 : Density(Dome(d)) * Smooth(0.015f, 0.14f, d.y); }

    // Thin clouds shine through; their edge towards the sun is bright, the far side dark.
    Vector3 Clouds(Vector3 color, Vector3 d, float s) const {
        float cover = Cover(d);
        if (cover <= 0.003f) return color;
        Vector2 p = Dome(d), sun = Dome(light.sun);
        Vector2 way = sun - p;
        way /= std::max(0.3f, std::hypot(way.x, way.y));
        float lit = std::clamp(0.55f + 1.3f * (Density(p) - Density(p + way * 0.22f)), 0.f, 1.f);
        Vector3 cloud = Lerp(light.cloudShade, light.cloudLight, lit) +
                        light.sunColor * (0.22f * std::pow(s, 14.f) * (1 - cover * 0.6f) * light.glow);
        return Lerp(color, cloud, cover * 0.88f);
    }

    Vector3 Stars(Vector3 d) const {
        constexpr float Cells = 130;
        Vector3 a = glm::abs(d);
        int axis = a.x > a.y && a.x > a.z ? 0 : a.y > a.z ? 1 : 2;
        float u = d[(axis + 1) % 3] / a[axis] * Cells, v = d[(axis + 2) % 3] / a[axis] * Cells;
        int cu = static_cast<int>(std::floor(u)), cv = static_cast<int>(std::floor(v));
        Random random(cu * 7919 + cv * 104729 + axis * 31 + (d[axis] > 0) * 17);
        if (!random.Chance(0.085f)) return Vector3(0);
        float x = u - cu - random.Range(0.2f, 0.8f), y = v - cv - random.Range(0.2f, 0.8f);
        float bright = std::pow(random.Unit(), 3.f) + 0.12f, size = 0.045f + 0.06f * bright;
        return Lerp(Vector3(0.8f, 0.9f, 1.2f), Vector3(1.2f, 1, 0.8f), random.Unit()) *
               (bright * Smooth(size * 1.8f, 0, std::hypot(x, y)));
    }

    // Two rows of mountains on the horizon, the nearer one darker; by night with the lights of far towns at their foot.
    Vector3 Hills(Vector3 color, Vector3 d, Vector3 horizon) const {
        if (light.hills <= 0 || d.y > 0.2f) return color;
        float turn = std::atan2(d.x, d.z) / (2 * Pi) + 0.5f;  // 0..1 all the way round
        float flat = std::hypot(d.x, d.z), height = d.y / flat;
        float texel = 2.f / static_cast<float>(light.size);  // any sharper, and ridges are stairs
        for (int row = 0; row < 2; ++row) {
            int periods = row ? 14 : 9;
            float ridge = LayeredNoise(turn * periods, row * 5.3f, 12 + row, 5, periods);
            float top = light.hills * (row ? 0.075f : 0.125f) * std::max(0.f, ridge - 0.17f) * 1.7f;
            float edge = Smooth(top + texel, top - texel, height);
            // Air lies in front of them: the foot fades, the nearer row keeps more of its own dark.
            Vector3 stone = Lerp(color, light.haze * 0.42f, row ? 0.62f : 0.42f);
            stone = Lerp(stone, Lerp(light.haze, horizon, 0.5f), 0.6f * Smooth(top, 0, height));
            color = Lerp(color, stone, edge);
        }
        if (light.stars > 0 && height > 0 && height < 0.012f) {
            int cell = static_cast<int>(turn * 1900), level = static_cast<int>(height * 700);
            Random random(cell * 31 + level * 977);
            float town = Smooth(0.45f, 0.7f, Noise(turn * 40, 0, 3, 40));
            if (random.Chance(0.20f * town))
                color +=
                    Lerp(Vector3(1, 0.72f, 0.36f), Vector3(0.8f, 0.85f, 1), random.Unit()) * random.Range(0.12f, 0.5f);
        }
        return color;
    }

    const SkyLight& light;
};

struct Face {
    const char* name;
    Vector3 forward, right, up;
};
constexpr Face Cube[] = {{"px", {1, 0, 0}, {0, 0, -1}, {0, 1, 0}}, {"nx", {-1, 0, 0}, {0, 0, 1}, {0, 1, 0}},
                         {"py", {0, 1, 0}, {1, 0, 0}, {0, 0, -1}}, {"ny", {0, -1, 0}, {1, 0, 0}, {0, 0, 1}},
                         {"pz", {0, 0, 1}, {1, 0, 0}, {0, 1, 0}},  {"nz", {0, 0, -1}, {-1, 0, 0}, {0, 1, 0}}};

void PaintFace(const SkyLight& light, const Face& face, const std::string& file) {
    Painter painter(light);
    Random grain(face.name[0] * 2 + face.name[1]);
    std::vector<uint8_t> rgb(size_t(light.size) * light.size * 3);
    for (int row = 0; row < light.size; ++row)
        for (int column = 0; column < light.size; ++column) {
            float x = 2 * (column + 0.5f) / light.size - 1, y = 1 - 2 * (row + 0.5f) / light.size;
            Vector3 color = Finish(painter.At(Normalized(face.forward + face.right * x + face.up * y)), light);
            float noise = grain.Unit();  // hides the steps of eight bits in the soft parts
            for (int i = 0; i < 3; ++i)
                rgb[(size_t(row) * light.size + column) * 3 + i] =
                    static_cast<uint8_t>(std::clamp(color[i] * 255 + noise, 0.f, 255.f));
        }
    SavePicture(file, light.size, light.size, rgb);
}

}  // namespace

void MakeSky(const std::string& source) {
    SkyLight light = ReadLight(source);
    std::string name = std::filesystem::path(source).stem().string();
    std::vector<std::thread> threads;
    std::vector<std::string> faults(std::size(Cube));
    for (size_t i = 0; i < std::size(Cube); ++i)
        threads.emplace_back([&, i] {
            try {
                PaintFace(light, Cube[i], "Cubemaps/Sky/" + name + "_" + Cube[i].name + ".png");
            } catch (const std::exception& error) {
                faults[i] = error.what();
            }
        });
    for (auto& thread : threads) thread.join();
    for (auto& fault : faults)
        if (!fault.empty()) throw std::runtime_error(fault);
}

void MakeNoise() {
    constexpr int Size = 256, Periods = 8;
    auto height = [](int x, int y) {
        return LayeredNoise(float(x) * Periods / Size, float(y) * Periods / Size, 5, 5, Periods);
    };
    std::vector<uint8_t> rgb(Size * Size * 3);
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            float here = height(x, y);
            float values[] = {(here - 0.5f) * 1.5f + 0.5f, 0.5f + (height(x + 1, y) - here) * 5,
                              0.5f + (height(x, y + 1) - here) * 5};
            for (int i = 0; i < 3; ++i)
                rgb[((Size - 1 - y) * Size + x) * 3 + i] = static_cast<uint8_t>(std::clamp(values[i], 0.f, 1.f) * 255);
        }
    SavePicture("Textures/Scene/Noise.png", Size, Size, rgb);
}

}  // namespace Tools
