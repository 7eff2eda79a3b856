#include <algorithm>
#include <cmath>
#include <stdexcept>

#include "tools/cars/CarModel.h"
#include "tools/cars/Grid.h"
#include "tools/cars/Wheels.h"
#include "tools/common/Keys.h"

namespace Cars {

READ_OPTIONAL_KEYS(RimDesign, spokes, pair, pairHub, widthHub, widthRim, dish, twist, lip, cap, webbed)

RimDesign ReadRim(const std::string& file) {
    const auto json = Tools::ReadJson(file);
    try {
        return json.get<RimDesign>();
    } catch (const std::exception& error) {
        throw std::runtime_error(file + ": " + error.what());
    }
}

namespace {

constexpr float OuterEdge = WheelWidth / 2 - 0.008f;  // z of the rim's outer edge

// Places in the picture "colorMask".
constexpr Vector2 Spokes{0.25f, 0.75f}, Inner{0.75f, 0.75f}, Dark{0.25f, 0.25f}, Dim{0.75f, 0.25f};

auto Painted(Vector2 place) {
    return [place](int, int) { return place; };
}

Vector3 FromAxle(Vector3 p) { return {p.x, p.y, 0}; }
Vector3 ToAxle(Vector3 p) { return {-p.x, -p.y, 0}; }
Vector3 Outwards(Vector3) { return Forward; }
Vector3 Inwards(Vector3) { return -Forward; }

void AddBarrel(Tools::Mesh& mesh, const RimDesign& design, float rim, int steps) {
    float inner = rim - design.lip;
    AddSheet(mesh,
             Turned({{rim + 0.004f, OuterEdge - 0.012f},
                     {rim + 0.001f, OuterEdge - 0.001f},
                     {rim - 0.003f, OuterEdge},
                     {inner, OuterEdge - 0.004f}},
                    steps),
             Outwards, Painted(Inner));
    AddSheet(mesh, Turned({{inner, OuterEdge - 0.004f}, {inner - 0.004f, OuterEdge - 0.02f}}, steps), ToAxle,
             Painted(Inner), 0.8f);
    constexpr float floor = -OuterEdge + 0.03f;
    AddSheet(mesh, Turned({{inner - 0.004f, OuterEdge - 0.02f}, {inner - 0.014f, floor}}, steps), ToAxle, Painted(Dim),
             0.45f);
    AddSheet(mesh, Turned({{inner - 0.014f, floor}, {0.02f, floor}}, steps), Outwards, Painted(Dark), 0.3f);
    // From behind a car its wheels are seen from within, too.
    AddSheet(mesh, Turned({{rim, floor - 0.022f}, {0.02f, floor}}, steps), Inwards, Painted(Dark), 0.3f);
}

struct Station {
    float radius, angle, width, z;
};

// One arm: a broad top with bevelled edges and deep flanks.
void AddArm(Tools::Mesh& mesh, const std::vector<Station>& stations) {
    auto point = [](const Station& s, float across, float down) {
        float a = s.angle * DegreesToRadians;
        Vector3 out(std::cos(a), std::sin(a), 0), side(-out.y, out.x, 0);
        return out * s.radius + side * across + Vector3(0, 0, s.z - down);
    };
    // Across the arm: (share of the half width, how much narrower, how deep).
    struct Corner {
        float share, inset, down;
    };
    auto sheet = [&](Corner left, Corner right, Vector2 colour, float light) {
        std::vector<std::vector<Vector3>> rows;
        for (const Station& s : stations) {
            float half = s.width / 2;
            rows.push_back({point(s, left.share * (half - left.inset), left.down),
                            point(s, right.share * (half - right.inset), right.down)});
        }
        const Station& s = stations[stations.size() / 2];
        float a = s.angle * DegreesToRadians, side = left.share + right.share;
        Vector3 outside = Vector3(-std::sin(a), std::cos(a), 0) * side + Forward * 0.3f;
        AddSheet(mesh, rows, [=](Vector3) { return outside; }, Painted(colour), light);
    };
    constexpr float bevel = 0.004f, deep = 0.034f;
    sheet({-1, bevel, 0}, {1, bevel, 0}, Spokes, 1);
    for (float side : {-1.f, 1.f}) {
        sheet({side, bevel, 0}, {side, 0, bevel}, Spokes, 1);
        sheet({side, 0, bevel}, {side, 0, deep}, Dim, 0.8f);
    }
}

void AddSpokes(Tools::Mesh& mesh, const RimDesign& design, float rim) {
    constexpr int Steps = 6;
    float from = design.cap * 1.1f, to = rim - design.lip + 0.002f;
    for (int spoke = 0; spoke < design.spokes; ++spoke)
        for (int half : {-1, 1}) {
            if (half > 0 && design.pair == 0) continue;
            std::vector<Station> stations;
            for (int i = 0; i <= Steps; ++i) {
                float t = static_cast<float>(i) / Steps;
                float apart = half * (design.pairHub + (design.pair - design.pairHub) * std::pow(t, 0.8f)) / 2;
                // Flares out where it meets the rim.
                float width = design.widthHub + (design.widthRim - design.widthHub) * t + 0.014f * std::pow(t, 8.f);
                float z = OuterEdge - 0.010f - design.dish * std::pow(1 - t, 1.6f);
                stations.push_back(
                    {from + (to - from) * t, 90 + 360.f * spoke / design.spokes + apart + design.twist * t, width, z});
            }
            AddArm(mesh, stations);
        }
}

void AddHub(Tools::Mesh& mesh, const RimDesign& design, int steps) {
    float z = OuterEdge - 0.010f - design.dish, cap = design.cap;
    AddSheet(mesh, Turned({{cap * 2.0f, z - 0.012f}, {cap * 1.7f, z + 0.001f}, {cap * 1.05f, z + 0.003f}}, steps),
             Outwards, Painted(Spokes));
    AddSheet(mesh, Turned({{cap * 2.0f, z - 0.012f}, {cap * 2.0f, z - 0.06f}}, steps), FromAxle, Painted(Dim), 0.7f);
    AddSheet(mesh,
             Turned({{cap * 1.05f, z + 0.003f},
                     {cap, z - 0.002f},
                     {cap * 0.96f, z + 0.006f},
                     {cap * 0.6f, z + 0.010f},
                     {0.0005f, z + 0.011f}},
                    steps),
             Outwards, Painted(Inner));
    for (int bolt = 0; bolt < 5; ++bolt) {
        float a = (90 + 36 + 72 * bolt) * DegreesToRadians;
        Vector3 at(std::cos(a) * cap * 1.42f, std::sin(a) * cap * 1.42f, z + 0.002f);
        auto rows = Turned({{0.0065f, 0}, {0.0060f, 0.006f}, {0.0005f, 0.007f}}, 6);
        for (auto& row : rows)
            for (Vector3& p : row) p += at;
        AddSheet(mesh, rows, Outwards, Painted(Dark), 0.8f);
    }
}

void AddWeb(Tools::Mesh& mesh, const RimDesign& design, float rim) {
    float r = 0.66f * rim, z = OuterEdge - 0.010f - design.dish * 0.15f;
    AddSheet(mesh, Turned({{r - 0.007f, z - 0.02f}, {r - 0.006f, z}, {r + 0.006f, z}, {r + 0.007f, z - 0.02f}}, 40),
             Outwards, Painted(Spokes));
}

}  // namespace

Tools::Model MakeRim(const std::string& id, const RimDesign& design) {
    Tools::Model model;
    for (bool largest : {false, true}) {
        float rim = largest ? LargestRim : SmallestRim;
        std::string size = largest ? "_max" : "_min";
        Tools::Mesh full, simple, blurred;
        AddBarrel(full, design, rim, 36);
        AddSpokes(full, design, rim);
        AddHub(full, design, 20);
        if (design.webbed) AddWeb(full, design, rim);
        AddBarrel(simple, design, rim, 20);
        // A shallow cone in the place of the spokes; its picture shows them turning.
        float edge = rim - design.lip + 0.002f, hub = OuterEdge - 0.010f - design.dish;
        std::vector<Vector2> cone = {
            {edge, OuterEdge - 0.012f}, {edge * 0.5f, hub + design.dish * 0.62f}, {0.0005f, hub}};
        auto rows = Turned(cone, 20);
        AddSheet(blurred, rows, Outwards,
                 [&](int i, int j) { return Vector2(0.5f, 0.5f) + Vector2(rows[i][j].x, rows[i][j].y) / edge * 0.5f; });
        model.Add({id + "_inner_lod0" + size}, full);
        model.Add({id + "_inner_lod2" + size}, simple);
        model.Add({id + "_spoke_lod2" + size}, blurred);
    }
    return model;
}

Picture SpinPicture(const RimDesign& design) {
    constexpr int Size = 256, Fine = 2 * Size;
    const float rim = LargestRim, edge = rim - design.lip + 0.002f;
    Tools::Mesh spokes;
    AddSpokes(spokes, design, rim);
    AddHub(spokes, design, 20);
    if (design.webbed) AddWeb(spokes, design, rim);
    std::vector<uint8_t> covered(Fine * Fine);
    for (size_t t = 0; t < spokes.indices.size(); t += 3) {
        Vector2 p[3], low(9e9f), high(-9e9f);
        for (int i = 0; i < 3; ++i) {
            Vector3 at = spokes.positions[spokes.indices[t + i]];
            p[i] = (Vector2(at.x, at.y) / edge * 0.5f + 0.5f) * static_cast<float>(Fine);
            low = glm::min(low, p[i]), high = glm::max(high, p[i]);
        }
        auto side = [](Vector2 a, Vector2 b, Vector2 q) {
            return (b.x - a.x) * (q.y - a.y) - (b.y - a.y) * (q.x - a.x);
        };
        for (int y = std::max(0, static_cast<int>(low.y)); y <= std::min(Fine - 1, static_cast<int>(high.y)); ++y)
            for (int x = std::max(0, static_cast<int>(low.x)); x <= std::min(Fine - 1, static_cast<int>(high.x)); ++x) {
                Vector2 q(x + 0.5f, y + 0.5f);
                float a = side(p[0], p[1], q), b = side(p[1], p[2], q), c = side(p[2], p[0], q);
                if ((a >= 0 && b >= 0 && c >= 0) || (a <= 0 && b <= 0 && c <= 0)) covered[y * Fine + x] = 1;
            }
    }
    auto at = [&](float radius, float angle) {  // pixels of the fine picture
        int x = static_cast<int>(Fine / 2.f + radius * std::cos(angle)),
            y = static_cast<int>(Fine / 2.f + radius * std::sin(angle));
        return x >= 0 && y >= 0 && x < Fine && y < Fine ? covered[y * Fine + x] : 0;
    };
    Picture picture(Size, Size);
    picture.Draw([&](float u, float v) {
        float x = (u - 0.5f) * Fine, y = (v - 0.5f) * Fine, radius = std::hypot(x, y), angle = std::atan2(y, x);
        if (radius > Fine / 2.f - 1) return Vector4(0, 0, 0, 1);
        int sharp = 0;
        for (float dx : {-0.5f, 0.5f})
            for (float dy : {-0.5f, 0.5f}) sharp += at(std::hypot(x + dx, y + dy), std::atan2(y + dy, x + dx));
        auto blurred = [&](float degrees) {
            float sum = 0;
            constexpr int Samples = 48;
            for (int i = 0; i < Samples; ++i)
                sum += at(radius, angle + ((i + 0.5f) / Samples - 0.5f) * degrees * DegreesToRadians);
            return sum / Samples;
        };
        return Vector4(sharp / 4.f, blurred(30), blurred(360), 1);
    });
    return picture;
}

}  // namespace Cars
