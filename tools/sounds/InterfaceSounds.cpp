#include <algorithm>
#include <initializer_list>

#include "tools/sounds/Sounds.h"

// Answers of the UI: small, dry, and gone before the next press. All tones belong to D major, like the music they
// are heard with.
namespace Sounds {
namespace {

constexpr float CSharp4 = 277.18f, D4 = 293.66f, E4 = 329.63f, A4 = 440, D5 = 587.33f, E5 = 659.26f, FSharp5 = 739.99f,
                A5 = 880, B5 = 987.77f, D6 = 1174.66f, E6 = 1318.51f, FSharp6 = 1479.98f, A6 = 1760;

struct Tone {
    float start, hertz, fall, level;
    float knock = 0.25f;  // share of the hard overtones in the first moment
};

// Small bars of wood and glass.
Samples Tones(float seconds, std::initializer_list<Tone> tones) {
    Samples sound(Count(seconds), 0.f);
    for (const Tone& tone : tones) {
        for (size_t i = Count(tone.start); i < sound.size(); ++i) {
            float time = static_cast<float>(i) / Rate - tone.start;
            float bar = std::sin(Turn * tone.hertz * time) +
                        0.12f * std::sin(Turn * 2 * tone.hertz * time) * std::exp(-time / tone.fall);
            float knock = std::sin(Turn * 3.93f * tone.hertz * time) * std::exp(-time / 0.006f);
            sound[i] += tone.level * Strike(time, 0.0015f, tone.fall) * (bar + tone.knock * knock);
        }
    }
    return sound;
}

// Air that is pushed aside; the pitch moves from one end to the other.
void AddAir(Samples& sound, float from, float to, float level, float peak, uint32_t seed) {
    Chance chance(seed);
    Filter air;
    float length = static_cast<float>(sound.size()) / Rate;
    for (size_t i = 0; i < sound.size(); ++i) {
        float place = static_cast<float>(i) / static_cast<float>(sound.size());
        if (i % 16 == 0) air.Set(from * std::pow(to / from, place), 1.2f);
        sound[i] +=
            level * air.Band(chance.Noise()) * Swell(place * length, length, peak * length, (1 - peak) * length);
    }
}

// A finger on a hard surface: `body` is the pitch of what it hits.
void AddTap(Samples& sound, float start, float body, float level, uint32_t seed) {
    Chance chance(seed);
    Filter surface(body, 3), edge(4200, 0.8f);
    for (size_t i = Count(start); i < sound.size(); ++i) {
        float time = static_cast<float>(i) / Rate - start, noise = chance.Noise();
        sound[i] += level * (3.5f * surface.Band(noise) * Strike(time, 0.0008f, 0.009f) +
                             0.5f * edge.Band(noise) * Strike(time, 0.0005f, 0.002f));
    }
}

Stereo ScreenOpens() {
    Samples sound = Tones(0.42f, {{0.02f, D5, 0.08f, 0.35f, 0.1f}, {0.07f, A5, 0.1f, 0.3f, 0.1f}});
    AddAir(sound, 500, 2600, 0.8f, 0.35f, 81);
    return {sound, {}};
}

Stereo LevelUp() {
    Samples sound = Tones(1.7f, {{0, D5, 0.25f, 0.5f},
                                 {0.09f, FSharp5, 0.25f, 0.5f},
                                 {0.18f, A5, 0.25f, 0.55f},
                                 {0.27f, D6, 0.5f, 0.6f},
                                 {0.36f, FSharp6, 0.45f, 0.32f},
                                 {0.45f, A6, 0.4f, 0.2f},
                                 {0.27f, D4, 0.5f, 0.3f, 0}});
    AddAir(sound, 900, 6500, 0.25f, 0.2f, 82);
    return {sound, {}};
}

Stereo Rewards() {
    return {Tones(1.5f, {{0, A4, 0.3f, 0.4f},
                         {0, D5, 0.35f, 0.4f},
                         {0.12f, FSharp5, 0.35f, 0.4f},
                         {0.24f, B5, 0.3f, 0.35f},
                         {0.36f, A5, 0.5f, 0.45f},
                         {0.36f, D6, 0.5f, 0.35f},
                         {0.48f, E6, 0.4f, 0.14f}}),
            {}};
}

Stereo PanelIn() {
    Samples sound(Count(0.3f), 0.f);
    AddAir(sound, 420, 1900, 1, 0.6f, 83);
    AddTap(sound, 0.2f, 520, 0.35f, 84);
    return {sound, {}};
}

Stereo PanelOut() {
    Samples sound(Count(0.26f), 0.f);
    AddAir(sound, 1900, 380, 1, 0.25f, 85);
    return {sound, {}};
}

Stereo Tab() {
    Samples sound = Tones(0.14f, {{0.001f, A5, 0.022f, 0.35f}});
    AddTap(sound, 0, 1500, 0.7f, 86);
    return {sound, {}};
}

Stereo Press() {
    Samples sound = Tones(0.13f, {{0.001f, D5, 0.02f, 0.4f}});
    AddTap(sound, 0, 950, 0.9f, 87);
    return {sound, {}};
}

Stereo Refused() {
    // Lower than all others, yet high enough for the loudspeakers of a phone.
    Samples sound = Tones(0.2f, {{0, E4, 0.035f, 0.8f, 0.2f}, {0.075f, CSharp4, 0.04f, 0.7f, 0.2f}});
    AddTap(sound, 0, 600, 0.4f, 88);
    return {sound, {}};
}

Stereo Upgrade() {
    Samples sound = Tones(0.55f, {{0.01f, D5, 0.07f, 0.5f}, {0.07f, A5, 0.11f, 0.5f}, {0.13f, E6, 0.12f, 0.18f}});
    AddTap(sound, 0, 700, 0.9f, 89);
    return {sound, {}};
}

Stereo Slot() {
    Samples sound = Tones(0.24f, {{0.055f, E5, 0.03f, 0.25f}});
    AddTap(sound, 0, 430, 0.8f, 90);
    AddTap(sound, 0.052f, 1250, 0.9f, 91);
    return {sound, {}};
}

// A wheel with soft teeth that slows down; the game cuts it when the list stands still.
Stereo Scroll() {
    Samples sound(Count(0.5f), 0.f);
    uint32_t seed = 92;
    float gap = 0.034f;
    for (float start = 0; start < 0.42f; start += gap, gap *= 1.08f)
        AddTap(sound, start, 1900, 0.8f - 1.6f * start, seed++);
    AddAir(sound, 1400, 800, 0.2f, 0.1f, 110);
    return {sound, {}};
}

// Runs as long as figures count up, so it has no end of its own.
Stereo Counting() {
    constexpr int ticks = 48;
    Samples loop(Count(0.05f) * ticks, 0.f);
    constexpr float notes[] = {D6, A5, B5, A5};
    for (int tick = 0; tick < ticks; ++tick) {
        Samples one = Tones(0.12f, {{0, notes[tick % 4], 0.014f, 0.3f}});
        AddTap(one, 0, 2300, 0.5f, 120 + tick % 6);
        for (size_t i = 0; i < one.size(); ++i)
            one[i] *= std::min(1.f, static_cast<float>(one.size() - i) / (0.01f * Rate));
        AddRound(loop, one, static_cast<size_t>(tick) * Count(0.05f));
    }
    return {loop, {}};
}

}  // namespace

std::vector<Sound> InterfaceSounds() {
    return {
        {"UI/3331", Kind::Once, -26, ScreenOpens}, {"UI/1420", Kind::Once, -19, LevelUp},
        {"UI/1628", Kind::Once, -20, Rewards},     {"UI/4090", Kind::Once, -28, PanelIn},
        {"UI/3955", Kind::Once, -29, PanelOut},    {"UI/2911", Kind::Once, -25, Tab},
        {"UI/2774", Kind::Once, -24, Press},       {"UI/2790", Kind::Once, -19, Refused},
        {"UI/2928", Kind::Once, -23, Upgrade},     {"UI/1826", Kind::Once, -23, Slot},
        {"UI/1345", Kind::Once, -22, Scroll},      {"UI/1509_loop", Kind::Loop, -31, Counting},
    };
}

}  // namespace Sounds
