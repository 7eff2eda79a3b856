#include <gmock/gmock.h>

#include <cmath>
#include <filesystem>
#include <fstream>
#include <utility>

#include "engine/core/Ahead.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/Resources.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/sound/AudioListener.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/AudioSource.h"
#include "engine/sound/SoundDevice.h"

using namespace Engine;

namespace {

struct Heard {
    float left = 0, right = 0;  // loudness
    float pitch = 0;            // Hz, by the crossings of zero
    float Loudness() const { return left + right; }
};

// After a moment in which levels settle.
Heard Listen() {
    SoundDevice::Listen(0.1f);
    auto samples = SoundDevice::Listen(0.2f);
    Heard heard;
    int crossings = 0;
    for (size_t i = 2; i + 1 < samples.size(); i += 2) {
        heard.left += samples[i] * samples[i], heard.right += samples[i + 1] * samples[i + 1];
        float before = samples[i - 2] + samples[i - 1], now = samples[i] + samples[i + 1];
        crossings += before < 0 && now >= 0;
    }
    auto level = [&](float sum) { return std::sqrt(sum / (static_cast<float>(samples.size()) / 2)); };
    return {level(heard.left), level(heard.right), static_cast<float>(crossings) / 0.2f};
}

void WriteTone(const std::string& path, int rate, int seconds) {
    const uint32_t bytes = static_cast<uint32_t>(rate) * static_cast<uint32_t>(seconds) * 2;
    std::ofstream file(path, std::ios::binary);
    auto put = [&](auto value) { file.write(reinterpret_cast<const char*>(&value), sizeof value); };
    file << "RIFF", put(bytes + 36), file << "WAVEfmt ", put(uint32_t{16}), put(uint16_t{1}), put(uint16_t{1});
    put(static_cast<uint32_t>(rate)), put(static_cast<uint32_t>(rate) * 2), put(uint16_t{2}), put(uint16_t{16});
    file << "data", put(bytes);
    for (int i = 0; i < rate * seconds; ++i) put(static_cast<int16_t>(i / 10 % 2 ? 8000 : -8000));
}

class SoundTest : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        SoundDevice::Listen(2);  // the last test's sounds fade out, and what was turned down for loud ones comes back
        ears = &SceneObject::Make("ears");
        ears->Add<AudioListener>();
        tone = New<AudioClip>();
        for (int i = 0; i < 44100; ++i)  // one second of 441 Hz: the loop has no seam
            tone->samples.push_back(static_cast<int16_t>(8000 * std::sin(static_cast<float>(i % 100) * 2 * Pi / 100)));
        source = &SceneObject::Make("source").Add<AudioSource>();
        source->clip = tone;
        source->loop = true;
    }
    void TearDown() override {
        AudioListener::SetPaused(false);
        AudioMixer::SetVolume("volume_sounds", 0);
        AudioMixer::TransitionTo("menu", 0);
        Loop::Reset();
    }
    SceneObject* ears;
    Ptr<AudioClip> tone;
    AudioSource* source;
};

TEST_F(SoundTest, ALoopIsHeardWithoutASeamAtItsPitch) {
    source->Play();
    Heard heard = Listen();
    EXPECT_NEAR(heard.pitch, 441, 6);
    EXPECT_GT(heard.left, 0.05f);
    EXPECT_NEAR(heard.left, heard.right, 1e-3f);
    auto samples = SoundDevice::Listen(1.2f);  // over the end of the clip
    float jump = 0;
    for (size_t i = 2; i < samples.size(); i += 2) jump = std::max(jump, std::abs(samples[i] - samples[i - 2]));
    EXPECT_LT(jump, 0.03f);  // the steepest place of the wave itself: 0.24 * 2 pi / 100 = 0.015
    source->pitch = 2;
    source->volume = 0.5f;
    Loop::Advance(0);
    Heard higher = Listen();
    EXPECT_NEAR(higher.pitch, 882, 12);
    EXPECT_NEAR(higher.left / heard.left, 0.5f, 0.02f);
}

TEST_F(SoundTest, DistanceAndSideAreHeard) {
    source->spatialBlend = 1;
    source->minDistance = 6.5f, source->maxDistance = 26;
    auto at = [&](Vector3 place) {
        source->Object().SetPosition(place);
        Loop::Advance(0);
        return Listen();
    };
    source->Play();
    float near = at({0, 0, 3}).Loudness();
    EXPECT_NEAR(at({0, 0, 13}).Loudness() / near, 0.5f, 0.02f);
    EXPECT_NEAR(at({0, 0, 400}).Loudness() / near, 0.25f, 0.02f);  // never below that of the largest distance
    Heard right = at({5, 0, 0});
    EXPECT_GT(right.right, 3 * right.left);
    ears->SetLocalEuler({0, 180, 0});
    Loop::Advance(0);
    Heard turned = Listen();
    EXPECT_GT(turned.left, 3 * turned.right);
    ears->SetActive(false);
    Loop::Advance(0);
    EXPECT_EQ(Listen().Loudness(), 0);
}

TEST_F(SoundTest, PauseMuteAndEnd) {
    source->Play();
    AudioListener::SetPaused(true);
    EXPECT_EQ(Listen().Loudness(), 0);
    EXPECT_TRUE(source->IsPlaying());  // nobody starts it a second time
    source->ignoresPause = true;
    AudioListener::SetPaused(true);
    EXPECT_GT(Listen().Loudness(), 0);
    AudioListener::SetPaused(false);
    source->Pause();
    EXPECT_FALSE(source->IsPlaying());
    EXPECT_EQ(Listen().Loudness(), 0);
    source->Play();
    EXPECT_GT(Listen().Loudness(), 0);
    source->mute = true;
    Loop::Advance(0);
    EXPECT_EQ(Listen().Loudness(), 0);
    source->mute = source->loop = false;
    source->Play();
    Loop::Advance(0.5f);  // unheard sounds last as long as heard ones
    EXPECT_TRUE(source->IsPlaying());
    Loop::Advance(0.6f);
    EXPECT_FALSE(source->IsPlaying());
    source->Play();
    source->Object().SetActive(false);
    EXPECT_FALSE(source->IsPlaying());
}

// Wherever in its wave it is: a low tone begins at its top here.
TEST_F(SoundTest, NothingClicksWhenASoundBeginsWaitsGoesOnOrEnds) {
    for (size_t i = 0; i < tone->samples.size(); ++i)
        tone->samples[i] = static_cast<int16_t>(16000 * std::cos(static_cast<float>(i % 441) * 2 * Pi / 441));
    float last = 0;
    auto jump = [&] {  // in the next moments
        float most = 0;
        for (int frame = 0; frame < 20; ++frame) {
            Loop::Advance(1 / 60.f);
            auto& heard = SoundDevice::Heard();
            for (size_t i = 0; i < heard.size(); i += 2)
                most = std::max(most, std::abs(heard[i] - std::exchange(last, heard[i])));
        }
        return most;
    };
    constexpr float Slope = 0.01f;  // of the wave itself, and of its turning up and down
    source->Play();
    EXPECT_LT(jump(), Slope) << "begins";
    EXPECT_NE(last, 0);
    AudioListener::SetPaused(true);
    EXPECT_LT(jump(), Slope) << "the game is paused";
    EXPECT_EQ(last, 0);
    AudioListener::SetPaused(false);
    EXPECT_LT(jump(), Slope) << "the game goes on";
    EXPECT_NE(last, 0);
    source->Pause();
    EXPECT_LT(jump(), Slope) << "waits";
    source->Play();
    EXPECT_LT(jump(), Slope) << "goes on";
    EXPECT_NE(last, 0);
    source->Stop();
    EXPECT_LT(jump(), Slope) << "is stopped";
    EXPECT_EQ(last, 0);
    source->Play();
    jump();
    Destroy(*source);
    EXPECT_LT(jump(), Slope) << "is destroyed";
    EXPECT_EQ(last, 0);
}

TEST_F(SoundTest, ManyLoudSoundsAtOnceDontCrackle) {
    for (int i = 0; i < 4; ++i) {
        auto& other = ears->Add<AudioSource>();
        other.clip = New<AudioClip>();
        for (int sample = 0; sample < 44100; ++sample)
            other.clip->samples.push_back(static_cast<int16_t>(30000 * std::sin(static_cast<float>(sample) * 0.05f)));
        other.loop = true;
        other.Play();
    }
    float peak = 0;
    for (float sample : SoundDevice::Listen(1)) peak = std::max(peak, std::abs(sample));
    EXPECT_GT(peak, 0.8f);
    EXPECT_LE(peak, 1.001f);
}

TEST_F(SoundTest, SnapshotsFadeTheirGroupsAndSettingsStay) {
    source->group = "menuGroup";
    source->Play();
    float full = Listen().Loudness();
    AudioMixer::TransitionTo("race", 0.5f);
    Loop::Advance(0.25f);
    EXPECT_NEAR(Listen().Loudness() / full, 0.5f, 0.02f);
    Loop::Advance(0.25f);
    Loop::Advance(0);
    EXPECT_EQ(Listen().Loudness(), 0);
    source->group = "soundsGroup";
    AudioMixer::SetVolume("volume_sounds", -6.0206f);
    Loop::Advance(0);
    EXPECT_NEAR(Listen().Loudness() / full, 0.5f, 0.02f);
    AudioMixer::TransitionTo("menu", 0.5f);
    EXPECT_FLOAT_EQ(AudioMixer::Volume("volume_sounds"), -6.0206f);
    EXPECT_THROW(AudioMixer::TransitionTo("nowhere", 1), RangeError);
}

// Music is read piece by piece while it plays: without gaps, to its end or round and round, also past a frame that took
// seconds.
TEST_F(SoundTest, MusicPlaysWithoutGapsToItsEnd) {
    constexpr int Rate = 8000, Seconds = 11;
    std::string folder = testing::TempDir() + "/music";
    std::filesystem::create_directories(folder);
    WriteTone(folder + "/Long.wav", Rate, Seconds);
    auto before = Resources::Roots(), roots = before;
    roots.push_back(folder);
    Resources::SetRoots(roots);
    for (bool loops : {false, true}) {
        source->clip = AudioClip::Load("Long");
        source->loop = loops;
        source->Play();
        EXPECT_TRUE(source->IsPlaying());
        float loud = 0, time = 0;
        auto next = [&](float step) {
            AheadJob::FinishAll();  // other threads read
            Loop::Advance(0);
            auto samples = SoundDevice::Listen(step);
            for (float sample : samples)
                loud += std::abs(sample) > 0.01f ? step / static_cast<float>(samples.size()) : 0;
            time += step;
        };
        for (int tries = 0; tries < 1000 && loud == 0; ++tries) next(0.01f);
        for (int i = 0; i < 20; ++i) next(0.05f);
        next(2.5f);
        while (time < 15) next(0.05f);
        EXPECT_NEAR(loud, loops ? time : Seconds, 0.3f);
        EXPECT_EQ(source->IsPlaying(), loops);
        source->Stop();
    }
    Resources::SetRoots(before);
    std::filesystem::remove_all(folder);
}

TEST_F(SoundTest, EveryShippedSoundCanBeHeard) {
    for (const std::string& name : Resources::Names(ResourceKind::Sound, "Sounds/")) {
        if (name == "Sounds/Broken") continue;
        source->clip = AudioClip::Load(name);
        ASSERT_TRUE(source->clip) << name;
    }
}

TEST_F(SoundTest, BrokenAndMissingSoundsAreSilentAndNamed) {
    static std::vector<std::string> told;  // once in a process, also when the test runs again
    Log::SetPrinting(false);
    int callback =
        Log::AddCallback([&](const std::string& text, const std::string&, Log::Type) { told.push_back(text); });
    source->clip = AudioClip::Load("Sounds/Broken");
    EXPECT_FALSE(AudioClip::Load("Sounds/Missing"));
    source->Play();
    EXPECT_FALSE(source->IsPlaying());
    Log::RemoveCallback(callback);
    Log::SetPrinting(true);
    EXPECT_THAT(told, testing::ElementsAre(testing::HasSubstr("content/Sounds/Broken.wav"),
                                           testing::HasSubstr("Sounds/Missing")));
}

}  // namespace
