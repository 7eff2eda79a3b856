#include <gtest/gtest.h>

#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "engine/draw/Light.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"

using namespace Engine;

namespace {

class EffectTest : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        Window::EnsureOpen();
        Window::Resize(64, 64);
        camera = SceneObject::Make("camera").Add<Camera>();
        camera->fieldOfView = 90;
        camera->clear = Clear::Colour;
    }
    void TearDown() override {
        Loop::Reset();
        Window::Resize(1280, 720);
    }
    // Large ones that stand still 2 m ahead.
    ParticleSystem& MakeParticles() {
        auto& object = SceneObject::Make("particles");
        object.SetPosition({0, 0, 2});
        auto& particles = object.Add<ParticleSystem>();
        particles.Stop();
        particles.Clear();
        particles.material = Material::Load("Effects/Spark");
        particles.speed = {0, 0}, particles.size = {2, 2}, particles.burst = 0;
        return particles;
    }
    float Light(int x, int y) { return Screen::Picture()->ReadBack()->GetPixel(x, y).r; }
    Ref<Camera> camera;
};

TEST_F(EffectTest, ParticlesAreEmittedLiveAndAreSeen) {
    ParticleSystem& particles = MakeParticles();
    Loop::Advance(0.02f);
    EXPECT_EQ(Light(32, 32), 0);
    particles.Emit(1);
    Loop::Advance(0.02f);
    EXPECT_GT(Light(32, 32), 0.5f);
    EXPECT_EQ(Light(2, 2), 0);
    Loop::Advance(0.1f, 11);
    EXPECT_EQ(particles.Count(), 0);  // a life of one second
    EXPECT_EQ(Light(32, 32), 0);

    particles.rate = 100;
    particles.Play();
    Loop::Advance(0.1f, 5);
    EXPECT_NEAR(particles.Count(), 50, 1);
    particles.Stop();
    Loop::Advance(0.1f);
    EXPECT_NEAR(particles.Count(), 50, 1);  // those alive live on
    particles.Clear();
    EXPECT_EQ(particles.Count(), 0);
    particles.most = 7;
    particles.Emit(100);
    EXPECT_EQ(particles.Count(), 7);
}

TEST_F(EffectTest, AnEmissionDecidesPlaceSpeedAndSizeItself) {
    ParticleSystem& particles = MakeParticles();
    particles.Emit({.position = Vector3(-1.5f, 0, 2), .velocity = Vector3(3, 0, 0), .size = 0.8f}, 1);
    Loop::Advance(0.02f);
    EXPECT_GT(Light(10, 32), 0.1f);
    EXPECT_EQ(Light(56, 32), 0);
    Loop::Advance(0.1f, 9);
    EXPECT_EQ(Light(10, 32), 0);
    EXPECT_GT(Light(52, 32), 0.1f);
}

TEST_F(EffectTest, PlayStopAndClearReachTheSystemsBelow) {
    ParticleSystem& above = MakeParticles();
    auto& object = SceneObject::Make("below", &above.Object());
    auto& below = object.Add<ParticleSystem>();
    above.Stop();
    EXPECT_TRUE(below.IsStopped());
    above.Play();
    EXPECT_TRUE(below.IsPlaying());
    above.FastForward(0.5f);
    EXPECT_NEAR(below.Count(), 5, 1);
    above.Clear();
    EXPECT_EQ(below.Count(), 0);
}

TEST_F(EffectTest, LinesFaceTheCameraAndTrailsShortenWithTime) {
    auto& line = SceneObject::Make("line").Add<LineRenderer>();
    line.material = Material::Load("Effects/Line");
    line.startWidth = line.endWidth = 0.5f;
    line.SetPoints({{-1, 0, 1}, {1, 0, 1}});
    Loop::Advance(0.02f);
    EXPECT_EQ(Light(32, 32), 1);
    EXPECT_EQ(Light(32, 50), 0);
    line.SetPoints({});
    Loop::Advance(0.02f);
    EXPECT_EQ(Light(32, 32), 0);

    auto& trail = SceneObject::Make("trail").Add<TrailRenderer>();
    trail.material = line.material;
    trail.startWidth = trail.endWidth = 0.5f, trail.time = 0.5f;
    for (int i = 0; i <= 10; ++i) {
        trail.Object().SetPosition({-1 + 0.2f * static_cast<float>(i), 0, 1});
        Loop::Advance(0.1f);
    }
    EXPECT_EQ(Light(50, 32), 1);
    EXPECT_EQ(Light(10, 32), 0);  // older than half a second
    trail.time = 0;
    Loop::Advance(0.1f, 2);
    EXPECT_EQ(Light(50, 32), 0);
}

TEST_F(EffectTest, TheSunsObjectLooksWhereItsLightGoes) {
    auto& environment = SceneObject::Make("environment").Add<Environment>();
    auto& sun = SceneObject::Make("sun").Add<Engine::Light>();
    for (Vector3 towards : {Vector3(0, 1, 1), Vector3(-1, 0.2f, 0)}) {
        environment.light = New<LightPreset>();
        environment.light->SunDirection = towards;
        Loop::Advance(0.02f);
        EXPECT_LT(Angle(sun.Object().ForwardAxis(), -towards), 0.1f);
    }
}

}  // namespace
