#include <gtest/gtest.h>
#include <sndfile.h>

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <map>
#include <string>
#include <vector>

namespace {

enum Use { Once, Loop, CarOnce, CarLoop, Music };

struct Wanted {
    const char* name;
    Use use;
};

// What the game asks for by name. Sounds of a car stand in space: only one channel can.
constexpr Wanted Played[] = {
    {"serene", Music},      {"surround1", Loop},      {"wind", Loop},           {"jingle_win", Once},
    {"jingle_loose", Once}, {"launch_wait", Once},    {"launch_start", Once},   {"V8A_idle", CarLoop},
    {"V8A_4k_on", CarLoop}, {"V8A_6k_on", CarLoop},   {"tire_squeal", CarLoop}, {"gear", CarOnce},
    {"crash", CarOnce},     {"nitro_start", CarOnce}, {"UI/3331", Once},        {"UI/1420", Once},
    {"UI/1628", Once},      {"UI/4090", Once},        {"UI/3955", Once},        {"UI/2911", Once},
    {"UI/1345", Once},      {"UI/2790", Once},        {"UI/2774", Once},        {"UI/2928", Once},
    {"UI/1826", Once},      {"UI/1509_loop", Loop},
};

struct Recording {
    std::vector<float> samples;  // both channels together
    int channels = 0;
    float seconds = 0, peak = 0, level = 0;  // level and peak in decibels below full scale
};

float Decibels(double level) { return static_cast<float>(20 * std::log10(std::max(level, 1e-9))); }

Recording ReadSound(const std::string& name) {
    Recording sound;
    for (const char* ending : {".wav", ".ogg"}) {
        std::string file = std::string(ASSETS_FOLDER "/Sounds/") + name + ending;
        if (!std::filesystem::exists(file)) continue;
        SF_INFO info = {};
        SNDFILE* in = sf_open(file.c_str(), SFM_READ, &info);
        if (!in) continue;
        std::vector<float> all(static_cast<size_t>(info.frames * info.channels));
        sf_count_t read = sf_readf_float(in, all.data(), info.frames);
        sf_close(in);
        if (read != info.frames) return {};
        sound.channels = info.channels;
        sound.seconds = static_cast<float>(info.frames) / static_cast<float>(info.samplerate);
        double energy = 0, peak = 0;
        for (size_t i = 0; i < all.size(); ++i) {
            energy += all[i] * all[i];
            peak = std::max(peak, std::abs(static_cast<double>(all[i])));
            if (i % static_cast<size_t>(info.channels) == 0) sound.samples.push_back(0);
            sound.samples.back() += all[i] / static_cast<float>(info.channels);
        }
        sound.peak = Decibels(peak);
        sound.level = Decibels(std::sqrt(energy / static_cast<double>(all.size())));
    }
    return sound;
}

// The sharpest bend of the wave at the seam, as a share of the sharpest just before and after it. A click is a bend
// that nothing around it has.
double Click(const std::vector<float>& loop) {
    constexpr int around = 2000, seam = 4;
    int length = static_cast<int>(loop.size());
    auto at = [&](int i) { return static_cast<double>(loop[static_cast<size_t>((i + length) % length)]); };
    double usual = 0, seamed = 0;
    for (int i = -around; i < around; ++i) {
        double bend = at(i - 1) - 3 * at(i) + 3 * at(i + 1) - at(i + 2);
        if (std::abs(i) <= seam)
            seamed = std::max(seamed, std::abs(bend));
        else
            usual = std::max(usual, std::abs(bend));
    }
    return seamed / (usual + 1e-9);
}

}  // namespace

TEST(Sounds, EveryNameOfTheGameCanBeHeardAndIsNeitherTooLoudNorLost) {
    for (auto [name, use] : Played) {
        Recording sound = ReadSound(name);
        ASSERT_FALSE(sound.samples.empty()) << name << " is missing or broken";
        EXPECT_LT(sound.peak, -0.2f) << name << " is cut off at full scale";
        if (use == Once || use == CarOnce) {
            EXPECT_GT(sound.peak, -20) << name;
            EXPECT_LT(std::abs(sound.samples.back()), 0.003f) << name << " ends in a click";
        } else {
            EXPECT_GT(sound.level, -32) << name;
            EXPECT_LT(sound.level, use == CarLoop ? -10 : -15) << name;
        }
        if (use == CarOnce || use == CarLoop) {
            EXPECT_EQ(sound.channels, 1) << name;
        }
        if (use == Music) {
            EXPECT_EQ(sound.channels, 2) << name;
            EXPECT_GT(sound.seconds, 45) << name;
        }
    }
}

TEST(Sounds, LoopsHaveNoSeam) {
    for (auto [name, use] : Played) {
        if (use == Once || use == CarOnce) continue;
        Recording sound = ReadSound(name);
        ASSERT_FALSE(sound.samples.empty()) << name;
        EXPECT_LT(Click(sound.samples), 1) << name;
    }
}

// A phone's loudspeaker gives little below 400 Hz: what lies there alone is lost, as a refusal once was.
TEST(Sounds, PressesAreHeardAlikeAlsoFromAPhone) {
    std::map<std::string, float> loudest;  // 50 ms of it, decibels
    for (const char* name : {"UI/2774", "UI/2790", "UI/2911", "UI/2928", "UI/1826"}) {
        constexpr double Keep = 0.945;  // of the last sample: cuts off below 400 Hz
        constexpr size_t Moment = 2205;
        double before = 0, high = 0, energy = 0, most = 0;
        std::vector<double> heard;
        for (float sample : ReadSound(name).samples) {
            high = Keep * (high + sample - before);
            before = sample;
            heard.push_back(high * high);
            energy += heard.back() - (heard.size() > Moment ? heard[heard.size() - 1 - Moment] : 0);
            most = std::max(most, energy);
        }
        loudest[name] = Decibels(std::sqrt(most / Moment));
    }
    for (auto& [name, level] : loudest) EXPECT_NEAR(level, loudest["UI/2774"], 5) << name;
}
