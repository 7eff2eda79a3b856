#include "engine/core/Time.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/scene/Loop.h"
#include "game/camera/FollowCameraModules.h"
#include "game/camera/RaceCamera.h"
#include "game/frame/EventManager.h"
#include "game/frame/SettingsManager.h"
#include "tests/game/race/RaceFixture.h"

using namespace Engine;
using namespace Game;

namespace {

// Points of the picture that differ so much that somebody would see it.
int Difference(Texture& a, Texture& b) {
    constexpr int Seen = 10;  // of 255
    int count = 0;
    for (int y = 0; y < a.Height(); ++y) {
        const uint8_t *one = a.Peek(y), *other = b.Peek(y);
        for (int x = 0; x < a.Width(); ++x, one += 4, other += 4)
            count += std::abs(one[0] - other[0]) + std::abs(one[1] - other[1]) + std::abs(one[2] - other[2]) > Seen;
    }
    return count;
}

TEST_F(RaceTest, EachGraphicsOptionChangesThePictureAndGivesItBack) {
    RaceController& race = Begin(Describe(2));
    race.SetPhase(RacePhase::StartAnimation);
    race.SetPhase(RacePhase::Go);
    EventManager::DispatchEvent(EventTypeConstants::START_LIGHTS_GO);
    RaceCamera::Instance()->SetActiveModule<RaceCameraModuleDuringRace>();
    Loop::Advance(0.1f, 30);
    Time::SetScale(0);
    GameSettings& settings = *GlobalData::GameSettings;
    settings.ShaderDetails = ShaderDetailsType::Best;
    auto picture = [&] {
        SettingsManager::ApplyAll(settings);
        SettingsManager::ApplyConditional(settings, true);
        Loop::Advance(0.02f, 2);
        return Screen::Picture()->ReadBack();
    };
    Ptr<Texture> plain = picture();
    struct Option {
        const char* name;
        void (*change)(GameSettings&);
        int least;  // points
    };
    const Option options[] = {
        {"shadows", [](GameSettings& s) { s.CarShadowMode = CarShadowSettingsMode::Best; }, 1000},
        {"reflections", [](GameSettings& s) { s.ReflectionsMode = RealtimeReflectionMode::Dynamic; }, 500},
        {"details", [](GameSettings& s) { s.ShaderDetails = ShaderDetailsType::Simple; }, 500},
        {"post-processing", [](GameSettings& s) { s.PostProcess = false; }, 50000},
        {"lights", [](GameSettings& s) { s.CarLightMode = CarLightSettingsMode::Off; }, 100},
        {"haze", [](GameSettings& s) { s.FogTrackEnabled = false; }, 5000},
        {"smooth edges", [](GameSettings& s) { s.AntialiasingTrack = 2; }, 1000},
        {"resolution", [](GameSettings& s) { s.ResolutionSize = ScreenResolutionSize::DEFAULT_50; }, 5000},
    };
    for (const Option& option : options) {
        const GameSettings before = settings;
        option.change(settings);
        EXPECT_GT(Difference(*plain, *picture()), option.least) << option.name;
        settings = before;
        EXPECT_LT(Difference(*plain, *picture()), 100) << option.name << " stays after it is switched back";
    }
    Time::SetScale(1);
}

}  // namespace
