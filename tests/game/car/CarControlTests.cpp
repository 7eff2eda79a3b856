#include <gmock/gmock.h>

#include "engine/core/Time.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Loop.h"
#include "engine/sound/AudioSource.h"
#include "game/car/CarInput.h"
#include "game/car/DriftCarModifier.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/ObstacleControl.h"
#include "game/car/PlayerCar.h"
#include "game/car/PlayerCarDamageEvent.h"
#include "game/car/RaceEvents.h"
#include "game/car/RoadTriggers.h"
#include "game/car/TrafficCarControl.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameTime.h"
#include "game/frame/Layers.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/CarBuilding.h"
#include "game/start/ApplicationManager.h"
#include "tests/game/car/FakeRun.h"
#include "tests/game/race/RaceFixture.h"
#include "tests/support/Heard.h"

using namespace Engine;
using namespace Game;

namespace {

// The player's car on two kilometres of straight road, ten metres from the border on its left. Nothing else is there.
class CarControlTest : public testing::Test {
protected:
    CarControlTest() {
        Loop::Reset();
        Window::EnsureOpen();
        GlobalData::LoadConfigurations(true);
        GlobalData::GameSettings = New<GameSettings>();
        GlobalData::UserProfile = ApplicationManager::CreateProfile();

        auto& run = SceneObject::Make("race").Add<FakeRun>();
        List<Vector3> points;
        for (float metres = 0; metres <= 2000; metres += 5) points.push_back({0, 0, metres});
        run.centre = New<Trajectory>(TrajectoryInfo{}, points);
        SceneObject& border = SceneObject::Make("border", &run.Object());
        border.tag = Tags::ROAD_BORDER_LEFT;
        border.layer = Layers::TRACK_BORDER;
        border.SetPosition({-10, 0, 1000});
        border.Add<BoxCollider>().size = {1, 10, 2000};

        auto member =
            New<RaceMember>(RaceMemberType::Player, CarBuilding::ToCarData(*GlobalData::Configurations->Cars[0]));
        member->Parameters = New<RaceMemberParameters>(*member->CarData);
        run.description.Members = {member};
        run.player = car = New<PlayerCar>(member->CarData);
        car->Compile();
        player = car->controlComp.Get();
        player->Trajectory = run.centre;
        player->SetParams(New<CarParams>(*member));
        player->InitModifiers();
        player->ResetParams();
        player->ResetPositionAndRotation(0.1f);
        run.SetPhase(RacePhase::Go);
        player->isStarted = true;
    }
    ~CarControlTest() override {
        car->Destroy();
        Loop::Reset();
        GlobalData::UserProfile = nullptr;
        GlobalData::GameSettings = nullptr;
        GlobalData::Configurations = nullptr;
    }
    static void Step(int steps = 1) { Loop::Advance(Time::FixedStep() * static_cast<float>(steps)); }
    static void Finger(int which, InputEvent::Kind kind, Vector2 place) {
        Engine::Input::Inject({.kind = kind, .finger = which, .position = place});
        Step();
    }
    void Drive(float speed) {
        player->SetSpeed(speed);
        player->isOverrun = true;
        Step();
    }
    CarInput& Input() { return *car->inputComp; }

    Ptr<Car> car;
    Ref<CarControl> player;
};

TEST_F(CarControlTest, SpeedThatIsSetFromOutsideActsInTheNextStep) {
    Drive(20);
    player->SetSpeed(12);
    EXPECT_EQ(player->Speed(), 20);
    Step();
    EXPECT_EQ(player->Speed(), 12);
}

TEST_F(CarControlTest, IsSeenBetweenItsStepsAndAtOnceWhereItWasPut) {
    constexpr float Speed = 30;
    Drive(Speed);
    Step(2);
    SceneObject& seen = player->Object();
    for (float pictures : {30.f, 60.f, 144.f}) {
        SCOPED_TRACE(pictures);
        for (int i = 0; i < 20; ++i) {
            Vector3 before = seen.Position();
            Loop::Advance(1 / pictures);
            ASSERT_NEAR(Distance(before, seen.Position()), Speed / pictures, 0.01f);
        }
    }
    player->SetPositionAndRotation(player->MainPosition() - Forward * 3.f, NoRotation);
    EXPECT_EQ(seen.Position(), player->MainPosition());
    Loop::Advance(0);  // a picture before the next step
    EXPECT_EQ(seen.Position(), player->MainPosition());
}

TEST_F(CarControlTest, SetsOffStraightOnHoweverSlowly) {
    for (float speed = 0.01f; speed < 0.2f; speed += 0.01f) {
        Drive(speed);
        ASSERT_NEAR(player->WheelAngle(), 0, 1) << speed;
    }
}

TEST_F(CarControlTest, SteeringGetsFasterWhileItIsHeldAndEndsAtTheBorder) {
    Drive(player->MaxSpeed() / 2);
    player->carParams->control = 1;
    player->carParams->speedMax = 1000;
    Input().steering = -1;
    float before = player->trajectoryOffset;
    Step(2);  // the input of a frame is used in the next one's steps
    Step();
    float first = before - player->trajectoryOffset;
    Step(8);
    before = player->trajectoryOffset;
    Step();
    EXPECT_GT(before - player->trajectoryOffset, first);
    EXPECT_NEAR(before - player->trajectoryOffset, 0.15f, 0.02f);
    for (int i = 0; i < 100; ++i) Step(2);
    EXPECT_GE(player->currentTrajectoryOffset, -player->offsetLeft - 0.01f);
    EXPECT_LT(player->currentTrajectoryOffset, -3);
}

TEST_F(CarControlTest, AnotherWayOfSteeringBeginsStraightOn) {
    GlobalData::GameSettings->InputMode = CarInputMode::AccelSteer_ButtonsND;
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    Engine::Input::Inject({.kind = InputEvent::Kind::Tilt, .tilt = {0.5f, 0, 0}});
    Step(2);
    EXPECT_GT(player->steeringInput, 0) << "to the right";
    Engine::Input::Inject({.kind = InputEvent::Kind::Tilt});
    GlobalData::GameSettings->InputMode = CarInputMode::ButtonsFull;
    Step();
    EXPECT_EQ(player->steeringInput, 0);
    for (Key key : {Key::Left, Key::PadLeft})
        for (auto [kind, steering] : {std::pair{InputEvent::Kind::KeyDown, -1}, {InputEvent::Kind::KeyUp, 0}}) {
            Engine::Input::Inject({.kind = kind, .key = key});
            Step(2);
            EXPECT_EQ(player->steeringInput, steering) << "keys work beside buttons, until they are let go";
        }
}

// Nobody looks at them while the game stands still.
TEST_F(CarControlTest, FingersThatChangeInAPauseCountAfterwards) {
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    Finger(1, InputEvent::Kind::FingerDown, {100, 300});
    Step(2);
    EXPECT_EQ(player->steeringInput, -1);
    GameTime::Pause();
    Finger(1, InputEvent::Kind::FingerUp, {100, 300});
    Step();
    GameTime::Unpause();
    Step(2);
    EXPECT_EQ(player->steeringInput, 0) << "it was lifted";
    GameTime::Pause();
    Finger(2, InputEvent::Kind::FingerDown, {1000, 300});
    GameTime::Unpause();
    Step(2);
    EXPECT_EQ(player->steeringInput, 1);
    EXPECT_FALSE(player->isNitro) << "it was put down, not wiped";
    Finger(2, InputEvent::Kind::FingerUp, {1000, 300});
    Engine::Input::Inject({.kind = InputEvent::Kind::MouseMove, .position = {1000, 300}});
    Engine::Input::Inject({.kind = InputEvent::Kind::Wheel, .notches = {0, 3}});
    for (int i = 0; i < 10; ++i) {
        Step();
        EXPECT_EQ(player->steeringInput, 0) << "the mouse's wheel is none of a car";
    }
}

TEST_F(CarControlTest, AWipeThatIsHeldIsOneNitro) {
    int started = 0;
    struct Counter {
        int& count;
        void Count(const NitroActiveEvent& event) { count += event.Active; }
    } counter{started};
    Listening listening(*car, NitroActiveEvent::ID, {&counter, &Counter::Count});
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    Finger(1, InputEvent::Kind::FingerDown, {100, 200});
    Finger(1, InputEvent::Kind::FingerMove, {100, 400});
    for (float time = 0; time < player->carParams->nitroMaxTime + 1; time += Time::FixedStep()) Step();
    EXPECT_EQ(started, 1);
}

TEST_F(CarControlTest, AThumbThatSlipsAsItIsLiftedStartsNothingAndAQuickWipeDoes) {
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    constexpr struct {
        float crept, last;  // pixels; of 720
        bool isWipe;
    } Cases[] = {{45, 30, false}, {-45, -30, false}, {0, 100, true}};
    for (auto& row : Cases) {
        Finger(1, InputEvent::Kind::FingerDown, {100, 300});
        Step(), Step();
        EXPECT_EQ(player->steeringInput, -1);
        Finger(1, InputEvent::Kind::FingerMove, {100, 300 + row.crept});
        Engine::Input::Inject(
            {.kind = InputEvent::Kind::FingerMove, .finger = 1, .position = {100, 300 + row.crept + row.last}});
        Finger(1, InputEvent::Kind::FingerUp, {100, 300 + row.crept + row.last});
        for (int i = 0; i < 3; ++i) Step();
        EXPECT_EQ(player->steeringInput, 0);
        EXPECT_EQ(player->isNitro || player->isDrifting, row.isWipe) << row.last;
    }
}

// A slow device draws ten pictures a second.
TEST_F(CarControlTest, WhatAFingerDoesBetweenTwoPicturesCountsOnce) {
    auto tell = [](InputEvent::Kind kind, Vector2 place) {
        Engine::Input::Inject({.kind = kind, .finger = 1, .position = place});
    };
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    tell(InputEvent::Kind::FingerDown, {100, 200});
    tell(InputEvent::Kind::FingerUp, {100, 200});
    int steered = 0;
    for (int i = 0; i < 5; ++i) Step(), steered += player->steeringInput < 0;
    EXPECT_EQ(steered, 1);
    EXPECT_FALSE(player->isNitro);
    tell(InputEvent::Kind::FingerDown, {100, 200});
    tell(InputEvent::Kind::FingerMove, {100, 400});
    tell(InputEvent::Kind::FingerUp, {100, 400});
    for (int i = 0; i < 3; ++i) Step();
    EXPECT_TRUE(player->isNitro);
    EXPECT_EQ(player->steeringInput, 0);
}

TEST_F(CarControlTest, AThumbSteersInTheFirstLongPictureThatShowsItAndInNoneWithoutIt) {
    constexpr float Long = 0.1f;
    EventManager::DispatchEvent(SetActiveInputEvent(true));
    Loop::Advance(Long);
    for (auto [kind, steering] : {std::pair{InputEvent::Kind::FingerDown, -1}, {InputEvent::Kind::FingerUp, 0}}) {
        Engine::Input::Inject({.kind = kind, .finger = 1, .position = {100, 200}});
        Loop::Advance(Long);
        EXPECT_EQ(player->steeringInput, steering);
    }
}

TEST_F(CarControlTest, WhereNitroHasNoPowerItNeverStarts) {
    player->carParams->parameters->NitroCoeff = 0;
    player->carParams->Recalculate();
    player->ActivateNitro();
    EXPECT_FALSE(player->isNitro) << "its flames would promise something, and end a drift";
}

TEST_F(CarControlTest, NitroLeavesTheGearsAsTheyWere) {
    auto nitro = player->GetCarModifier<NitroCarModifier>();
    auto gears = [this] {
        List<float> all;
        for (const Gear& gear : player->carParams->transmission->gears) all.push_back(gear.MaxAcceleration);
        return all;
    };
    float plain = player->MaxAcceleration();
    List<float> before = gears();
    player->ActivateNitro();
    EXPECT_NEAR(player->MaxAcceleration(), plain + player->CurrentGear().NitroAcceleration, 0.001f);
    player->carParams->Recalculate();  // what a road trigger does meanwhile
    nitro->Stop();
    EXPECT_THAT(gears(), testing::Pointwise(testing::FloatNear(0.001f), before));

    nitro->RestoreFull();
    Step(2);
    player->ActivateNitro();
    int steps = 0;
    for (; player->isNitro && steps < 1000; ++steps) Step();
    EXPECT_NEAR(static_cast<float>(steps) * Time::FixedStep(), player->carParams->nitroMaxTime, 0.1f);
    EXPECT_THAT(gears(), testing::Pointwise(testing::FloatNear(0.001f), before));
}

TEST_F(CarControlTest, AClosePassGivesATenthOfTheNitro) {
    auto nitro = player->GetCarModifier<NitroCarModifier>();
    nitro->SetPercents(0.5f);
    EventManager::DispatchEvent(SlalomObtainedEvent());
    EXPECT_NEAR(nitro->Percents(), 0.6f, 0.001f);
}

TEST_F(CarControlTest, ADriftGoesOnWhereTheNextOneBeginsInTime) {
    Drive(30);
    for (const char* side : {EventTypeConstants::DRIFT_RIGHT, EventTypeConstants::DRIFT_LEFT}) {
        car->Dispatch(side);
        for (int i = 0; i < 50; ++i) Step();
    }
    EXPECT_EQ(player->zigZagCount, 1);
    EXPECT_LT(player->driftingForcedAngle, -15);
    EXPECT_GT(player->drifMetersContinuous, 50);
}

TEST_F(CarControlTest, ATappedDriftSwingsOutAndBackAgain) {
    int finished = 0;
    struct Counter {
        int& count;
        void Count() { ++count; }
    } counter{finished};
    car->AddListener(EventTypeConstants::DRIFT_FINISHED, {&counter, &Counter::Count});
    Drive(30);
    car->Dispatch(EventTypeConstants::DRIFT_RIGHT);
    float widest = 0;
    for (int i = 0; i < 200 && player->driftCarModifier->Enabled(); ++i) {
        Step();
        widest = std::max(widest, player->driftingForcedAngle);
    }
    EXPECT_EQ(widest, player->wheelAngleMax);
    EXPECT_EQ(player->driftingForcedAngle, 0);
    EXPECT_EQ(finished, 1);
    EXPECT_GT(player->drifMetersTotal, 20);
    car->RemoveListener(EventTypeConstants::DRIFT_FINISHED, {&counter, &Counter::Count});
}

TEST_F(CarControlTest, AConeIsKnockedOverSlowsTheCarAndCountsAsOneHit) {
    SceneObject& cone = ResourcesManager::InstantiatePrefab(SceneObject::Make("road"), "Prefabs/TrackObjects/Cone");
    cone.SetPosition(player->MainPosition() + Forward * 15.f);
    Heard hits(PlayerCarDamageEvent::ID);
    Drive(20);
    for (int i = 0; i < 100; ++i) Step();
    EXPECT_EQ(cone.Parent(), car->sceneObject.Get());
    EXPECT_LT(player->Speed(), 20);
    EXPECT_EQ(hits.times, 1);
}

TEST_F(RaceTest, WhoDrivesIntoATailStaysBehindIt) {
    auto description = Describe(1);
    description->StartType = RaceStartType::Moving;
    const Ptr<RaceMember> member = description->BotMembers()[0];
    member->TrajectoryId = "lane_2";  // the player's
    member->Replay = "";
    member->MetersOffset = 15;
    RaceController& race = Begin(description);
    race.SetPhase(RacePhase::Go);
    CarControl &me = *race.PlayerCar()->controlComp, &ahead = *race.BotCars()[0]->controlComp;
    ahead.isOverrun = true;
    me.SetSpeed(40);
    for (int hits = 1; hits <= 2; ++hits) {
        ahead.SetSpeed(hits == 1 ? 20 : 10);  // it brakes
        for (int i = 0; i < 200; ++i) Loop::Advance(Time::FixedStep());
        EXPECT_GT(Distance(me.MainPosition(), ahead.MainPosition()), 0.9f * race.PlayerCar()->Size().z);
        EXPECT_NEAR(me.Speed(), ahead.Speed(), 3);
        EXPECT_EQ(me.slowingHits, hits);
    }
}

TEST_F(RaceTest, ACarTouchesTrafficOnceAndIsSlowedDownAndThrowsItAside) {
    RaceController& race = Begin(Describe(0));
    CarControl& player = *race.PlayerCar()->controlComp;
    SceneObject& car = ResourcesManager::InstantiatePrefab(race.Object(), "Prefabs/Traffic/sedan");
    auto& traffic = car.Get<TrafficCarControl>();
    SceneObject& body = *car.FindChild("Along/Flight/body");
    TrafficPoint point;
    point.trajectoryId = "lane_2";
    point.time = player.trajectoryTime + 25 / player.Trajectory->Distance();
    traffic.Init(point);
    race.SetPhase(RacePhase::Go);
    Loop::Advance(Time::FixedStep(), 50);
    EXPECT_GT(Distance(car.Position(), player.MainPosition()), 30) << "it drives on";
    point.speed = 0;
    auto asked = First(GlobalData::Configurations->Quests, [](auto& quest) { return quest.action == "kill_traffic"; });
    auto quest = Profile().CrateQuest.Quests.emplace_back(New<CrateQuestData>(CrateQuestData{.Id = asked->id}));
    for (const char* run : {"first", "after a restart"}) {
        SCOPED_TRACE(run);
        traffic.Init(point);
        race.SetPhase(RacePhase::Go);
        player.isStarted = player.isOverrun = true;
        player.SetSpeed(20);
        for (int i = 0; i < 100 && !traffic.isCrashed; ++i) Loop::Advance(Time::FixedStep());
        ASSERT_TRUE(traffic.isCrashed);
        Loop::Advance(10 * Time::FixedStep());
        EXPECT_LT(player.Speed(), 20);
        EXPECT_EQ(race.PlayerDamage(), 1);
        EXPECT_EQ(car.Parent(), race.PlayerCar()->sceneObject.Get());
        EXPECT_LT(body.LocalPosition().x, -1);
        auto& touched = car.FindAll<TrafficCollider>(true)[0]->Object().Get<BoxCollider>();
        for (auto* side : race.PlayerCar()->sceneObject->FindAll<PlayerCarCollider>())
            side->OnContactEnter({side->Object().Get<BoxCollider>(), touched});
        traffic.Reset();
        EXPECT_EQ(body.LocalPosition(), Vector3(0));
        race.Restart();
    }
    EXPECT_EQ(quest->Progress, 2) << "one a run, also when nose and flank touch it";
    traffic.Crash(2, race.Object());
    Loop::Advance(10 * Time::FixedStep());
    EXPECT_LT(body.LocalPosition().x, -1) << "by somebody else, too";
}

TEST_F(RaceTest, ThrownTrafficEndsBehindWhoHitItWhicheverWayItDrove) {
    RaceController& race = Begin(Describe(0));
    SceneObject& me = *race.PlayerCar()->sceneObject;
    SceneObject& car = ResourcesManager::InstantiatePrefab(race.Object(), "Prefabs/Traffic/sedan");
    auto& traffic = car.Get<TrafficCarControl>();
    TrafficPoint point;
    point.trajectoryId = "lane_2";
    point.time = race.PlayerCar()->controlComp->trajectoryTime;
    for (auto direction : {TrafficDirection::Passing, TrafficDirection::Opposite})
        for (int side : {1, 2, 3, 4}) {
            SCOPED_TRACE(side);
            point.direction = direction;
            traffic.Init(point);
            traffic.Crash(side, me);
            for (int i = 0; i < 45; ++i) Loop::Advance(0.02f);
            const Vector3 way = car.FindChild("Along/Flight/body")->Position() - me.Position();
            EXPECT_LT(Dot(way, me.ForwardAxis()), -12);
        }
}

// Behind a rival it would vanish before the player's eyes.
TEST_F(RaceTest, TrafficThatARivalHitsFliesOverTheNearerBorderOfTheRoad) {
    RaceController& race = Begin(Describe(1));
    CarControl& rival = *race.BotCars()[0]->controlComp;
    SceneObject& car = ResourcesManager::InstantiatePrefab(race.Object(), "Prefabs/Traffic/bus");
    auto& traffic = car.Get<TrafficCarControl>();
    const SceneObject& body = *car.FindChild("Along/Flight/body");
    TrafficPoint point;
    point.time = rival.trajectoryTime;
    for (const char* lane : {"lane_1", "lane_4"})
        for (auto direction : {TrafficDirection::Passing, TrafficDirection::Opposite}) {
            SCOPED_TRACE(lane);
            point.trajectoryId = lane;
            point.direction = direction;
            traffic.Init(point);
            EXPECT_LT(Distance(body.Position(), car.Position()), 0.01f) << "on the road again, in the next race";
            rival.Trajectory = TrajectoryController::Instance()->GetLaneTrajectory(lane);
            rival.SetPositionAndRotation(rival.trajectoryTime);
            Loop::Advance(0.02f, 2);
            traffic.Crash(1, rival.Object());
            Loop::Advance(0.02f, 55);
            const Vector3 way = body.Position() - rival.Object().Position();
            const float outwards = std::string(lane) == "lane_1" ? -1.f : 1.f;
            EXPECT_GT(outwards * Dot(way, rival.Object().Rotation() * Right), 15);
            EXPECT_LT(way.y, -3) << "it would hang in the air";
        }
}

TEST_F(RaceTest, AnObstacleThatIsHitFliesOverTheCarInsteadOfStickingInIt) {
    RaceController& race = Begin(Describe(0));
    SceneObject& me = *race.PlayerCar()->sceneObject;
    for (const char* kind : {"Barrier", "Barrel", "Cone"}) {
        SCOPED_TRACE(kind);
        SceneObject& thing = ResourcesManager::InstantiatePrefab(race.Object(), "Prefabs/TrackObjects/{0}", kind);
        thing.SetPosition(me.Position() + me.ForwardAxis() * 2.3f);
        thing.Get<ObstacleControl>().Crash(1, me);
        const SceneObject& shape = *thing.FindChild("Along/Flight/Shape");
        auto ahead = [&] { return Dot(shape.Position() - me.Position(), me.ForwardAxis()); };
        while (ahead() > 0) Loop::Advance(0.02f);
        EXPECT_GT(shape.Position().y - me.Position().y, 1.4f) << "the height of a roof";
        Loop::Advance(0.02f, 30);
        EXPECT_LT(ahead(), -9) << "behind the camera";
    }
}

// A hit takes speed at once, and who steers back passes the middle, where no tyre squeals.
TEST_F(CarControlTest, EngineAndTyresDontBreakOffWhereSpeedAndWheelsJump) {
    auto sound = [&](const std::string& name) -> AudioSource& {
        for (auto* source : player->Object().FindAll<AudioSource>())
            if (source->clip->name == "Sounds/" + name) return *source;
        throw std::runtime_error(name);
    };
    AudioSource &engine = sound("V8A_6k_on"), &tyres = sound("tire_squeal");
    player->isOverrun = true;
    auto drive = [&](float speed, float angle, int steps) {
        float most = 0;
        for (int i = 0; i < steps; ++i) {
            const float before = engine.pitch;
            player->SetSpeed(speed);
            player->SetWheelAngle(angle);
            Step();
            most = std::max(most, std::abs(engine.pitch - before));
        }
        return most;
    };
    drive(45, 0, 300);
    const float step = drive(36, 0, 50);
    EXPECT_GT(step, 0.05f);
    EXPECT_LT(step, 0.1f);
    const float top = player->CurrentGear().MaxSpeed, low = player->CurrentGear().MinSpeed;
    drive(Lerp(low, top, 0.9f), 0, 100);
    EXPECT_LT(drive(Lerp(low, top, 0.4f), 0, 50), 0.03f) << "as at the end of nitro";

    EXPECT_FALSE(tyres.IsPlaying());
    player->isCalcPhysics = false;  // the wheels do as they are told
    drive(36, 20, 10);
    EXPECT_TRUE(tyres.IsPlaying());
    EXPECT_GE(tyres.volume, 0.75f);
    drive(36, 0, 3);
    EXPECT_TRUE(tyres.IsPlaying()) << "on the way to the other side";
    EXPECT_LT(tyres.volume, 0.75f);
    drive(36, 0, 10);
    EXPECT_FALSE(tyres.IsPlaying());
}

}  // namespace
