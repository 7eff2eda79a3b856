#include "tools/roads/Shadows.h"

#include <algorithm>
#include <cmath>
#include <thread>

#include "tools/common/Keys.h"
#include "tools/roads/Picture.h"
#include "tools/roads/Random.h"

namespace Tools {

using namespace Engine;

Shadows::Shadows(const std::string& lights) {
    const char* names[Times] = {"day", "evening"};
    for (int time = 0; time < Times; ++time) {
        auto sun = ReadJson(lights + "/" + names[time] + ".json").at("SunDirection");
        suns[time] = Normalized({sun.at(0), sun.at(1), sun.at(2)});
    }
}

void Shadows::Add(const Body& body, float reach) {
    Vector3 middle = body.place.origin;
    auto square = [](float v) { return static_cast<int>(std::floor(v / Square)); };
    for (int x = square(middle.x - reach); x <= square(middle.x + reach); ++x)
        for (int z = square(middle.z - reach); z <= square(middle.z + reach); ++z)
            squares[{x, z}].push_back(static_cast<int>(bodies.size()));
    bodies.push_back(body);
}

void Shadows::AddBox(const Placement& place, Vector3 low, Vector3 high) {
    Placement middle = place.Moved((low.x + high.x) / 2, 0, (low.z + high.z) / 2);
    Vector3 half((high.x - low.x) / 2, 0, (high.z - low.z) / 2);
    highest = std::max(highest, place.origin.y + high.y);
    Add({Form::Box, middle, {-half.x, low.y, -half.z}, {half.x, high.y, half.z}, 1}, std::hypot(half.x, half.z));
}

void Shadows::AddPost(Vector3 foot, float height, float below, float above) {
    highest = std::max(highest, foot.y + height);
    Add({Form::Post, {foot}, {below, height, above}, {}, 1}, std::max(below, above) + 0.5f);
}

void Shadows::AddCrown(Vector3 middle, Vector3 radii, float density) {
    highest = std::max(highest, middle.y + radii.y);
    Add({Form::Crown, {middle}, radii, {}, density}, std::max(radii.x, radii.z));
}

void Shadows::AddFronds(Vector3 middle, float radius) {
    highest = std::max(highest, middle.y);
    Add({Form::Fronds, {middle}, {radius, 0, radius}, {}, 1}, radius);
}

float Shadows::Cover(const Body& body, Vector3 point, Vector3 sun, bool fine) {
    Vector3 from = point - body.place.origin;
    if (body.form == Form::Box) {
        Vector3 p(Dot(from, body.place.right), from.y, Dot(from, body.place.forward));
        Vector3 d(Dot(sun, body.place.right), sun.y, Dot(sun, body.place.forward));
        float enter = 0, leave = 1e9f;
        for (int axis = 0; axis < 3; ++axis) {
            float step = std::abs(d[axis]) < 1e-5f ? 1e-5f : d[axis];
            float a = (body.low[axis] - p[axis]) / step, b = (body.high[axis] - p[axis]) / step;
            enter = std::max(enter, std::min(a, b)), leave = std::min(leave, std::max(a, b));
        }
        return enter < leave;
    }
    if (!fine) return 0;
    if (body.form == Form::Post) {
        float flat = sun.x * sun.x + sun.z * sun.z, t = std::max(0.f, -(from.x * sun.x + from.z * sun.z) / flat);
        float height = (from.y + t * sun.y) / body.low.y;
        if (height < 0 || height > 1) return 0;
        float radius = body.low.x + (body.low.z - body.low.x) * height;
        float soft = 0.13f + 0.006f * t;  // half a texel, and more the farther the shadow falls
        float distance = std::hypot(from.x + t * sun.x, from.z + t * sun.z);
        return std::clamp((radius + soft - distance) / (2 * soft), 0.f, 1.f) * std::min(1.f, radius / soft);
    }
    if (body.form == Form::Fronds) return CoverOfFronds(body, from, sun);
    // A crown lets flecks of light through; the fewer, the longer the way through it.
    Vector3 p = from / body.low, d = sun / body.low;
    float a = Dot(d, d), b = Dot(p, d), inside = b * b - a * (Dot(p, p) - 1);
    if (inside <= 0 || b > 0) return 0;
    float t = -b / a, way = std::sqrt(inside / a);
    Vector3 at = from + sun * t;
    float leaves = Noise(at.x * 1.9f + body.place.origin.x, at.z * 1.9f + at.y * 2.3f, 3);
    return std::clamp(way * body.density * (0.25f + 1.6f * leaves), 0.f, 0.94f);
}

float Shadows::CoverOfFronds(const Body& body, Vector3 from, Vector3 sun) {
    constexpr int Count = 11;
    constexpr float AtTrunk = 1.3f, AtTip = 0.3f, Soft = 0.14f, Taken = 0.96f;  // metres wide; the rest shines through
    if (from.y > 0) return 0;
    Vector3 at = from - sun * (from.y / sun.y);
    float turn = std::atan2(at.z, at.x) + body.place.origin.x;  // each palm is turned differently
    float away = std::remainder(turn, 2 * Pi / Count), far = std::hypot(at.x, at.z), radius = body.low.x;
    float along = far * std::cos(away), aside = std::abs(far * std::sin(away));
    float half = (AtTrunk + (AtTip - AtTrunk) * along / radius) / 2;
    auto inside = [](float depth) { return std::clamp(depth / Soft + 0.5f, 0.f, 1.f); };
    return Taken * inside(half - aside) * inside(radius - along);
}

float Shadows::Sunlight(Vector3 point, Vector3 sun, bool fine) const {
    float far = std::min(700.f, (highest - point.y) / sun.y), light = 1;
    float flat = std::hypot(sun.x, sun.z);
    int last = -1;
    std::pair<int, int> before(1 << 30, 0);
    for (float t = 0; t <= far; t += Square * 0.45f / flat) {
        Vector3 at = point + sun * t;
        std::pair square(static_cast<int>(std::floor(at.x / Square)), static_cast<int>(std::floor(at.z / Square)));
        if (square == before) continue;
        before = square;
        auto found = squares.find(square);
        if (found == squares.end()) continue;
        for (int index : found->second) {
            if (index == last) continue;
            float cover = Cover(bodies[index], point, sun, fine);
            if (cover > 0) light *= 1 - cover, last = index;
            if (light < 0.04f) return 0;
        }
    }
    return light;
}

// Evens a channel out over so many neighbours to each side: edges of houses would be drawn as if cut with a knife.
static void Soften(std::vector<uint8_t>& rgb, int channel, int first, int step, int count, int reach) {
    if (reach < 1) return;
    std::vector<int> before(count);
    for (int i = 0; i < count; ++i) before[i] = rgb[size_t(first + i * step) * 3 + channel];
    for (int i = 0; i < count; ++i) {
        int sum = 0;
        for (int j = i - reach; j <= i + reach; ++j) sum += before[std::clamp(j, 0, count - 1)];
        rgb[size_t(first + i * step) * 3 + channel] = static_cast<uint8_t>(sum / (2 * reach + 1));
    }
}

void Shadows::Paint(const RoadLine& line, const std::string& file) const {
    // Strips of 512 m below each other, four texels a metre; Road.glsl reads them back.
    constexpr int Width = 2048, Strip = 80, Strips = 7, Height = Strip * Strips;
    constexpr float Texel = 0.25f, Half = Strip * Texel / 2;
    static_assert(Width * Texel * Strips > RoadLine::Before + 2500 + 700);
    std::vector<uint8_t> rgb(size_t(Width) * Height * 3, 255);
    auto paint = [&](int strip) {
        for (int row = 0; row < Strip; ++row)
            for (int column = 0; column < Width; ++column) {
                float along = line.First() + (strip * Width + column + 0.5f) * Texel,
                      sideways = (row + 0.5f) * Texel - Half;
                if (along > line.Last()) continue;
                Vector3 point = line.Surface(along, sideways) + Up * 0.05f;
                for (int i = 0; i < Times; ++i) {
                    float light = 0;
                    for (float aside : {-0.006f, 0.006f}) {  // the sun is no point
                        Vector3 sun = Normalized(suns[i] + Vector3(suns[i].z, 0.4f, -suns[i].x) * aside);
                        light += Sunlight(point, sun, true) / 2;
                    }
                    rgb[(size_t(Height - 1 - strip * Strip - row) * Width + column) * 3 + i] =
                        static_cast<uint8_t>(light * 255);
                }
            }
    };
    std::vector<std::thread> threads;
    for (int strip = 0; strip < Strips; ++strip) threads.emplace_back(paint, strip);
    for (auto& thread : threads) thread.join();
    constexpr int Reach[Times] = {0, 3};  // a low sun throws them far
    for (int time = 0; time < Times; ++time)
        for (int again : {0, 1}) {
            for (int row = 0; row < Height; ++row) Soften(rgb, time, row * Width, 1, Width, Reach[time]);
            for (int strip = 0; strip < Strips; ++strip)
                for (int column = 0; column < Width; ++column)
                    Soften(rgb, time, strip * Strip * Width + column, Width, Strip, Reach[time] - again);
        }
    SavePicture(file, Width, Height, rgb);
}

}  // namespace Tools
