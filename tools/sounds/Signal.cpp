#include "tools/sounds/Signal.h"

#include <sndfile.h>

#include <algorithm>
#include <array>
#include <stdexcept>

namespace Sounds {

uint32_t Chance::Bits() {
    state ^= state << 13;
    state ^= state >> 17;
    state ^= state << 5;
    return state;
}

float Strike(float time, float attack, float fall) {
    if (time < 0) return 0;
    return time < attack ? time / attack : std::exp((attack - time) / fall);
}

float Swell(float time, float length, float attack, float release) {
    float level = std::clamp(std::min(time / attack, (length - time) / release), 0.f, 1.f);
    return level * level * (3 - 2 * level);
}

void Filter::Set(float hertz, float sharpness) {
    pitch = std::tan(Turn / 2 * std::min(hertz, 0.45f * Rate) / Rate);
    damping = 1 / sharpness;
}

void Filter::Step(float in) {
    float high = (in - (damping + pitch) * first - second) / (1 + pitch * (pitch + damping));
    band = pitch * high + first;
    first = band + pitch * high;
    low = pitch * band + second;
    second = low + pitch * band;
}

Room::Room(float decay, float tone) : damping(std::exp(-Turn * tone / Rate)) {
    constexpr std::array<int, Lines> lengths = {1201, 1447, 1693, 1951, 2221, 2473, 2741, 3011};  // primes: no ringing
    for (int i = 0; i < Lines; ++i) {
        delay[i].assign(lengths[i], 0.f);
        gain[i] = std::pow(10.f, -3.f * lengths[i] / (decay * Rate));
    }
}

std::pair<float, float> Room::Process(float left, float right) {
    float out[Lines], sum = 0;
    for (int i = 0; i < Lines; ++i) {
        memory[i] = Mix(delay[i][place[i]], memory[i], damping);
        out[i] = memory[i] * gain[i];
        sum += out[i];
    }
    for (int i = 0; i < Lines; ++i) {
        delay[i][place[i]] = out[i] - sum * 2 / Lines + (i % 2 ? right : left);
        place[i] = (place[i] + 1) % delay[i].size();
    }
    return {(out[0] - out[2] + out[4] - out[6]) / 2, (out[1] - out[3] + out[5] - out[7]) / 2};
}

void AddRound(Samples& loop, const Samples& sound, size_t at, float gain) {
    size_t place = at % loop.size();
    for (float sample : sound) {
        loop[place] += sample * gain;
        if (++place == loop.size()) place = 0;
    }
}

void FadeOut(Stereo& sound, float seconds) {
    size_t count = std::min(Count(seconds), sound.Length());
    for (Samples* channel : {&sound.left, &sound.right})
        for (size_t i = 0; i < std::min(count, channel->size()); ++i)
            (*channel)[channel->size() - 1 - i] *= static_cast<float>(i) / static_cast<float>(count);
}

float Loudness(const Stereo& sound, bool whole) {
    size_t window = whole ? sound.Length() : std::min(sound.Length(), Count(0.1f));
    double loudest = 0, energy = 0;
    auto at = [&](size_t i) {
        double left = sound.left[i], right = sound.right.empty() ? left : sound.right[i];
        return (left * left + right * right) / 2;
    };
    for (size_t i = 0; i < sound.Length(); ++i) {
        energy += at(i);
        if (i >= window) energy -= at(i - window);
        loudest = std::max(loudest, energy);
    }
    return 10 * std::log10(std::max(loudest / static_cast<double>(window), 1e-12));
}

void SetLoudness(Stereo& sound, float level, bool whole) {
    constexpr float knee = 0.7f, ceiling = 0.95f;
    auto bend = [](float sample) {
        float size = std::abs(sample);
        if (size <= knee) return sample;
        return std::copysign(knee + (ceiling - knee) * std::tanh((size - knee) / (ceiling - knee)), sample);
    };
    float gain = Decibels(level - Loudness(sound, whole));
    for (Samples* channel : {&sound.left, &sound.right})
        for (float& sample : *channel) sample = bend(sample * gain);
}

void Write(const Stereo& sound, const std::string& file) {
    bool packed = file.ends_with(".ogg");
    SF_INFO info = {};
    info.samplerate = Rate;
    info.channels = sound.right.empty() ? 1 : 2;
    info.format = packed ? SF_FORMAT_OGG | SF_FORMAT_VORBIS : SF_FORMAT_WAV | SF_FORMAT_PCM_16;
    SNDFILE* out = sf_open(file.c_str(), SFM_WRITE, &info);
    if (!out) throw std::runtime_error(file + ": " + sf_strerror(nullptr));
    double quality = 0.3;
    sf_command(out, SFC_SET_VBR_ENCODING_QUALITY, &quality, sizeof quality);

    // In small blocks: the encoder keeps a whole block on its stack.
    constexpr size_t block = 4096;
    Samples samples;
    sf_count_t written = 0;
    for (size_t start = 0; start < sound.Length(); start += block) {
        samples.clear();
        for (size_t i = start; i < std::min(start + block, sound.Length()); ++i) {
            samples.push_back(sound.left[i]);
            if (info.channels == 2) samples.push_back(sound.right[i]);
        }
        written += sf_write_float(out, samples.data(), static_cast<sf_count_t>(samples.size()));
    }
    if (sf_close(out) != 0 || written != static_cast<sf_count_t>(sound.Length()) * info.channels)
        throw std::runtime_error(file + " could not be written");
}

}  // namespace Sounds
