#include "game/presentation/AudioController.h"

#include <gtest/gtest.h>

#include "engine/sound/AudioMixer.h"
#include "game/frame/SettingsManager.h"
#include "game/race/RaceStarter.h"
#include "tests/support/GameRun.h"

using namespace Engine;
using namespace Game;

namespace {

class MusicTest : public testing::Test {
protected:
    static void SetMuted(bool value) {
        SettingsManager::Change(false, [value](GameSettings& settings) { settings.MuteAudio = value; });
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
    EXPECT_TRUE(IsCoastHeard());
    RaceStarter::Start(RaceOrigin::CrowdRaces, {});
    GameRun::Wait(1);
    EXPECT_FALSE(IsMusicHeard()) << "on the way to a race";
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
    UiController::Instance()->ShowScreen(ScreenType::Map);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    GameRun::Wait(2);
    SetMuted(false);
    EXPECT_TRUE(AudioController::Instance()->IsPlaying("serene"));
    EXPECT_FALSE(IsCoastHeard());
}

}  // namespace
