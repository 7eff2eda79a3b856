#include "game/debug/CarAudioMixer.h"

#include <gtest/gtest.h>

#include "engine/core/Time.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/rules/CarUtils.h"
#include "game/start/ApplicationManager.h"

using namespace Game;

namespace {

class EngineBench : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        GlobalData::LoadConfigurations(true);
        GlobalData::UserProfile = ApplicationManager::CreateProfile();
    }
    void TearDown() override {
        Loop::Reset();
        GlobalData::UserProfile = nullptr;
        GlobalData::Configurations = nullptr;
    }
};

}  // namespace

TEST_F(EngineBench, AnEngineRevsThroughItsGearsAndFallsAtEachShift) {
    auto& mixer = SceneObject::Make("bench").Add<CarAudioMixer>();
    CarEngineSound idle;
    idle.soundName = "V8A_idle";
    idle.minimumRPM = 2000;
    idle.naturalRPM = 4000;
    idle.maximumRPM = 6000;
    idle.volumeByRPM = AnimationCurve::Linear();
    mixer.asset.sounds = {idle};
    mixer.carParams = New<CarParams>(*CarUtils::GenerateCar(*GlobalData::Configurations->Cars[0]));
    auto step = [] { Loop::Advance(Time::FixedStep()); };
    Ptr<CarTransmission> box = mixer.carParams->transmission;
    mixer.carParams->gearboxTime = 0.1f;
    mixer.carParams->grip = 1;
    mixer.carParams->maxBraking = 50;
    box->gears = {{.MaxSpeed = 10, .MinSpeed = 0, .MaxAcceleration = 50},
                  {.MaxSpeed = 20, .MinSpeed = 10, .MaxAcceleration = 50}};

    mixer.ToForward();
    step();
    EXPECT_EQ(mixer.speed, 0) << "stopped";

    mixer.Play();
    step();
    EXPECT_NEAR(mixer.speed, 1, 0.01f);
    EXPECT_NEAR(mixer.RPM, 2450, 1) << "a tenth of the way from 2000 to 6500";
    EXPECT_NEAR(mixer.asset.sounds[0].Source->pitch, 2450 / 4000.f, 0.001f);
    EXPECT_NEAR(mixer.asset.sounds[0].Source->volume, 450 / 4000.f, 0.001f);

    while (mixer.currentGearIndex == 0 && mixer.speed < 20) step();
    EXPECT_NEAR(mixer.RPM, 6500, 1) << "the shift begins at the first gear's top";
    float speed = mixer.speed;
    step();
    EXPECT_EQ(mixer.speed, speed) << "no thrust while it shifts";
    EXPECT_NEAR(mixer.RPM, 5900, 1) << "and falls to the 3500 of the second";
    for (int i = 0; i < 20; ++i) step();
    EXPECT_EQ(mixer.speed, 20);
    EXPECT_NEAR(mixer.RPM, 7000, 1);

    mixer.ToBackward();
    for (int i = 0; i < 40; ++i) step();
    EXPECT_EQ(mixer.speed, 0);
    EXPECT_EQ(mixer.currentGearIndex, 0);
    float revolutions = mixer.RPM;
    mixer.ToStand();
    step();
    EXPECT_EQ(mixer.RPM, revolutions) << "held where it is";
}
