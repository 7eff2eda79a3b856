#include "tools/cars/Cubes.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <map>
#include <stdexcept>

#include "tools/cars/Picture.h"

namespace Cars {

namespace {

float Soft(float from, float to, float x) {
    float t = std::clamp((x - from) / (to - from), 0.f, 1.f);
    return t * t * (3 - 2 * t);
}

struct Sky {
    Vector3 sun, light;             // towards the sun; its colour
    Vector3 top, middle, horizon;   // by height
    Vector3 middleSun, horizonSun;  // the same on the sun's side
    Vector3 ground;
    float band;     // how much brighter the horizon mirrors than it looks
    float windows;  // share that is lit
    int lamps;      // street lamps overhead
};

const std::map<std::string, Sky> skies = {
    {"Day",
     {{-0.55f, 0.75f, 0.45f},
      {3.3f, 2.85f, 2.15f},
      {0.04f, 0.19f, 0.62f},
      {0.16f, 0.42f, 0.92f},
      {0.56f, 0.76f, 0.98f},
      {0.28f, 0.54f, 0.95f},
      {0.80f, 0.90f, 0.98f},
      {0.05f, 0.05f, 0.05f},
      1.7f,
      0,
      0}},
    {"Evening",
     {{-0.42f, 0.155f, 0.90f},
      {3.4f, 1.55f, 0.62f},
      {0.055f, 0.10f, 0.27f},
      {0.20f, 0.20f, 0.40f},
      {0.46f, 0.30f, 0.38f},
      {0.62f, 0.36f, 0.34f},
      {1.65f, 0.62f, 0.20f},
      {0.018f, 0.014f, 0.016f},
      2.3f,
      0.26f,
      0}},
    {"Night",
     {{0.5f, 0.55f, 0.6f},
      {0.16f, 0.20f, 0.34f},
      {0.006f, 0.010f, 0.030f},
      {0.016f, 0.024f, 0.060f},
      {0.050f, 0.050f, 0.095f},
      {0.016f, 0.024f, 0.060f},
      {0.17f, 0.085f, 0.075f},
      {0.006f, 0.005f, 0.007f},
      2.5f,
      0.48f,
      6}},
};

Vector3 Mix(Vector3 a, Vector3 b, float t) { return a + (b - a) * t; }

// Long streaks overhead, lit from below by a low sun: they give a hood something to mirror.
float Clouds(Vector3 d) {
    float x = d.x / (d.y + 0.12f), z = d.z / (d.y + 0.12f), sum = 0;
    for (float scale = 1, weight = 0.6f; scale < 9; scale *= 2.3f, weight *= 0.5f)
        sum += weight * std::sin(scale * (1.9f * x + 0.55f * z) + 1.7f * std::sin(scale * 0.8f * z + scale));
    return Soft(0.05f, 0.75f, sum) * Soft(0.10f, 0.35f, d.y);
}

Vector3 Outside(const Sky& sky, Vector3 d, bool isTown = true) {
    Vector3 sun = Normalized(sky.sun);
    float s = std::max(Dot(d, sun), 0.f);
    Vector3 level = Normalized({d.x, 0, d.z}), sunLevel = Normalized({sun.x, 0, sun.z});
    float towards = std::pow(std::max(Dot(level, sunLevel), 0.f), 3.f);
    Vector3 horizon = Mix(sky.horizon, sky.horizonSun, towards), middle = Mix(sky.middle, sky.middleSun, towards);
    Vector3 c = Mix(horizon, middle, Soft(0, 0.22f, d.y));
    c = Mix(c, sky.top, Soft(0.12f, 0.75f, d.y));
    c += sky.light * (0.05f * std::pow(s, 8.f) + 0.16f * std::pow(s, 60.f) + 0.6f * std::pow(s, 500.f));
    c += (horizon * 0.55f + sky.light * 0.10f) * Clouds(d);
    float band = std::exp(-std::pow((d.y - 0.13f) / 0.07f, 2.f));
    c *= 1 + (sky.band - 1) * band;

    // Houses or hills all around, lower towards the sun, where the road runs. Soft, or they would look like dirt on the
    // paint.
    float turn = std::atan2(d.x, d.z) / (2 * Pi) * 22 + 11, near = turn - std::floor(turn);
    int house = static_cast<int>(std::floor(turn));
    auto roof = [isTown](int i) { return (isTown ? 0.03f : 0.05f) + 0.07f * Noise(i % 22, isTown ? 3 : 8); };
    float height =
        (roof(house) + (roof(house + 1) - roof(house)) * Soft(isTown ? 0.8f : 0, 1, near)) * (1 - 0.75f * towards);
    float wall = Soft(height + 0.03f, height - 0.03f, d.y);
    Vector3 front = sky.top * 0.35f + sky.ground;
    front += isTown ? Vector3(0.9f, 0.6f, 0.28f) * 0.25f * sky.windows : sky.light * Vector3(0.02f, 0.035f, 0.01f);
    c = Mix(c, front, wall);
    c = Mix(c, sky.ground * (1 + 1.5f * towards), Soft(0.02f, -0.05f, d.y));
    for (int i = 0; isTown && i < sky.lamps; ++i) {
        float side = i % 2 ? 1.f : -1.f, ahead = (i / 2 - 1) * 1.6f + 0.3f * side;
        Vector3 lamp = Normalized({side * 0.8f, 1, ahead});
        c += Vector3(3.6f, 2.5f, 1.4f) * Soft(0.985f, 0.997f, Dot(d, lamp));
    }
    return c;
}

// A hood and a roof mirror whole what stands low behind them. On a car that is looked at it is dim there and nearly
// grey, or the car seems to have two colours; what shines on edges and curves hangs higher.
Vector3 Subdued(Vector3 c, Vector3 d) {
    float high = Soft(0.25f, 0.6f, d.y), limit = 0.6f + 1.4f * high;
    c = Mix(Vector3(Dot(c, {0.3f, 0.5f, 0.2f})), c, 0.2f + 0.8f * high);
    return c * (limit / std::hypot(limit, std::max({c.r, c.g, c.b})));
}

// Two long lights, hung high on both sides of a car. They fade out slowly: with sharper edges, or with a bright one
// right above, a round bonnet shows a ring or a white plate.
float SoftLights(Vector3 d) {
    if (d.y <= 0) return 0;
    float across = std::fabs(d.x / d.y) - 1.1f;  // on a ceiling one unit above
    return std::exp(-7 * across * across) * Soft(0.1f, 0.5f, d.y);
}

// A dark hall with a warm wall and a cool one.
Vector3 Garage(Vector3 d) {
    Vector3 c = Mix({0.030f, 0.032f, 0.038f}, {0.05f, 0.05f, 0.055f}, Soft(-0.2f, 0.8f, d.y));
    c += Vector3(1.35f, 1.32f, 1.27f) * SoftLights(d);  // nothing between them, or black paint is grey
    float wall = std::exp(-std::pow((d.y - 0.16f) / 0.11f, 2.f));
    c += Vector3(0.95f, 0.40f, 0.12f) * wall * Soft(-0.1f, 0.9f, -d.z) * 0.9f;
    c += Vector3(0.16f, 0.34f, 0.75f) * wall * Soft(0.0f, 0.9f, d.z) * 0.8f;
    c += Vector3(0.30f, 0.32f, 0.36f) * std::exp(-std::pow((d.y - 0.05f) / 0.02f, 2.f)) * 0.6f;
    return Mix(Subdued(c, d), {0.016f, 0.016f, 0.018f}, Soft(0.0f, -0.08f, d.y));
}

// The terrace of the menu: the evening, with a photographer's lights. His are the brighter ones: clouds would be spots.
Vector3 Lookout(Vector3 d) {
    Vector3 sky = Outside(skies.at("Evening"), d) * (1 - 0.65f * Soft(0.3f, 0.7f, d.y));
    return Subdued(sky + Vector3(0.9f, 0.78f, 0.7f) * SoftLights(d), d);
}

// For matte paint: only soft light from above, the same wherever the car stands.
Vector3 Mate(Vector3 d) {
    float up = Soft(-0.25f, 0.9f, d.y), side = std::exp(-std::pow((d.y - 0.18f) / 0.25f, 2.f));
    return Vector3(0.10f) + Vector3(0.85f) * up + Vector3(0.35f) * side;
}

// The direction that a cube map reads at a place of a face; t counts from the top.
Vector3 Direction(int face, float s, float t) {
    float a = 2 * s - 1, b = 2 * t - 1;
    const Vector3 directions[] = {{1, -b, -a}, {-1, -b, a}, {a, 1, b}, {a, -1, -b}, {a, -b, 1}, {-a, -b, -1}};
    return Normalized(directions[face]);
}

}  // namespace

void BakeCube(const std::string& place, const std::string& file) {
    std::function<Vector3(Vector3)> light;
    const std::string hills = "Hills";
    const bool isTown = !place.starts_with(hills);
    if (auto sky = skies.find(isTown ? place : place.substr(hills.size())); sky != skies.end())
        light = [&sky = sky->second, isTown](Vector3 d) { return Outside(sky, d, isTown); };
    else if (place == "Garage")
        light = Garage;
    else if (place == "Lookout")
        light = Lookout;
    else if (place == "MateCubemap")
        light = Mate;
    else
        throw std::runtime_error("no surroundings are called " + place);
    const int size = place == "MateCubemap" ? 32 : 256;
    const char* names[] = {"px", "nx", "py", "ny", "pz", "nz"};
    for (int face = 0; face < 6; ++face) {
        Picture picture(size, size);
        picture.Draw([&](float u, float v) {
            Vector3 sum(0);
            for (float dx : {-0.25f, 0.25f})  // four samples a pixel
                for (float dy : {-0.25f, 0.25f}) sum += light(Direction(face, u + dx / size, 1 - v + dy / size)) / 4.f;
            return Vector4(glm::sqrt(glm::max(sum, 0.f) / 4.f), 1);
        });
        picture.Save(file + "_" + names[face] + ".png");
    }
}

}  // namespace Cars
