#include "tools/cars/Textures.h"

#include <algorithm>
#include <cmath>

#include "tools/cars/CarModel.h"
#include "tools/cars/Colours.h"
#include "tools/cars/Picture.h"
#include "tools/cars/Shape.h"

namespace Cars {

namespace {

struct Swatch {
    int place;
    uint32_t color;  // rrggbb
    float reflecting, gloss, glow;
};

const Swatch trims[] = {
    {Plastic, 0x1C1E21, 0, 0.30f, 0},
    {GlossBlack, 0x101215, 0.04f, 0.95f, 0},
    {Chrome, 0xC8CCD2, 0.85f, 0.95f, 0},
    {Metal, 0x6E737A, 0.45f, 0.60f, 0},
    {Rubber, 0x0B0C0D, 0, 0.15f, 0},
    {Shadow, 0x050506, 0, 0.05f, 0},
    {Cloth, 0x26282D, 0, 0.10f, 0},
    {Mirror, 0x2A3038, 0.45f, 1, 0},
    {Carbon, 0x15171A, 0.03f, 0.80f, 0},
    {Alloy, 0x9A9EA5, 0.35f, 0.70f, 0},
    {Gap, 0x050506, 0, 0, 0},
};

const Swatch lamps[] = {
    {RearBowl, 0x6A0C10, 0.10f, 0.80f, 0.22f},  {RearReflector, 0x7A0A0C, 0.30f, 0.80f, 0.05f},
    {RearGlow, 0xFF3222, 0, 0.50f, 1.0f},       {RearBulb, 0xF0241A, 0.20f, 0.80f, 0.50f},
    {RearChrome, 0x5A1A1C, 0.45f, 0.85f, 0},    {RearClear, 0xC8C0C0, 0.40f, 0.80f, 0},
    {FrontBowl, 0x24272B, 0.22f, 0.80f, 0},     {FrontChrome, 0xA8ADB4, 0.70f, 0.90f, 0},
    {FrontGlow, 0xEAF4FF, 0, 0.50f, 1.0f},      {FrontBulb, 0xF4F8FF, 0.25f, 0.95f, 0.55f},
    {FrontAmber, 0xFF8A1E, 0.10f, 0.70f, 0.1f},
};

Vector4 FromHex(uint32_t c) { return Vector4(c >> 16 & 255, c >> 8 & 255, c & 255, 255) / 255.f; }

void DrawSwatches(const std::vector<Swatch>& swatches, const std::string& file) {
    constexpr int cell = 32;
    Picture colors(4 * cell, 4 * cell), how(4 * cell, 4 * cell);
    for (const Swatch& s : swatches) {
        int x = s.place % 4 * cell, y = s.place / 4 * cell;
        colors.Fill(x, y, cell, cell, FromHex(s.color));
        how.Fill(x, y, cell, cell, {s.reflecting, s.gloss, s.glow, 1});
    }
    colors.Save(file + ".png");
    how.Save(file + "_RSG.png");
}

}  // namespace

void DrawCarTextures(const Source& source, const std::string& folder) {
    std::vector<Swatch> own(std::begin(trims), std::end(trims));
    own.push_back({Seat, static_cast<uint32_t>(std::stoul(source.seats, nullptr, 16)), 0, 0.25f, 0});
    DrawSwatches(own, folder + "/decor");
    DrawSwatches({std::begin(lamps), std::end(lamps)}, folder + "/lights");

    // The shadow makes a car stand instead of float; darkest under the tyres.
    Shape shape(source.shape);
    const Proportions& s = shape.size;
    float wide = shape.half + ShadowMargin, along = s.length / 2 + ShadowMargin;
    Picture shadow(128, 256);
    shadow.Draw([&](float u, float v) {
        float x = std::fabs(2 * u - 1) * wide, z = (2 * v - 1) * along;
        const float open = z < 0 ? 0.4f * (shape.rearAxle - shape.tail) : 0;  // light falls below the raised tail
        float qx = x - shape.half + 0.25f, qz = std::fabs(z) + open - s.length / 2 + 0.25f;
        float out = Length(Vector2(std::max(qx, 0.f), std::max(qz, 0.f))) + std::min(std::max(qx, qz), 0.f);
        float t = std::clamp((out + 0.05f) / 0.85f, 0.f, 1.f);  // the body's edge stands at 0.25
        float alpha = 0.95f * (1 - t * t * (3 - 2 * t));
        float fromMiddle = z + (shape.nose + shape.tail) / 2;
        for (float axle : {shape.frontAxle, shape.rearAxle}) {
            float dx = (x - shape.half + 0.14f) / 0.16f, dz = (fromMiddle - axle) / 0.20f;
            alpha += 0.22f * std::exp(-dx * dx - dz * dz);
        }
        return Vector4(0, 0, 0, std::min(alpha, 1.f) * 0.92f);
    });
    shadow.Save(folder + "/shadow.png");
}

void DrawCommonTextures(const std::string& folder) {
    Picture spark(256, 256);  // flakes in metallic paint, repeated every 10 cm
    for (int y = 0; y < 256; ++y)
        for (int x = 0; x < 256; ++x) {
            float flake = std::pow(Noise(x, y), 6.f), grain = 0.25f * Noise(x / 2, y / 2 + 999);
            spark.At(x, y) = Vector4(Vector3(flake + grain * 0.3f), 1);
        }
    spark.Save(folder + "/detail01.png");

    Picture chrome(128, 128);
    for (int trim : {Chrome, Metal, Alloy}) chrome.Fill(trim % 4 * 32, trim / 4 * 32, 32, 32, Vector4(1));
    chrome.Save(folder + "/chromeMask.png");

    Picture rim(128, 128);  // its four places are named in Rims.cpp; spokes have the second colour
    rim.Fill(0, 64, 64, 64, {0, 1, 0, 1});
    rim.Fill(64, 64, 64, 64, {1, 0, 0, 1});
    rim.Fill(0, 0, 64, 64, {0, 0, 0, 1});
    rim.Fill(64, 0, 64, 64, {0, 0.35f, 0, 1});
    rim.Save(folder + "/colorMask.png");

    // Only the middle 0.6 of the picture is laid on the ground.
    Picture shadow(128, 128);
    shadow.Draw([](float u, float v) {
        float x = std::fabs(2 * v - 1) / 0.6f, z = std::fabs(2 * u - 1) / 0.6f;  // across, along
        auto fade = [](float q, float edge) { return 1 - std::clamp((q - edge + 0.22f) / 0.44f, 0.f, 1.f); };
        float a = fade(x, 0.68f) * fade(z, 0.80f);
        return Vector4(0, 0, 0, a * a * (3 - 2 * a));
    });
    shadow.Save(folder + "/shadow.png");

    Picture brakes(128, 64);  // left: the disc, turned in fine rings; right: the caliper
    brakes.Draw([](float u, float v) {
        if (u >= 0.5f) return Vector4(0.92f, 0.92f, 0.92f, 1);
        float ring = 0.46f + 0.10f * Noise(static_cast<int>(u * 128), 5) + 0.02f * std::sin(v * 90);
        return Vector4(ring, ring, ring * 1.03f, 0);
    });
    brakes.Save(folder + "/Brakes/DIF.png");

    Picture plate(512, 256);
    plate.Draw([](float u, float v) {
        float x = std::fabs(u - 0.5f) * 512, y = std::fabs(v - 0.5f) * 256;
        float edge = std::max(x - 244, y - 116);
        if (edge > 0) return Vector4(0.10f, 0.11f, 0.14f, 1);
        if (edge > -7) return Vector4(0.16f, 0.20f, 0.42f, 1);
        if (v > 0.80f) return Vector4(0.93f, 0.42f, 0.12f, 1);  // an evening sky over the sea
        if (v < 0.17f) return Vector4(0.13f, 0.25f, 0.55f, 1);
        return Vector4(0.90f, 0.91f, 0.93f, 1);
    });
    plate.Save(folder + "/Numbers/DIF.png");
}

}  // namespace Cars
