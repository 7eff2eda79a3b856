#include "game/presentation/AudioController.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/sound/AudioMixer.h"
#include "engine/sound/SoundDevice.h"
#include "game/data/GlobalData.h"
#include "game/frame/SettingsManager.h"
#include "game/race/RaceStarter.h"
#include "tests/support/GameRun.h"

using namespace Engine;
using namespace Game;

namespace {

class MusicTest : public testing::Test {
protected:
    static void SetMuted(bool value) {
        SettingsManager::Change([value](GameSettings& settings) { settings.MuteAudio = value; });
        GameRun::Wait(1);
    }
    static bool IsMusicHeard() {
        for (auto* source : AudioController::Instance()->Object().FindAll<AudioSource>())
            if (source->group != "soundsGroup" && source->IsPlaying() && AudioMixer::Gain(source->group) > 0)
                return true;
        return false;
    }
    static bool IsCoastHeard() { return AudioController::Instance()->IsPlaying("surround1"); }
    GameRun run;
};

TEST_F(MusicTest, WhoSwitchedItOffHearsTheCoastAndLaterOnlyOnePiece) {
    ASSERT_TRUE(GameRun::ToHub());
    EXPECT_TRUE(IsMusicHeard());
    SetMuted(true);
    EXPECT_FALSE(IsMusicHeard()) << "in the hub";
    EXPECT_TRUE(AudioController::Instance()->StartPlay(true, "UI/2911")) << "but buttons are heard";
    EXPECT_TRUE(IsCoastHeard());
    RaceStarter::Start(RaceOrigin::CrowdRaces, {});
    GameRun::Wait(1);
    EXPECT_FALSE(IsMusicHeard()) << "on the way to a race";
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
    UiController::Instance()->ShowScreen(ScreenType::Garage, {}, false);  // as after a lost one
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Garage); }));
    EXPECT_TRUE(IsCoastHeard()) << "again, though the race took its own away";
    UiController::Instance()->ShowScreen(ScreenType::Map);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    GameRun::Wait(2);
    SetMuted(false);
    EXPECT_TRUE(AudioController::Instance()->IsPlaying("serene"));
}

// Who leaves a lost race for his garage at once, or his new car for its cards.
TEST_F(MusicTest, AJingleEndsWhereTheMusicOfTheMenuBegins) {
    ASSERT_TRUE(GameRun::ToHub());
    auto* audio = AudioController::Instance();
    audio->SwitchToMusicState(AudioController::MusicState::Race);
    Ref<AudioSource> jingle = *audio->StartPlay(true, "jingle_loose");
    GameRun::Wait(1);
    ASSERT_TRUE(jingle);
    audio->SwitchToMusicState(AudioController::MusicState::Menu);
    GameRun::Wait(1);
    EXPECT_FALSE(jingle);
}

// A tone in the place of a result's jingle, which the hub breaks off.
TEST(AudioControllerTest, SoundsThatAreBrokenOffFadeWithoutAClick) {
    Loop::Reset();
    GlobalData::GameSettings = New<GameSettings>();
    auto& audio = SceneObject::Make("audio").Add<AudioController>();
    AudioSource* source = audio.StartPlay(true, "jingle_win");
    ASSERT_TRUE(source);
    source->Stop();
    source->clip = New<AudioClip>();
    for (int i = 0; i < 2 * SoundDevice::Rate; ++i)
        source->clip->samples.push_back(static_cast<int16_t>(8000 * std::sin(static_cast<float>(i) * 2 * Pi / 100)));
    source->Play();

    std::vector<float> heard;
    auto listen = [&](int frames, float length = 1 / 60.f) {
        for (int i = 0; i < frames; ++i) {
            Loop::Advance(length);
            auto& frame = SoundDevice::Heard();
            for (size_t sample = 0; sample < frame.size(); sample += 2) heard.push_back(frame[sample]);
        }
    };
    auto sharpest = [&] {  // bend of the wave
        float most = 0;
        for (size_t i = 2; i < heard.size(); ++i)
            most = std::max(most, std::abs(heard[i] - 2 * heard[i - 1] + heard[i - 2]));
        heard.erase(heard.begin(), heard.end() - 2);
        return most;
    };
    listen(10);
    heard.clear();
    listen(10);
    const float clean = sharpest();
    EXPECT_GT(clean, 0);
    audio.CleanSounds();
    listen(1, 0.5f);  // the hub appears
    listen(40);
    EXPECT_LT(sharpest(), 1.2f * clean);
    EXPECT_EQ(heard.back(), 0) << "it is over";
    Loop::Reset();
}

}  // namespace
