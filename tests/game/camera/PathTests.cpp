#include <gtest/gtest.h>

#include "engine/core/Errors.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Loop.h"
#include "game/camera/CameraPathManager.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/presentation/CareerCameraTrigger.h"

using namespace Game;

namespace {

PathCurve Straight(Vector3 from, Vector3 to) {
    return {.startPoint = from,
            .handlePoint1 = from + (to - from) / 3.f,
            .handlePoint2 = to - (to - from) / 3.f,
            .endPoint = to};
}

void ExpectNear(Vector3 value, Vector3 expected) {
    EXPECT_LT(Length(value - expected), 0.01f) << ToText(Borrow(value)) << " is not " << ToText(Borrow(expected));
}

}  // namespace

// A way of 10 m to the right and 30 m ahead.
TEST(Path, TimesGoByLengthAndEndOrGoRound) {
    PathData path{.name = "way", .curves = {Straight({0, 0, 0}, {10, 0, 0}), Straight({10, 0, 0}, {10, 0, 30})}};
    path.CalculateDistance();
    EXPECT_NEAR(path.Distance(), 40, 0.01f);
    ExpectNear(path.GetPointAtTime(0), {0, 0, 0});
    ExpectNear(path.GetPointAtTime(0.25f), {10, 0, 0});
    ExpectNear(path.GetPointAtTime(0.5f), {10, 0, 10});
    ExpectNear(path.GetPointAtTime(7), {10, 0, 30});
    ExpectNear(path.GetTangentAtTime(0.6f), {0, 0, 1});
    ExpectNear(path.GetPointWithOffsetByIndex(0.5f, 2), {12, 0, 10});
    EXPECT_NEAR(path.AdvanceTrackTime(0.5f, 10), 0.75f, 0.001f);
    EXPECT_NEAR(path.GetClosestPointTime({12, 0, 20}, 0, 0.99f, 99), 0.75f, 0.02f);

    path.isClosed = true;
    ExpectNear(path.GetPointAtTime(1.5f), {10, 0, 10});
    ExpectNear(path.GetPointAtTime(-0.5f), {10, 0, 10});
    EXPECT_THROW(PathData{}.GetPointAtTime(0), Error);
}

// A shot of two seconds along the first way, then one of three along the second.
class Flight : public testing::Test {
protected:
    Flight() {
        Loop::Reset();
        camera = SceneObject::Make("Camera").Add<Camera>();
        SceneObject& object = SceneObject::Make("Path");
        player = object.Add<BenchmarkCameraPathManager>();
        player->currentCamera = camera;
        player->data = "Cameras/TwoShots";
        player->Init();
        EventManager::AddEventListener(BenchmarkCameraPathEvent::ID, {this, &Flight::Hear});
    }
    ~Flight() override {
        EventManager::RemoveEventListener(BenchmarkCameraPathEvent::ID, {this, &Flight::Hear});
        Loop::Reset();
    }
    void Hear(const BenchmarkCameraPathEvent& event) { heard += EnumToText(event.Phase) + " "; }
    Vector3 Place() const { return camera->Object().Position(); }

    Ref<Camera> camera;
    Ref<BenchmarkCameraPathManager> player;
    std::string heard;
};

TEST_F(Flight, ShowsAnyMomentAndPlaysItsShotsOnce) {
    EXPECT_EQ(player->Duration(), 5);
    player->SetTimeAndPause(2.5f);
    ExpectNear(Place(), {0, 5, 0.5f});
    EXPECT_NEAR(camera->fieldOfView, 40, 0.1f);
    player->SetTimeAndPause(5);
    ExpectNear(Place(), {0, 5, 3});

    heard = "";
    player->PlayPath();
    Loop::Advance(0.05f, 20);
    ExpectNear(Place(), {1, 0, 0});
    player->PausePath();
    Loop::Advance(0.05f, 20);
    player->ResumePath();
    Loop::Advance(0.05f, 10);
    ExpectNear(Place(), {1.5f, 0, 0});
    Loop::Advance(0.05f, 80);
    EXPECT_FALSE(player->IsPlaying);
    EXPECT_EQ(heard, "Play Pause Resume Stop ");
}

// The hub's car drives into a volume that asks for a view, and into one that doesn't.
TEST(CareerCarCollider, TellsTheViewOfAVolumeOnce) {
    struct Ear : Living {
        std::string heard;
        Ear() { EventManager::AddEventListener(CameraChangeSettingEvent::ID, {this, &Ear::Hear}); }
        ~Ear() override { EventManager::RemoveEventListener(CameraChangeSettingEvent::ID, {this, &Ear::Hear}); }
        void Hear(const CameraChangeSettingEvent& event) { heard += event.settings + " "; }
    } ear;
    Loop::Reset();
    auto volume = [](float z) -> SceneObject& {
        SceneObject& object = SceneObject::Make("Volume");
        object.layer = Layers::TRIGGERS;
        object.SetPosition({0, 0, z});
        object.Add<BoxCollider>().isTrigger = true;
        return object;
    };
    volume(3).Add<CareerCameraTrigger>().cameraSetting = "near";
    volume(6);
    SceneObject& car = SceneObject::Make("Car");
    car.layer = Layers::CARS;
    car.Add<RigidBody>();
    car.Add<BoxCollider>().isTrigger = true;
    car.Add<CareerCarCollider>();
    for (int i = 0; i < 40; ++i) {
        car.SetPosition({0, 0, 0.25f * static_cast<float>(i)});
        Loop::Advance(0.02f);
    }
    EXPECT_EQ(ear.heard, "near ");
    Loop::Reset();
}
