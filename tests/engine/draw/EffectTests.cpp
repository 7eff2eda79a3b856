#include <gtest/gtest.h>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Environment.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/LensFlare.h"
#include "engine/draw/Light.h"
#include "engine/draw/LineRenderer.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/RenderCube.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "tests/support/PlainQuality.h"

using namespace Engine;

namespace {

class EffectTest : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        Window::EnsureOpen();
        Window::Resize(64, 64);
        SetPlainQuality();
        camera = SceneObject::Make("camera").Add<Camera>();
        camera->fieldOfView = 90;
        camera->clear = Clear::Colour;
    }
    void TearDown() override {
        Loop::Reset();
        Quality::SetSmoothEdges(true);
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

    particles.Clear();
    particles.most = 1;
    for (float x : {-1.5f, 1.5f}) particles.Emit({.position = Vector3(x, 0, 2), .size = 0.8f}, 1);
    Loop::Advance(0.02f);
    EXPECT_EQ(Light(10, 32), 0) << "the oldest makes room";
    EXPECT_GT(Light(52, 32), 0.1f);
}

TEST_F(EffectTest, OnASlowDeviceAFlameIsSeenAtItsWholeLength) {
    ParticleSystem& particles = MakeParticles();
    particles.Object().SetPosition({-1.5f, 0, 2});
    particles.Object().SetRotation(LookRotation(Right));
    particles.speed = {30, 30}, particles.life = {0.09f, 0.09f}, particles.size = {1, 1}, particles.rate = 200;
    particles.Play();
    Loop::Advance(0.1f, 5);
    EXPECT_GT(Light(10, 32), 0.1f);
    EXPECT_GT(Light(32, 32), 0.1f);
}

TEST_F(EffectTest, OnASlowDeviceASparkIsSeenThatLivesShorterThanAPicture) {
    ParticleSystem& particles = MakeParticles();
    particles.life = {0.06f, 0.06f};
    particles.Emit(1);
    Loop::Advance(0.1f);
    EXPECT_GT(Light(32, 32), 0.5f);
    Loop::Advance(0.1f);
    EXPECT_EQ(particles.Count(), 0);
}

TEST_F(EffectTest, WhatBeginsInAPauseHasNotMoved) {
    ParticleSystem& particles = MakeParticles();
    particles.Object().SetRotation(LookRotation(Right));
    particles.speed = {180, 180};
    Time::SetScale(0);
    particles.Emit(1);
    Loop::Advance(1 / 60.f);
    EXPECT_GT(Light(32, 32), 0.5f);
}

TEST_F(EffectTest, PlayStopAndClearReachTheSystemsBelow) {
    ParticleSystem& above = MakeParticles();
    auto& object = SceneObject::Make("below", &above.Object());
    auto& below = object.Add<ParticleSystem>();
    above.Stop();
    EXPECT_FALSE(below.IsPlaying());
    above.Play();
    EXPECT_TRUE(below.IsPlaying());
    above.FastForward(0.5f);
    EXPECT_NEAR(below.Count(), 5, 1);
    above.Clear();
    EXPECT_EQ(below.Count(), 0);

    object.SetActive(false);
    auto& off = object.Add<ParticleSystem>();
    off.SetEnabled(false);
    object.SetActive(true);
    above.Play();
    EXPECT_FALSE(off.IsPlaying());
    EXPECT_NO_THROW(above.Clear());  // it has nothing to show yet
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

// Shows its own camera's picture of the scene.
class Monitor : public Component, public DrawListener {
public:
    int told = 0;
    Ptr<RenderTexture> picture = New<RenderTexture>(8, 8);
    void OnBeforeDrawn(const CameraView& view) override {
        if (++told > 10) return;
        CameraView behind = view;
        behind.LookFrom({0, 0, 0}, Euler(0, 180, 0));
        picture->Clear({0, 1, 0});
        Target target(*picture);
        SceneRenderer::Draw(behind);
        Find<MeshRenderer>()->material->Set("_MainTex", Ptr<Texture>(picture));
    }
    TYPE_OF(Monitor, Component)
};
FIELDS(Monitor)

MeshRenderer& ShowSquare(Vector3 direction, const char* shader, Color color) {
    auto& renderer = SceneObject::Make("square").Add<MeshRenderer>();
    renderer.mesh = New<Mesh>();
    renderer.mesh->vertices = {{-1, -1, 0}, {-1, 1, 0}, {1, 1, 0}, {1, -1, 0}};
    renderer.mesh->uv = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    renderer.mesh->triangles = {0, 1, 2, 0, 2, 3};
    renderer.mesh->Changed();
    renderer.material = New<Material>(shader);
    renderer.material->Set("_Color", color);
    renderer.Object().SetPosition(direction);
    renderer.Object().SetRotation(LookRotation(direction));
    return renderer;
}

TEST_F(EffectTest, AnObjectIsToldBeforeItIsDrawnAndCanDrawWhatItShows) {
    auto& square = ShowSquare({0, 0, 1}, "Custom/Utils/RenderFast", {});
    auto& monitor = square.Object().Add<Monitor>();
    ShowSquare({0, 0, -4}, "Test/Plain", {1, 0, 0});
    Loop::Advance(0.02f);
    Color middle = Screen::Picture()->ReadBack()->GetPixel(32, 32),
          edge = Screen::Picture()->ReadBack()->GetPixel(3, 3);
    EXPECT_GT(middle.r, 0.9f);
    EXPECT_GT(edge.g, 0.9f);
    EXPECT_EQ(monitor.told, 1);
    square.Object().SetPosition({0, 0, -2});  // out of sight
    Loop::Advance(0.02f);
    EXPECT_EQ(monitor.told, 1);
}

TEST_F(EffectTest, ACubeShowsEachThingWhereItStands) {
    struct Place {
        Vector3 direction;
        Color color;
    };
    const Place places[] = {{{9, 4, 2}, {1, 0, 0}},  {{-9, 3, 4}, {0, 1, 0}},  {{2, 9, 4}, {0, 0, 1}},
                            {{3, -9, 5}, {1, 1, 0}}, {{-4, -3, 9}, {0, 1, 1}}, {{5, -2, -9}, {1, 0, 1}}};
    for (auto& place : places) ShowSquare(place.direction, "Test/Plain", place.color);
    auto cube = New<RenderCube>(64);
    cube->Draw({0, 0, 0}, {}, 0.1f, 50);
    auto material = New<Material>("Test/Cube");
    material->Set("_Cube", Ptr<Texture>(cube));
    RenderTexture seen(1, 1);
    auto look = [&](Vector3 direction) {
        material->Set("_Direction", Vector4(direction, 0));
        Target target(seen);
        FullScreen::Draw(*material);
        return seen.ReadBack()->GetPixel(0, 0);
    };
    for (auto& place : places) {
        EXPECT_EQ(look(place.direction), place.color);
        EXPECT_EQ(look(-place.direction), Color(0, 0, 0));
    }
}

// Shows how far everything is.
class DepthView : public MaterialEffect {
public:
    bool NeedsDepth() const override { return true; }
    TYPE_OF(DepthView, MaterialEffect)
};
FIELDS(DepthView)

TEST_F(EffectTest, AnEffectCanReadHowFarThingsAre) {
    ShowSquare({0, 0, 2}, "Test/Plain", {1, 0, 0});
    camera->orthographic = true;
    camera->orthographicSize = 2, camera->near = 0, camera->far = 4;
    camera->Object().Add<DepthView>().material = New<Material>("Test/Depth");
    for (int samples : {0, 4}) {
        RenderTexture picture(32, 32, samples);
        camera->Render(picture);
        EXPECT_NEAR(picture.ReadBack()->GetPixel(16, 16).r, 0.5f, 0.01f);
        EXPECT_EQ(picture.ReadBack()->GetPixel(2, 2).r, 1);
    }
    for (int i = 0; i < 2; ++i) {  // what the first one needed is gone
        Ptr<Texture> photograph = camera->Photograph(32, 32);
        EXPECT_NEAR(photograph->GetPixel(16, 16).r, 0.5f, 0.01f);
        EXPECT_EQ(photograph->GetPixel(2, 2).r, 1);
    }
}

TEST_F(EffectTest, AFlareShinesAsBrightAsItIsToldAndHidesBehindThings) {
    auto& object = SceneObject::Make("lamp");
    object.SetPosition({0, 0, 3});
    auto& flare = object.Add<LensFlare>();
    flare.material = Material::Load("Effects/Flare");
    auto seen = [&](float brightness) {
        flare.SetBrightness(brightness);
        Loop::Advance(0.02f);
        return Light(32, 32);
    };
    EXPECT_GT(seen(1), seen(0.3f));
    EXPECT_GT(seen(0.3f), 0.05f);
    EXPECT_EQ(seen(0), 0);
    ShowSquare({0, 0, 2}, "Test/Plain", {0, 0, 1});
    EXPECT_EQ(seen(1), 0);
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

class FaultyEffect : public ImageEffect {
public:
    void Apply(const Ptr<RenderTexture>&, RenderTexture&) override { throw std::runtime_error("no picture"); }
    TYPE_OF(FaultyEffect, ImageEffect)
};
FIELDS(FaultyEffect)

TEST_F(EffectTest, AFaultyEffectLeavesThePictureToTheOthers) {
    camera->background = {0.5f, 0.5f, 0.5f};
    camera->Object().Add<FaultyEffect>();
    auto& effect = camera->Object().Add<MaterialEffect>();
    effect.material = New<Material>("Test/Darker");
    effect.material->Set("_Share", 0.5f);
    Log::SetPrinting(false);
    Loop::Advance(0.02f);
    Log::SetPrinting(true);
    EXPECT_NEAR(Light(32, 32), 0.25f, 0.01f);
}
