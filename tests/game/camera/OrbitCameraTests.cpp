#include "game/camera/OrbitCamera.h"

#include <gtest/gtest.h>

#include <cmath>

#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"

using namespace Game;

namespace {

class Orbit : public testing::Test {
protected:
    void SetUp() override {
        Loop::Reset();
        Window::EnsureOpen();
        place = &SceneObject::Make("place");
        camera = &SceneObject::Make("camera");
        place->SetPosition({0, 0, 1.8f});
        place->SetLocalEuler({0, 226, 0});
        camera->tag = "MainCamera";
        camera->Add<Camera>();
        orbit = &camera->Add<OrbitCamera>();
        orbit->idleAnimationXStep = orbit->idleAnimationYStep = 0;
        orbit->Show(*place, Size);
    }
    void TearDown() override { Loop::Reset(); }
    static void Run(float seconds) {
        for (float time = 0; time < seconds; time += 0.02f) Loop::Advance(0.02f);
    }
    // Degrees around the car, from behind it.
    float YawSeen() const {
        Vector3 way = Inverse(place->Rotation()) * camera->ForwardAxis();
        return Repeat(std::atan2(way.x, way.z) * RadiansToDegrees, 360);
    }
    const Vector3 Size{2, 1.3f, 4.8f};
    SceneObject *place = nullptr, *camera = nullptr;
    OrbitCamera* orbit = nullptr;
};

}  // namespace

TEST_F(Orbit, ArrivesAtANamedViewAndStaysThereUntilAFingerTurnsIt) {
    Run(0.1f);
    EXPECT_NEAR(YawSeen(), 134, 0.5f);
    Started<> way = orbit->RotateToTypeId("VIEW");
    Run(0.3f);
    EXPECT_FALSE(way.Done());
    Run(0.4f);
    EXPECT_TRUE(way.Done());
    EXPECT_NEAR(YawSeen(), 128, 0.5f);
    Run(1);
    EXPECT_NEAR(YawSeen(), 128, 0.5f);

    orbit->Turn({100, 0});
    Run(2);
    EXPECT_NEAR(YawSeen(), 128 + 36, 0.5f);
    for (int i = 0; i < 10; ++i) orbit->Turn({0, -100});  // the finger pulls down: it looks from above
    Run(2);
    EXPECT_NEAR(camera->EulerAngles().x, orbit->CurrentSettings().angleXRestraint.Max, 0.5f);

    // A finger leads it nowhere else on the way, through the floor for one, and is followed from there.
    way = orbit->RotateToTypeId("default_edit");
    orbit->Turn({100, 400});
    Run(0.7f);
    EXPECT_NEAR(YawSeen(), 134, 0.5f);
    orbit->Turn({50, 0});
    Run(2);
    EXPECT_NEAR(YawSeen(), 134 + 18, 0.5f);
    EXPECT_NEAR(camera->EulerAngles().x, orbit->CurrentSettings().angleXRestraint.Default, 0.5f);

    // A call takes the place of a running one.
    Started<> first = orbit->RotateToTypeId("view"), second = orbit->RotateToTypeId("default_edit", false, true);
    Run(1);
    EXPECT_TRUE(first.Done() && second.Done());
    EXPECT_NEAR(YawSeen(), 134, 0.5f);
}

TEST_F(Orbit, KeepsTheCarWithinTheFreeSpaceFromAllSidesAndBetweenWalls) {
    orbit->roomMin = {-6, 0.25f, -7};
    orbit->roomMax = {9, 4, 9};
    auto& lens = camera->Get<Camera>();
    lens.shift = {0.2f, -0.1f};
    const Vector2 share(0.55f, 0.6f);
    orbit->SetRoom(share);
    for (int side = 0; side < 24; ++side) {
        SCOPED_TRACE(side * 15);
        orbit->Turn({15 / 0.36f, 0});
        Run(1.5f);
        Vector3 at = camera->Position();
        EXPECT_TRUE(at.x > -6.01f && at.x < 9.01f && at.z > -7.01f && at.z < 9.01f) << at.x << " " << at.z;
        Vector2 low(9), high(-9);
        for (int corner = 0; corner < 8; ++corner) {
            Vector3 point(corner & 1 ? 1 : -1, corner & 2 ? 1.3f : 0, corner & 4 ? 2.4f : -2.4f);
            Vector3 seen = lens.ToViewport(place->ToWorld(point)) * 2.f - Vector3(1);
            low = {std::min(low.x, seen.x), std::min(low.y, seen.y)};
            high = {std::max(high.x, seen.x), std::max(high.y, seen.y)};
        }
        EXPECT_GT(low.x, 0.2f - share.x - 0.06f);
        EXPECT_LT(high.x, 0.2f + share.x + 0.06f);
        EXPECT_GT(low.y, -0.1f - share.y - 0.06f);
        EXPECT_LT(high.y, -0.1f + share.y + 0.06f);
        EXPECT_GT(high.x - low.x, 0.55f) << "and fills it";
        EXPECT_NEAR((low.x + high.x) / 2, 0.2f, 0.05f) << "in its middle";
    }
}
