#include <algorithm>
#include <cmath>

#include "tools/cars/CarModel.h"
#include "tools/cars/Grid.h"
#include "tools/cars/Wheels.h"

// Tyres, brakes and the other parts that every car shares.
namespace Cars {

namespace {

// From the outer bead over the tread to the inner one.
std::vector<Vector2> TyreProfile(float rim, bool full) {
    float h = WheelWidth / 2, r = WheelRadius, wall = r - rim;
    std::vector<Vector2> half =
        full ? std::vector<Vector2>{{rim - 0.003f, h - 0.016f},
                                    {rim + 0.12f * wall, h - 0.004f},
                                    {rim + 0.45f * wall, h},
                                    {rim + 0.75f * wall, h - 0.004f},
                                    {r - 0.008f, h - 0.014f},
                                    {r - 0.001f, h - 0.032f},
                                    {r, h * 0.35f}}
             : std::vector<Vector2>{{rim - 0.003f, h - 0.014f}, {rim + 0.5f * wall, h}, {r - 0.004f, h - 0.020f}};
    std::vector<Vector2> profile = half;
    for (size_t i = half.size(); i-- > 0;) profile.emplace_back(half[i].x, -half[i].y);
    return profile;
}

// Where a point of the profile lies in the tyre's picture: walls below 0.3 and above 0.7, the tread between.
float Across(float radius, float z, float rim) {
    float wall = std::clamp((radius - rim) / (WheelRadius - rim), 0.f, 1.f) * 0.3f;
    float tread = std::clamp(0.5f - z / (WheelWidth - 0.05f), 0.f, 1.f) * 0.4f + 0.3f;
    return std::fabs(z) < WheelWidth / 2 - 0.025f ? tread : z > 0 ? wall : 1 - wall;
}

Vector4 TyreColour(float u, float v) {
    constexpr int grooves = 3, blocks = 60;
    constexpr float slant = 0.012f;
    float grey = 0.14f;
    if (v > 0.3f && v < 0.7f) {
        float across = (v - 0.3f) / 0.4f, groove = across * (grooves + 1);
        bool line = std::fabs(groove - std::round(groove)) < 0.09f && across > 0.08f && across < 0.92f;
        float block = (u + slant * std::fabs(across - 0.5f)) * blocks;
        bool gap = block - std::floor(block) < 0.14f && std::fabs(across - 0.5f) > 0.22f;
        return Vector4(Vector3(line || gap ? 0.08f : 0.29f), 1);  // dusty: it must stand out of the car's shadow
    }
    float wall = std::min(v, 1 - v) / 0.3f;  // 0 at the rim, 1 at the tread
    // Raised letters, twice around, too small to read.
    float turn = std::fmod(u * 2, 1.f), letter = turn * 40;
    bool lettered = turn < 0.28f && wall > 0.52f && wall < 0.72f && letter - std::floor(letter) > 0.3f;
    if (lettered && Noise(static_cast<int>(u * 400), static_cast<int>(wall * 14)) > 0.25f) grey += 0.10f;
    if (std::fabs(wall - 0.82f) < 0.015f || wall < 0.10f) grey -= 0.05f;
    return Vector4(Vector3(grey), 1);
}

}  // namespace

Tools::Model MakeTyre(const std::string& id) {
    Tools::Model model;
    for (bool largest : {false, true})
        for (int detail : {0, 1}) {
            float rim = largest ? LargestRim : SmallestRim;
            auto profile = TyreProfile(rim, detail == 0);
            int steps = detail ? 20 : 48;
            Tools::Mesh mesh;
            AddSheet(
                mesh, Turned(profile, steps), [](Vector3 p) { return Vector3(p.x, p.y, 0); },
                [&](int i, int j) {
                    return Vector2(static_cast<float>(i) / steps, Across(profile[j].x, profile[j].y, rim));
                });
            model.Add({id + "_lod" + std::to_string(detail) + (largest ? "_max" : "_min")}, mesh);
        }
    return model;
}

void DrawTyre(const std::string& folder) {
    Picture still(1024, 128), turning(512, 256);
    still.Draw([&](float u, float v) { return TyreColour(u, v); });
    turning.Draw([&](float u, float v) {
        if (v < 0.5f) return TyreColour(u, 2 * v);
        Vector4 sum(0);
        for (int i = 0; i < 64; ++i) sum += TyreColour((i + 0.5f) / 64, 2 * v - 1) / 64.f;
        return sum;
    });
    still.Save(folder + "/DIF.png");
    turning.Save(folder + "/SPIN.png");
}

namespace {

// `fine` as the garage shows it, otherwise as a race does, behind turning spokes.
Tools::Mesh Brake(bool front, bool fine) {
    const float disc = front ? 0.170f : 0.155f, z = 0.035f;
    const int steps = fine ? 32 : 14;
    Tools::Mesh mesh;
    auto ringed = [&](float radius) {
        return [=](int i, int) { return Vector2(0.48f * radius / 0.175f, static_cast<float>(i) / steps); };
    };
    auto rings = [&](std::vector<Vector2> profile, Vector3 (*outside)(Vector3), float light) {
        AddSheet(
            mesh, Turned(profile, steps), outside, [&](int i, int j) { return ringed(profile[j].x)(i, j); }, light);
    };
    auto ahead = [](Vector3) { return Forward; };
    auto around = [](Vector3 p) { return Vector3(p.x, p.y, 0); };
    if (fine) {
        rings({{disc, z}, {disc * 0.80f, z}, {disc * 0.58f, z}}, ahead, 0.9f);
        rings({{disc, z}, {disc, z - 0.026f}}, around, 0.6f);
        rings({{disc * 0.58f, z}, {disc * 0.54f, z + 0.02f}, {0.02f, z + 0.02f}}, ahead, 0.5f);
    } else {
        rings({{disc, z}, {disc * 0.58f, z}}, ahead, 0.9f);
        rings({{disc * 0.58f, z}, {0.02f, z + 0.02f}}, ahead, 0.5f);
    }

    // The caliper grips the disc ahead of the axle, a quarter of a turn long, the same above and below.
    const float low = disc * 0.64f, high = disc + 0.012f, top = z + 0.036f, bottom = z - 0.05f;
    std::vector<Vector2> section = {{low, bottom},        {low, top - 0.010f},  {low + 0.012f, top},
                                    {high - 0.016f, top}, {high, top - 0.014f}, {high, bottom}};
    if (!fine) section = {{low, bottom}, {low, top}, {high, top}, {high, bottom}};
    const int pieces = fine ? 8 : 4;
    auto at = [&](int i, Vector2 p) {
        float a = Pi + (static_cast<float>(i) / pieces - 0.5f) * 1.35f;
        return Vector3(p.x * std::cos(a), p.x * std::sin(a), p.y);
    };
    auto caliper = [](int, int) { return Vector2(0.75f, 0.5f); };
    Vector3 middle = at(pieces / 2, {(low + high) / 2, z});
    for (size_t k = 0; k + 1 < section.size(); ++k) {
        std::vector<std::vector<Vector3>> rows;
        for (int i = 0; i <= pieces; ++i) rows.push_back({at(i, section[k]), at(i, section[k + 1])});
        Vector3 out = (at(pieces / 2, section[k]) + at(pieces / 2, section[k + 1])) / 2.f - middle;
        AddSheet(mesh, rows, [=](Vector3) { return out; }, caliper);
    }
    const size_t half = section.size() / 2;
    for (int i : {0, pieces}) {
        Vector3 a = at(i, section.front()), b = at(i, section[half - 1]), c = at(i, section[half]),
                d = at(i, section.back());
        Vector3 out = (a + d) / 2.f - middle;
        AddSheet(mesh, {{a, b}, {d, c}}, [=](Vector3) { return Vector3(out.x, out.y, 0); }, caliper, 0.8f);
    }
    return mesh;
}

}  // namespace

Tools::Model MakeBrake(bool front) {
    const std::string name = front ? "breaksFront" : "breaksRear";
    Tools::Model model;
    model.Add({name}, Brake(front, true));
    model.Add({name + "_lod1"}, Brake(front, false));
    return model;
}

Tools::Model MakePlate() {
    constexpr float width = 0.34f, height = 0.17f;
    Tools::Mesh mesh;
    // Read from in front of it, so u runs towards -x.
    auto row = [&](float y) { return std::vector<Vector3>{{width / 2, y, 0}, {-width / 2, y, 0}}; };
    AddSheet(
        mesh, {row(-height / 2), row(height / 2)}, [](Vector3) { return Forward; },
        [](int i, int j) { return Vector2(j, i); });
    Tools::Model model;
    model.Add({"number_F"}, mesh);
    return model;
}

Tools::Model MakeBarrier() {
    constexpr int around = 24, along = 16;
    std::vector<std::vector<Vector3>> rows;
    for (int i = 0; i <= along; ++i) {
        float t = static_cast<float>(i) / along, z = 2.9f - 6.2f * t,
              r = std::pow(std::sin(Pi * (0.06f + 0.80f * t)), 0.6f);
        rows.emplace_back();
        for (int j = 0; j <= around; ++j) {
            float a = Pi * j / around;
            rows.back().emplace_back(std::cos(a) * 1.35f * r, 0.05f + std::sin(a) * 1.55f * r, z);
        }
    }
    Tools::Mesh mesh;
    AddSheet(
        mesh, rows, [](Vector3 p) { return Vector3(p.x, p.y, 0); },
        [](int i, int j) { return Vector2(static_cast<float>(j) / around, 1 - static_cast<float>(i) / along); });
    Tools::Model model;
    model.Add({"splash_effect_body"}, mesh);
    return model;
}

}  // namespace Cars
