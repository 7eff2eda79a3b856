#pragma once

#include <cmath>
#include <cstdint>
#include <numbers>
#include <string>
#include <utility>
#include <vector>

// The parts that all sounds are made of: samples, chance, envelopes, filters and room. Levels are -1 to 1,
// times are seconds, pitches are hertz.
namespace Sounds {

inline constexpr int Rate = 44100;
inline constexpr float Turn = 2 * std::numbers::pi_v<float>;

using Samples = std::vector<float>;

struct Stereo {
    Samples left, right;  // right is empty in a sound of one channel

    size_t Length() const { return left.size(); }
};

inline size_t Count(float seconds) { return static_cast<size_t>(std::lround(seconds * Rate)); }
inline float Decibels(float level) { return std::pow(10.f, level / 20); }
inline float Mix(float a, float b, float share) { return a + (b - a) * share; }

// The same numbers for the same seed, so that every build gives the same sounds.
class Chance {
public:
    explicit Chance(uint32_t seed) : state(seed * 2654435761u + 1) {}

    float Next() { return static_cast<float>(Bits() >> 8) / 16777216.f; }  // 0 to 1
    float Noise() { return 2 * Next() - 1; }
    float Between(float low, float high) { return Mix(low, high, Next()); }

private:
    uint32_t Bits();

    uint32_t state;
};

// Silence, a straight rise for `attack`, then a fall to a third in every `fall`.
float Strike(float time, float attack, float fall);
// Rises for `attack`, holds, falls for `release` up to `length`; smooth at every corner.
float Swell(float time, float length, float attack, float release);

// Filter of second order with its four outputs; the frequency may change at every sample.
class Filter {
public:
    Filter() = default;
    Filter(float hertz, float sharpness) { Set(hertz, sharpness); }

    void Set(float hertz, float sharpness = 0.7f);
    float Low(float in) { return Step(in), low; }
    float Band(float in) { return Step(in), band * damping; }  // 1 at its frequency
    float High(float in) { return Step(in), in - damping * band - low; }

private:
    void Step(float in);

    float pitch = 0, damping = 1, first = 0, second = 0, low = 0, band = 0;
};

// A large soft room: eight delays that feed each other.
class Room {
public:
    // decay: seconds until the sound has fallen by 60 dB; tone: hertz above which it dies sooner
    Room(float decay, float tone);
    std::pair<float, float> Process(float left, float right);

private:
    static constexpr int Lines = 8;
    Samples delay[Lines];
    size_t place[Lines] = {};
    float gain[Lines], memory[Lines] = {}, damping;
};

// Runs an effect with a memory twice round a loop and keeps the second round: the end then leads into the beginning.
template <class Effect>
void AroundLoop(Samples& loop, Effect effect) {
    for (float sample : Samples(loop)) effect(sample);
    for (float& sample : loop) sample = effect(sample);
}

// Adds a sound at a place; what would pass the end goes on at the beginning.
void AddRound(Samples& loop, const Samples& sound, size_t at, float gain = 1);

// Brings the last seconds down to silence, so that a sound doesn't end in a click.
void FadeOut(Stereo& sound, float seconds);

// Level of the loudest tenth of a second, or of the whole when `whole` is set, in decibels below full scale.
float Loudness(const Stereo& sound, bool whole);
// Brings the loudness to a level; what would pass full scale is bent softly below it.
void SetLoudness(Stereo& sound, float level, bool whole);

// Writes .wav (16 bits) or .ogg by the ending of the name.
void Write(const Stereo& sound, const std::string& file);

}  // namespace Sounds
