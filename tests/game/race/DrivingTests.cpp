#include <algorithm>
#include <cmath>

#include "engine/core/Format.h"
#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "game/camera/FinishCameraModules.h"
#include "game/camera/FollowCameraModules.h"
#include "game/camera/RaceCamera.h"
#include "game/camera/StartCameraModules.h"
#include "game/car/CarInput.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/PlayerCarDamageEvent.h"
#include "game/car/RoadTriggers.h"
#include "game/car/StartCarModifiers.h"
#include "game/car/TrafficCarControl.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/presentation/Sparks.h"
#include "game/race/MinimapController.h"
#include "tests/game/race/RaceFixture.h"
#include "tests/support/Player.h"

using namespace Engine;
using namespace Game;

namespace {

// What a player does on the road, and what he gets for it.
class DrivingTest : public RaceTest {
protected:
    ~DrivingTest() override { Window::Resize(1280, 720); }
    RaceController& Drive(const std::string& traffic = "", int rivals = 0, int ghosts = 0) {
        Ptr<RaceData> race = Describe(rivals);
        for (int i = 0; i < ghosts; ++i) race->BotMembers()[static_cast<size_t>(i)]->IsGhost = true;
        race->StartType = RaceStartType::Moving;
        race->Track->TrafficSet = traffic;
        Window::Resize(160, 90);  // nobody looks
        RaceController& controller = Begin(race);
        Camera::Main()->layers = 0;
        controller.SetPhase(RacePhase::StartAnimation);
        controller.SetPhase(RacePhase::Go);
        EventManager::DispatchEvent(SetActiveInputEvent(true));
        me = dynamic_cast<PlayerCarControl&>(*controller.PlayerCar()->controlComp);
        me->SetSpeed(40);
        me->ApplyTransmission(5);
        Wait(3);
        return controller;
    }
    static void Wait(float seconds) {
        for (float time = 0; time < seconds; time += 0.02f) Loop::Advance(0.02f);
    }
    static void Key(Engine::Key key, bool down) {
        Input::Inject({.kind = down ? InputEvent::Kind::KeyDown : InputEvent::Kind::KeyUp, .key = key});
    }
    Ref<PlayerCarControl> me;
};

// Also when the window changes on the way.
TEST_F(DrivingTest, OnAScreenOfAnyShapeThePlayerSeesHisCarAboveTheGaugesAndTheRoadAhead) {
    constexpr float Gauges = 110, Ahead = 100;  // canvas units, metres
    Drive();
    RaceCamera::Instance()->SetActiveModule<RaceCameraModuleDuringRace>();
    for (auto [width, height] : {std::pair{160, 90}, {120, 90}, {90, 90}, {90, 160}, {90, 200}, {200, 90}, {320, 90}}) {
        SCOPED_TRACE(Format("{0} x {1}", width, height));
        Window::Resize(width, height);
        Wait(3);
        const Camera& eye = *Camera::Main();
        const Vector3 size = me->car->Size(), right = me->Object().RightAxis() * (size.x / 2);
        const Vector3 tail = me->MainPosition() - me->Object().ForwardAxis() * (size.z / 2);
        const Trajectory& road = *TrajectoryController::Instance()->CentralTrajectory();
        const Vector3 goal = road.GetPointAtTime(road.AdvanceTrackTime(me->trackProgressTime, Ahead));
        EXPECT_GT(eye.ToScreen(tail).y, Gauges * std::min(width / 1000.f, height / 450.f)) << "the bumper";
        EXPECT_GT(eye.ToViewport(goal).y, eye.ToViewport(me->MainPosition() + Up * size.y).y) << "hidden by the car";
        EXPECT_LT(eye.ToViewport(goal).y, 0.85f);
        EXPECT_GT(eye.ToScreen(tail + right).x - eye.ToScreen(tail - right).x, 0.12f * std::min(width, height));
    }
}

TEST_F(DrivingTest, OnAScreenOfAnyShapeTheMapOfTheRoadStandsUnderTheButtons) {
    const Camera& map = *Instantiate(Template::Load("Prefabs/Minimap")).Get<MinimapController>().camera;
    auto placeOn = [&](int width, int height) {  // in canvas units, as the buttons have it
        Window::Resize(width, height);
        Wait(0.1f);
        const Vector2 screen = Canvas::ScreenSize() / Canvas::ScreenScale();
        const Rect& part = map.part;
        return Vector4((1 - part.x) * screen.x, (1 - part.y) * screen.y, part.width * screen.x, part.height * screen.y);
    };
    const Vector4 plain = placeOn(160, 90);
    for (auto [width, height] : {std::pair{90, 160}, {200, 90}, {320, 90}})
        EXPECT_LT(glm::distance(placeOn(width, height), plain), 0.1f) << width;
}

TEST_F(DrivingTest, TheRoadRunsIntoStreaksAtSpeedAndNobodySeesItStretch) {
    auto grain = [] { return std::get<Vector4>(*Material::GetGlobal("_Grain")); };  // size: x, y; strength: z
    Drive();
    const Vector4 plain = grain();
    RaceCamera::Instance()->SetActiveModule<RaceCameraModuleDuringRace>();
    for (int step = 0; step < 100; ++step) {
        const Vector4 before = grain();
        Wait(0.02f);
        if (grain().y != before.y) EXPECT_LT(std::max(grain().z, before.z), 0.2f);
    }
    EXPECT_LT(grain().y, plain.y / 10);
    EXPECT_GT(grain().z, plain.z);
    RaceCamera::Instance()->StopCurrentModule();
    Wait(0.02f);
    EXPECT_EQ(grain(), plain) << "in another shot";
}

// Or he looks out of the inside of his car.
TEST_F(DrivingTest, TheViewChangesAtOnceAlsoWhileTheCarShakesFromAHit) {
    Drive();
    RaceCamera& camera = *RaceCamera::Instance();
    camera.SetActiveModule<RaceCameraModuleDuringRace>();
    auto ahead = [&] {  // of the middle of the car
        return Dot(Camera::Main()->Object().Position() - me->Object().Position(), me->Object().ForwardAxis());
    };
    Wait(2);
    EventManager::DispatchEvent(PlayerCarDamageEvent(0));
    Wait(0.1f);
    camera.SwitchRaceSettingsInRace();
    for (int i = 0; i < 50; ++i) {
        Wait(0.02f);
        ASSERT_GT(ahead(), 0.8f) << "on the bonnet, after " << i;
    }
    EventManager::DispatchEvent(PlayerCarDamageEvent(0));
    Wait(0.1f);
    camera.SwitchRaceSettingsInRace();
    Wait(0.02f);
    EXPECT_LT(ahead(), -5) << "and behind the car";
}

// Or a road that stood still now and then would tremble.
TEST_F(DrivingTest, CameraAndTrafficMoveEvenlyHoweverOftenPicturesCome) {
    Drive("all_lanes_02");
    RaceCamera::Instance()->SetActiveModule<RaceCameraModuleDuringRace>();
    me->isOverrun = true;
    Wait(2);
    std::vector<SceneObject*> things = {&Camera::Main()->Object()};
    for (auto* car : Scenes::FindAll<TrafficCarControl>())
        if (!car->isCrashed) things.push_back(&car->Object());
    int moving = 0;
    for (SceneObject* thing : things) {
        float least = 1000, most = 0;
        for (int i = 0; i < 12; ++i) {
            Vector3 before = thing->Position();
            Loop::Advance(1 / 60.f);
            float metres = Distance(before, thing->Position());
            least = std::min(least, metres), most = std::max(most, metres);
        }
        if (most == 0) continue;  // it waits
        ++moving;
        EXPECT_LT(most, 1.1f * least) << thing->name;
    }
    EXPECT_GT(moving, 2);
}

// It stands on the road, and time may run out anywhere.
TEST_F(DrivingTest, NobodyDrivesThroughTheCameraThatWatchesTheEnd) {
    Drive("all_lanes_02");
    EXPECT_FALSE(Scenes::FindAll<TrafficCarControl>().empty());
    RaceCamera::Instance()->SetActiveModule<RaceCameraModuleFinish1>();
    EXPECT_TRUE(Scenes::FindAll<TrafficCarControl>().empty()) << "nor into the player's car, which nobody steers now";
}

// The shot swings from before the car to its right side, and on behind it.
TEST_F(DrivingTest, AFlyingStartIsShownWithoutALeapAlthoughThePlayerSteersTowardsTheCamera) {
    Drive();
    RaceCamera& camera = *RaceCamera::Instance();
    me->GetCarModifier<StartMovingPlayerCarModifier>()->Start();
    Ptr<RaceCameraModule> shot = camera.SetActiveModule<RaceCameraModuleStartMoving>();
    Key(Key::Right, true);
    float nearest = 1000, height = 0;
    while (shot->IsActive()) {
        height = Camera::Main()->ToViewport(me->Object().Position()).y;
        Wait(0.02f);
        nearest = std::min(nearest, Distance(Camera::Main()->Object().Position(), me->Object().Position()));
    }
    Key(Key::Right, false);
    EXPECT_GT(nearest, 4) << "it goes aside with the car";
    EXPECT_GT(Camera::Main()->Object().Position().y - me->MainPosition().y, 2.5f) << "and looks over the wall";
    camera.SetActiveModule<RaceCameraModuleDuringRace>();
    Wait(0.02f);
    EXPECT_NEAR(Camera::Main()->ToViewport(me->Object().Position()).y, height, 0.03f);
}

TEST_F(DrivingTest, ADriftEndsAlthoughTheArrowIsHeld) {
    Drive();
    Key(Key::Right, true);
    Wait(0.1f);
    Key(Key::Down, true);
    Wait(6);
    EXPECT_GT(me->drifMetersContinuousMax, 20);
    EXPECT_LT(me->drifMetersContinuousMax, 250) << "as with a finger";
    float beside = me->trajectoryOffset;
    Wait(0.3f);
    EXPECT_GT(me->trajectoryOffset, beside) << "the held arrow steers again";
    Key(Key::Right, false);
    Key(Key::Down, false);
}

TEST_F(DrivingTest, TheOrderOfADriftsTwoKeysIsOpen) {
    Drive();
    for (auto [first, second] : {std::pair{Key::Right, Key::Down}, {Key::Down, Key::Right}}) {
        Key(first, true);
        Wait(0.1f);
        EXPECT_FALSE(me->isDrifting);
        Key(second, true);
        Wait(0.1f);
        EXPECT_TRUE(me->isDrifting);
        while (me->isDrifting) Wait(0.1f);
        Wait(1);
        EXPECT_FALSE(me->isDrifting) << "what is held begins no second one";
        Key(first, false);
        Key(second, false);
        Wait(0.1f);
    }
}

// Who changes sides lets go of the one arrow a moment after he pressed the other.
TEST_F(DrivingTest, OfBothArrowsTheOnePressedLastSteersAndDrifts) {
    Drive();
    for (auto [first, second, side] : {std::tuple{Key::Left, Key::Right, 1}, {Key::Right, Key::Left, -1}}) {
        Key(first, true);
        Wait(0.1f);
        Key(second, true);
        Wait(0.1f);
        EXPECT_EQ(me->steeringInput, side);
        me->CanDriftRight = false;  // the road asks for one there
        Key(Key::Down, true);
        Wait(0.2f);
        EXPECT_GT(me->driftingForcedAngle * static_cast<float>(side), 0);
        Key(Key::Down, false);
        Key(second, false);
        while (me->isDrifting) Wait(0.1f);
        Wait(0.1f);
        EXPECT_EQ(me->steeringInput, -side);
        Key(first, false);
        Wait(0.1f);
        EXPECT_EQ(me->steeringInput, 0);
    }
}

TEST_F(DrivingTest, AnItemOfANitroLanePaysOnce) {
    RaceController& race = Drive();
    auto& item = SceneObject::Make("item", &race.Object()).Add<NitroLaneTrigger>();
    item.Object().layer = Layers::TRIGGERS;
    item.Object().Add<BoxCollider>().isTrigger = true;
    item.Object().SetPosition(me->Trajectory->GetPointAtTime(me->trajectoryTime + 20 / me->Trajectory->Distance()));
    item.Init({.amount = 20});
    auto nitro = me->GetCarModifier<NitroCarModifier>();
    float before = nitro->Percents();
    Wait(1);
    EXPECT_NEAR(nitro->Percents(), before + 0.2f, 0.1f);
}

TEST_F(DrivingTest, TheWallLetsACarGoHoweverRareThePicturesAre) {
    constexpr float Near = 0.6f, Longest = 1.5f;  // metres, seconds
    Drive();
    for (float picture : {0.02f, 0.2f}) {
        Key(Key::Left, true);
        float atWall = 0, longest = 0;
        for (float time = 0; time < 10; time += picture) {
            Loop::Advance(picture);
            float gap = me->offsetLeft + me->currentTrajectoryOffset - me->car->Size().x / 2;
            atWall = gap < Near ? atWall + picture : 0;
            longest = std::max(longest, atWall);
        }
        EXPECT_GT(longest, 0) << "it was there";
        EXPECT_LT(longest, Longest) << "a picture each " << picture << " s";
        Key(Key::Left, false);
        Wait(0.1f);
    }
}

// From a standing start, with an arrow held: the picture turns with him.
TEST_F(DrivingTest, TheFirstTouchOfAWallThrowsNobodyRound) {
    constexpr float Most = 4;  // degrees in one step
    Drive();
    Key(Key::Left, true);
    for (float speed = 6; speed < 14; speed += 0.04f) {
        me->SetSpeed(speed);
        const Vector3 before = me->Velocity();
        Wait(0.02f);
        ASSERT_LT(Angle(before, me->Velocity()), Most) << "at " << speed << " m/s";
    }
    Key(Key::Left, false);
    EXPECT_GT(RaceController::Instance()->PlayerDamage(), 0) << "it was there";
}

TEST_F(DrivingTest, WhoIsInsideARivalSlidesOffHim) {
    RaceController& race = Drive("", 1);
    CarControl& rival = *race.BotCars()[0]->controlComp;
    rival.Trajectory = me->Trajectory;
    rival.SetPositionAndRotation(me->trajectoryTime);
    rival.trajectoryOffset = rival.currentTrajectoryOffset = me->currentTrajectoryOffset + 0.5f;
    for (float time = 0; time < 1.5f; time += 0.02f) {
        rival.SetSpeed(me->Speed());
        Wait(0.02f);
    }
    const Vector3 way = rival.MainPosition() - me->MainPosition();
    EXPECT_LT(std::abs(Dot(way, me->Object().ForwardAxis())), 4);
    EXPECT_GT(std::abs(Dot(way, me->Object().RightAxis())), 0.9f * (me->halfWidth + rival.halfWidth));
}

TEST_F(DrivingTest, WhoHoldsAKeyBetweenAWallAndARivalIsNotThrownToAndFro) {
    constexpr float Swing = 3;  // degrees
    RaceController& race = Drive("", 1);
    CarControl& rival = *race.BotCars()[0]->controlComp;
    rival.Find<CarInput>()->SetEnabled(false);
    rival.Trajectory = me->Trajectory;
    const float wall = me->offsetRight - 1.3f, time = me->trajectoryTime;
    for (auto [car, aside] : {std::pair<CarControl*, float>{me.Get(), wall}, {&rival, wall - 2.2f}}) {
        car->ResetPositionAndRotation(time);
        car->trajectoryOffset = car->currentTrajectoryOffset = aside;
        car->SetPositionAndRotation(car->MainPosition() + car->MainRotation() * Right * aside, car->MainRotation());
    }
    Key(Key::Right, true);
    rival.steeringInput = 1;
    float extreme = 0, side = 1;
    int turns = 0, sparks = 0;
    for (float seconds = 0; seconds < 2; seconds += 0.02f) {
        me->SetSpeed(40);
        rival.SetSpeed(40);
        Wait(0.02f);
        const Vector3 way = Inverse(me->Trajectory->GetTransformByTime(me->trajectoryTime).rotation) * me->Velocity();
        const float now = std::atan2(way.x, way.z) * RadiansToDegrees;
        if ((now - extreme) * side > 0) extreme = now;
        if ((extreme - now) * side > Swing) extreme = now, side = -side, ++turns;
        auto effects = me->Object().FindAll<FxSparks01>();
        sparks += std::ranges::any_of(effects, [](auto* effect) { return effect->IsRunningFx(); });
    }
    Key(Key::Right, false);
    EXPECT_LE(turns, 2);
    EXPECT_GT(sparks, 80) << "of 100 pictures";
}

TEST_F(DrivingTest, OnlyAGhostIsDrivenThrough) {
    RaceController& race = Drive("", 2, 1);
    CarControl &ghost = *race.BotCars()[0]->controlComp, &rival = *race.BotCars()[1]->controlComp;
    auto place = [&](CarControl& car, float ahead) {
        car.Find<CarInput>()->SetEnabled(false);
        car.Trajectory = me->Trajectory;
        car.SetPositionAndRotation(me->Trajectory->AdvanceTrackTime(me->trajectoryTime, ahead));
    };
    place(ghost, 6);
    place(rival, 6);
    me->ActivateNitro();
    for (float time = 0; time < 2; time += 0.02f) {
        ghost.SetSpeed(20);
        rival.SetSpeed(30);
        Wait(0.02f);
    }
    auto ahead = [&](CarControl& car) {
        return Dot(car.MainPosition() - me->MainPosition(), me->Object().ForwardAxis());
    };
    EXPECT_LT(ahead(ghost), -4);
    EXPECT_GT(ahead(rival), 4);
    EXPECT_EQ(me->trajectoryOffset, 0) << "nobody pushed him aside";
}

TEST_F(DrivingTest, NitroDrivesAboveTheTopSpeedAsLongAsItBurns) {
    Drive();
    auto nitro = me->GetCarModifier<NitroCarModifier>();
    nitro->RestoreFull();
    me->ActivateNitro();
    Wait(0.1f);
    float fastest = 0;
    for (; nitro->Enabled(); Loop::Advance(0.02f)) fastest = std::max(fastest, me->Speed());
    EXPECT_GT(fastest, me->carParams->speedMax + 8);
    Loop::Advance(0.02f);
    EXPECT_LE(me->Speed(), me->carParams->speedMax);
}

TEST_F(DrivingTest, WhoRunsIntoTrafficGoesOnWithTheQuestThatWantsIt) {
    auto quest = New<CrateQuestData>(CrateQuestData{.Id = 5});  // in a common car
    Profile().CrateQuest.Quests = {quest};
    Drive("all_lanes_00");
    for (int i = 0; i < 100 && quest->Progress == 0; ++i) Wait(0.2f);
    EXPECT_GT(quest->Progress, 0);
}

}  // namespace
