#include <gmock/gmock.h>

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/physics/Physics.h"
#include "engine/scene/Loop.h"
#include "game/camera/FollowCameraModules.h"
#include "game/camera/RaceCamera.h"
#include "game/car/BotCarControl.h"
#include "game/car/CarCollider.h"
#include "game/car/CarInput.h"
#include "game/car/FinishCarModifiers.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/ObstacleControl.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/RoadTriggers.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/race/RaceHudController.h"
#include "tests/game/race/RaceFixture.h"

using namespace Engine;
using namespace Game;
using testing::ElementsAre;

namespace {

PlayerCarControl& Player(RaceController& race) {
    return dynamic_cast<PlayerCarControl&>(*race.PlayerCar()->controlComp);
}

void Go(RaceController& race) {
    race.SetPhase(RacePhase::StartAnimation);
    race.SetPhase(RacePhase::Go);
    EventManager::DispatchEvent(EventTypeConstants::START_LIGHTS_GO);
}

// Several fixed steps a frame, so that it is soon over.
bool DriveUntil(const std::function<bool()>& condition, float seconds = 90) {
    constexpr float Frame = 0.1f;
    for (float time = 0; time < seconds && !condition(); time += Frame) Loop::Advance(Frame);
    return condition();
}

void Touch(CarControl& one, SideTypes side, CarControl& other, SideTypes itsSide) {
    auto of = [](CarControl& car, SideTypes wanted) -> CarCollider& {
        auto sides = car.Object().FindAll<CarCollider>();
        return **std::ranges::find(sides, wanted, &CarCollider::carSideType);
    };
    CarCollider& touched = of(one, side);
    touched.OnContactEnter({touched.Object().Get<BoxCollider>(), of(other, itsSide).Object().Get<BoxCollider>()});
}

TEST_F(RaceTest, IsDrivenFromTheGreenLightToTheFinish) {
    RaceController& race = Begin(Describe(3));
    EXPECT_EQ(race.CarsList().Count(), 4);
    Go(race);
    PlayerCarControl& player = Player(race);
    int highestGear = 0;
    bool usedNitro = false, changedLane = false;
    ASSERT_TRUE(DriveUntil([&] {
        highestGear = std::max(highestGear, player.currentGearIndex);
        for (auto& bot : race.BotCars()) {
            usedNitro |= bot->controlComp->isNitro;
            changedLane |= std::abs(bot->controlComp->currentTrajectoryOffset) > 3;
        }
        return race.Phase() == RacePhase::FinishStarted;
    }));
    EXPECT_GE(highestGear, 3);
    EXPECT_TRUE(usedNitro);
    EXPECT_TRUE(changedLane);
    EXPECT_NEAR(player.finishElapsedTime, 52, 5);
    for (auto& car : race.CarsList()) EXPECT_TRUE(car->controlComp->isFinished);
    EXPECT_FALSE(race.CheckRaceResult()) << "an idle driver can't have won";
    auto isBefore = [&](auto& bot) { return bot->controlComp->finishElapsedTime < player.finishElapsedTime; };
    EXPECT_EQ(race.PlayerPlace, 1 + std::ranges::count_if(race.BotCars(), isBefore)) << "the place that he was shown";
    player.finishElapsedTime = race.BotCars()[0]->controlComp->finishElapsedTime =
        race.BotCars()[1]->controlComp->finishElapsedTime = race.BotCars()[2]->controlComp->finishElapsedTime = 10;
    EXPECT_FALSE(race.CheckRaceResult()) << "a tie is lost";
    player.finishElapsedTime = 9.9f;
    EXPECT_TRUE(race.CheckRaceResult());
}

TEST_F(RaceTest, ACarWhoseModelHasNothingToTouchEndsNoGame) {
    RaceController& race = Begin(Describe(1));
    const Ptr<Car> rival = race.BotCars()[0];
    std::erase_if(rival->elements, [](auto& element) { return element->ElementType() == CarElementType::collider; });
    SceneObject::Make("side").Add<BotCarCollider>().Init(rival);
}

TEST_F(RaceTest, GoalsAreReachedExactlyAtTheirTarget) {
    RaceController& race = Begin(Describe(0));
    PlayerCarControl& player = Player(race);
    player.isFinished = true;
    RaceGoal& goal = race.RaceData()->Goal;
    struct Case {
        RaceGoalType type;
        const char* event;
        bool wonBelow, wonAtTarget;
    };
    for (Case c : {Case{RaceGoalType::SlalomScore, "SlalomObtained", false, true},
                   {RaceGoalType::CheckpointsStatic, "CheckpointObtained", false, true},
                   {RaceGoalType::DestroyRivals, EventTypeConstants::BOT_CAR_DAMAGE, false, true},
                   {RaceGoalType::LimitDamage, "PlayerCarDamage", true, false}}) {
        race.ResetParameters();
        player.isFinished = true;
        goal.Type = c.type;
        goal.SetParameter(0, 2);
        EventManager::DispatchEvent(c.event);
        EXPECT_EQ(race.CheckRaceResult(), c.wonBelow) << c.event;
        EventManager::DispatchEvent(c.event);
        EXPECT_EQ(race.CheckRaceResult(), c.wonAtTarget) << c.event;
    }
    goal.Type = RaceGoalType::TimeLimit;
    for (RaceGoal::Parameter limit : {RaceGoal::Parameter(45.5f), RaceGoal::Parameter(std::string("45.5"))}) {
        goal.SetParameter(0, limit);
        player.finishElapsedTime = 45.4f;
        EXPECT_TRUE(race.CheckRaceResult());
        player.finishElapsedTime = 45.5f;
        EXPECT_FALSE(race.CheckRaceResult());
    }
    player.isFalseStart = true;
    player.finishElapsedTime = 1;
    EXPECT_FALSE(race.CheckRaceResult());
}

// The car drives on by itself, over whatever lies there.
TEST_F(RaceTest, NothingCountsOnceTheRaceIsDecided) {
    RaceController& race = Begin(Describe(1));
    Go(race);
    PlayerCarControl& player = Player(race);
    DriveUntil([&] { return player.Speed() > 15; });
    race.PlayerCar()->Dispatch(EventTypeConstants::DRIFT_RIGHT);
    DriveUntil([&] { return player.drifMetersTotal > 5; }, 5);
    race.Cancel();
    const float drifted = player.drifMetersTotal;
    race.RaceData()->Goal = {RaceGoalType::SlalomScore, {{0, 1}}};
    EventManager::DispatchEvent("SlalomObtained");
    EventManager::DispatchEvent("PlayerCarDamage");
    DriveUntil([] { return false; }, 0.3f);
    EXPECT_EQ(race.Goal() + race.Slalom() + race.PlayerDamage(), 0);
    EXPECT_EQ(player.drifMetersTotal, drifted);
    race.SetPhase(RacePhase::FinishEndedLose);
    race.Finish(*race.PlayerCar());
    EXPECT_EQ(race.Phase(), RacePhase::FinishEndedLose) << "who has left is over the line later";
    EXPECT_FALSE(race.CheckRaceResult());
}

TEST_F(RaceTest, ATimeLimitEndsTheRaceOfWhoNeverStarts) {
    auto description = Describe(0);
    description->Goal.Type = RaceGoalType::TimeLimit;
    description->Goal.AddParameter(0, 2);
    RaceController& race = Begin(description);
    race.SetPhase(RacePhase::Go);
    ASSERT_TRUE(DriveUntil([&] { return race.Phase() == RacePhase::FinishStarted; }, 3));
    EXPECT_FALSE(race.CheckRaceResult());
}

TEST_F(RaceTest, AKnockedOutRivalFliesOffTheRoad) {
    auto description = Describe(1);
    description->Goal = {RaceGoalType::DestroyRivals, {{0, 1}}};
    RaceController& race = Begin(description);
    Go(race);
    DriveUntil([&] { return race.TrackTime() > 6; });
    CarControl& rival = *race.BotCars()[0]->controlComp;
    auto beside = [&] {
        auto lane = rival.Trajectory->GetTransformByTime(rival.trajectoryTime);
        return Dot(rival.MainPosition() - lane.position, lane.rotation * Right);
    };
    ASSERT_NEAR(beside(), 0, 1);
    Touch(rival, SideTypes::Right, Player(race), SideTypes::Left);
    EXPECT_EQ(race.Goal(), 1);
    DriveUntil([&] { return !rival.Object().IsActive(); }, 2);
    EXPECT_LT(beside(), -rival.offsetLeft - 2) << "through the wall";
}

TEST_F(RaceTest, ATouchPushesACarOffTheOtherOneWhicheverSidesMeet) {
    using enum SideTypes;
    RaceController& race = Begin(Describe(1));
    PlayerCarControl& player = Player(race);
    CarControl& rival = *race.BotCars()[0]->controlComp;
    for (auto [own, its, side] : {std::tuple{Front, Left, -1.f},
                                  {Front, Right, 1},
                                  {Back, Left, -1},
                                  {Back, Right, 1},
                                  {Left, Right, 1},
                                  {Left, Front, 1},
                                  {Right, Left, -1},
                                  {Right, Front, -1}})
        for (auto [one, other] : {std::pair<CarControl&, CarControl&>{player, rival}, {rival, player}}) {
            one.trajectoryOffset = one.currentTrajectoryOffset = 0;
            Touch(one, own, other, its);
            EXPECT_GT(one.trajectoryOffset * side, 0) << EnumToText(own) << " at " << EnumToText(its);
        }
}

TEST_F(RaceTest, NobodyIsPushedThroughTheWall) {
    RaceController& race = Begin(Describe(1));
    Go(race);
    DriveUntil([&] { return race.TrackTime() > 1; });
    PlayerCarControl& player = Player(race);
    for (int i = 0; i < 10; ++i) Touch(player, SideTypes::Right, *race.BotCars()[0]->controlComp, SideTypes::Left);
    EXPECT_NEAR(player.currentTrajectoryOffset, player.halfWidth - player.offsetLeft, 0.2f) << "its side is there";
}

// Nothing pushes it back, as the wall does with the player.
TEST_F(RaceTest, ARivalDrivesAlongTheWallNotInIt) {
    RaceController& race = Begin(Describe(1));
    Go(race);
    DriveUntil([&] { return race.TrackTime() > 5; });
    Car& rival = *race.BotCars()[0];
    CarControl& control = *rival.controlComp;
    control.Find<CarInput>()->SetEnabled(false);
    control.steeringInput = -1;
    float least = 100;
    DriveUntil([&] {
        Vector3 left = -control.Object().RightAxis();
        auto wall = Physics::Cast(control.MainPosition() + Up, left, 100, Layers::TRACK_BORDER.Mask());
        least = std::min(least, wall ? wall->distance : 0);
        return race.TrackTime() > 20;
    });
    constexpr float Foot = 0.35f;  // of the barrier; its face stands so far behind
    EXPECT_GT(least, rival.Size().x / 2 - Foot);
    EXPECT_LT(least, 2) << "it was there";
    auto lane = control.Trajectory->GetTransformByTime(control.trajectoryTime);
    float beside = Dot(lane.position - control.MainPosition(), lane.rotation * Right);
    EXPECT_GT(-control.currentTrajectoryOffset, beside + 0.5f) << "it steers nearer, as the player can";
}

// Their animators must leave alone how they stand.
TEST_F(RaceTest, ObstaclesStandAcrossTheRoadAlsoInABend) {
    auto race = Describe(0);
    race->Track->ObstaclesSet = "var1";
    Begin(race);
    Loop::Advance(0.1f, 2);
    const Trajectory& centre = *TrajectoryController::Instance()->CentralTrajectory();
    auto obstacles = Scenes::FindAll<ObstacleControl>();
    EXPECT_FALSE(obstacles.empty());
    for (auto* obstacle : obstacles) {
        const Vector3 way = centre.GetTransformByTime(obstacle->data.time).rotation * Forward;
        EXPECT_GT(std::abs(Dot(obstacle->Object().ForwardAxis(), way)), 0.99f) << obstacle->Object().name;
    }
}

TEST_F(RaceTest, RestartPutsEverybodyBack) {
    RaceController& race = Begin(Describe(1));
    Vector3 grid = Player(race).MainPosition();
    Go(race);
    DriveUntil([&] { return Player(race).Speed() > 10; }, 10);
    EventManager::DispatchEvent(SlalomObtainedEvent());
    race.PlayerCar()->Dispatch(EventTypeConstants::DRIFT_RIGHT);
    DriveUntil([&] { return Player(race).drifMetersTotal > 10; }, 5);
    Player(race).ActivateNitro();
    DriveUntil([&] { return Player(race).totalNitroSeconds > 1; }, 5);
    race.Restart();
    EXPECT_EQ(race.Phase(), RacePhase::StartAnimation);
    EXPECT_EQ(Player(race).MainPosition(), grid);
    EXPECT_EQ(Player(race).Speed(), 0);
    EXPECT_EQ(race.Slalom(), 0);
    EXPECT_FALSE(Player(race).IsRunning());
    EXPECT_EQ(Player(race).drifMetersTotal, 0) << "the goal of a drift train";
    EXPECT_EQ(Player(race).totalNitroSeconds, 0);
    EXPECT_EQ(Player(race).GetCarModifier<NitroCarModifier>()->Percents(), 1);
}

TEST_F(RaceTest, WhoIsThroughFirstHasWonHoweverCloseItWas) {
    RaceController& race = Begin(Describe(2));
    Go(race);
    DriveUntil([&] { return race.TrackTime() > 1; });
    auto& bots = race.BotCars();
    for (auto& bot : bots) bot->controlComp->trackProgressTime = Player(race).trackProgressTime;  // in steps of 20 cm
    race.Finish(*race.PlayerCar());
    EXPECT_TRUE(race.CheckRaceResult());
    EXPECT_NE(RaceHudController::Clock(bots[0]->controlComp->finishElapsedTime),
              RaceHudController::Clock(bots[1]->controlComp->finishElapsedTime));
    Touch(Player(race), SideTypes::Front, *race.BotCars()[0]->controlComp, SideTypes::Back);
    EXPECT_EQ(Player(race).slowingHits, 0) << "a hit behind the finish cost no time";
}

// One comes a step after the other in the same picture, then two in the same step.
TEST_F(RaceTest, WhoIsThroughLaterHasALaterTimeInTheShownFigures) {
    RaceController& race = Begin(Describe(2));
    Go(race);
    DriveUntil([&] { return race.TrackTime() > 3; });
    const List<Ptr<Car>>& cars = race.CarsList();
    race.StartTask([&]() -> Task<> {
        co_await NextFixedStep();
        race.Finish(*cars[0]);
        co_await NextFixedStep();
        race.Finish(*cars[1]);
        race.Finish(*cars[2]);
    });
    Loop::Advance(2 * Time::FixedStep());
    auto time = [&](size_t car) { return cars[car]->controlComp->finishElapsedTime; };
    EXPECT_NEAR(time(1) - time(0), Time::FixedStep(), 0.001f);
    EXPECT_LT(RaceHudController::Clock(time(1)), RaceHudController::Clock(time(2)));
    EXPECT_FALSE(race.CheckRaceResult());
}

TEST_F(RaceTest, APhotoFinishGoesByTheMomentHoweverLongAStepIs) {
    auto pair = Describe(1);
    pair->BotMembers()[0]->CarData = NewCar(8);  // its middle lies further from its nose
    RaceController& race = Begin(pair);
    CarControl &player = Player(race), &rival = *race.BotCars()[0]->controlComp;
    rival.Trajectory = player.Trajectory;
    rival.finishTime = player.finishTime;
    rival.Find<CarInput>()->SetEnabled(false);
    const Trajectory& road = *TrajectoryController::Instance()->CentralTrajectory();
    const Quaternion line =
        road.GetTransformByTime(road.GetTimeByPos(player.Trajectory->GetPointAtTime(player.finishTime))).rotation;
    for (float metres : {8.f, 8.3f, 8.6f})  // in some of these both come in the same step
        for (float ahead : {0.1f, -0.1f}) {
            race.Restart();
            Go(race);
            DriveUntil([&] { return race.TrackTime() > 4; });
            const float time = player.Trajectory->AdvanceTrackTime(player.finishTime, -metres);
            for (CarControl* car : {&player, &rival}) car->ResetPositionAndRotation(time), car->SetSpeed(30);
            const Vector3 beside(4, 0, player.nose - rival.nose - ahead);
            rival.trajectoryOffset = rival.currentTrajectoryOffset = beside.x;
            rival.SetPositionAndRotation(player.MainPosition() + line * beside, player.MainRotation());
            DriveUntil([&] { return race.IsDecided(); }, 2);
            EXPECT_EQ(race.CheckRaceResult(), ahead > 0) << metres;
        }
}

TEST_F(RaceTest, TheCameraOpensForANitroThatBurnsSinceTheStart) {
    RaceController& race = Begin(Describe(0));
    RaceCamera& camera = *RaceCamera::Instance();
    Go(race);
    Player(race).ActivateNitro();
    camera.SetActiveModule<RaceCameraModuleDuringRace>();
    DriveUntil([&] { return race.TrackTime() > 1.5f; });
    EXPECT_GT(camera.Object().Get<Camera>().fieldOfView, camera.raceSettings->fovDefault + 10);
}

TEST_F(RaceTest, NoNitroBurnsAtACarThatStopsBehindTheFinish) {
    RaceController& race = Begin(Describe(0));
    Go(race);
    DriveUntil([&] { return Player(race).Speed() > 20; });
    Player(race).ActivateNitro();
    race.Finish(*race.PlayerCar());
    auto stop = Player(race).GetCarModifier<FinishPlayerSecondWinCarModifier>();
    stop->Start();
    EXPECT_TRUE(DriveUntil([&] { return !stop->Enabled(); }, 5));
    EXPECT_FALSE(Player(race).isNitro);
}

}  // namespace
