#include <gtest/gtest.h>

#include "engine/scene/Loop.h"
#include "game/car/BotCarControl.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/TrafficCarControl.h"
#include "game/car/TrajectoryController.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/race/TriggersController.h"
#include "game/rules/RaceGenerators.h"
#include "tests/game/race/RaceFixture.h"

using namespace Engine;
using namespace Game;

namespace {

// Goals that no series uses, each won and lost on the road. Who sets up a race by hand drives them so, too.
class GoalTest : public RaceTest {
protected:
    RaceController& Begin(List<std::string> goal, int rivals, RaceStartType start = RaceStartType::Standing) {
        auto race = Describe(rivals);
        race->Goal = RaceGenerators::GenerateRaceGoal(goal);
        race->StartType = start;
        if (race->Goal.Type == RaceGoalType::CheckpointsStatic) race->Track->CheckpointSet = goal[2];
        UiController::UnloadScenes();  // of the race before
        GameRun::Until([] { return Scenes::Count() <= 1; });
        RaceController& controller = RaceTest::Begin(race);
        player = dynamic_cast<PlayerCarControl&>(*controller.PlayerCar()->controlComp);
        return controller;
    }
    // The last stretch is enough for most of them.
    void Go(RaceController& race, float from) {
        if (from > 0) player->ResetPositionAndRotation(from);
        race.SetPhase(RacePhase::StartAnimation);
        race.SetPhase(RacePhase::Go);
        EventManager::DispatchEvent(EventTypeConstants::START_LIGHTS_GO);
    }
    // True when it is won.
    static bool Drive(RaceController& race, const std::function<void()>& steer = {}, float frame = 0.1f) {
        constexpr float Longest = 110;
        for (float time = 0; time < Longest && race.Phase() == RacePhase::Go; time += frame) {
            if (steer) steer();
            Loop::Advance(frame);
        }
        EXPECT_EQ(race.Phase(), RacePhase::FinishStarted);
        return race.CheckRaceResult();
    }
    void AddTraffic(RaceController& race, const std::string& lane, float time, const std::string& kind = "sedan") {
        TrafficPoint point;
        point.trajectoryId = lane;
        point.time = time;
        point.speed = 0;
        point.leftPrize = point.rightPrize = true;
        ResourcesManager::InstantiatePrefab(race.Object(), "Prefabs/Traffic/" + kind)
            .Get<TrafficCarControl>()
            .Init(point);
    }
    Ref<PlayerCarControl> player;
};

TEST_F(GoalTest, SlalomCountsCarsThatArePassedClosely) {
    for (int asked : {2, 3}) {
        RaceController& race = Begin({"slalom", std::to_string(asked)}, 0);
        AddTraffic(race, "lane_1", 0.9f);
        AddTraffic(race, "lane_3", 0.92f);
        Go(race, 0.87f);
        EXPECT_EQ(Drive(race), asked == 2);
    }
}

// He came close to it, too: with half of his car he hits it, with the other half he would have passed. Or he is so fast
// that he is beside it just before he scrapes its flank.
TEST_F(GoalTest, WhoRunsIntoACarHasNotPassedIt) {
    for (const char* kind : {"sedan", "van", "truck", "bus"})
        for (float aside : {-1.92f, -1.8f, -1.5f, 1.5f, 1.8f, 1.92f}) {
            RaceController& race = Begin({"slalom", "1"}, 0);
            AddTraffic(race, "lane_2", 0.9f, kind);
            Go(race, 0.87f);
            player->trajectoryOffset = player->currentTrajectoryOffset = aside;
            EXPECT_FALSE(Drive(race, [&] { player->SetSpeed(60); }, 0.02f)) << kind << " " << aside;
            EXPECT_GE(race.PlayerDamage(), 1) << kind;
        }
}

TEST_F(GoalTest, DamageAllowsSoManyHits) {
    for (int allowed : {2, 1}) {
        RaceController& race = Begin({"damage", std::to_string(allowed)}, 0);
        AddTraffic(race, "lane_2", 0.9f);
        Go(race, 0.87f);
        EXPECT_EQ(Drive(race), allowed == 2);
        EXPECT_EQ(race.PlayerDamage(), 1);
    }
}

// Those of the road, and those that the first rival drops.
TEST_F(GoalTest, CheckpointsAreTakenByWhoDrivesThroughThem) {
    struct Kind {
        List<std::string> goal;
        int rivals;
    };
    for (const Kind& kind : {Kind{{"checkpoint", "6", "spots_1"}, 0}, Kind{{"harvest", "8", "4"}, 1}})
        for (bool isSteering : {true, false}) {
            SCOPED_TRACE(kind.goal[0]);
            RaceController& race = Begin(kind.goal, kind.rivals);
            Go(race, 0);
            auto steer = [&] {  // towards the next one, behind a rival who is a little faster
                for (auto& bot : race.BotCars())
                    bot->controlComp->ResetPositionAndRotation(player->trajectoryTime +
                                                               40 / player->Trajectory->Distance());
                SceneObject* next = nullptr;
                float nearest = 0;
                for (auto* point : Scenes::FindAll<CheckpointTrigger>()) {
                    float ahead =
                        Dot(point->Object().Position() - player->MainPosition(), player->MainRotation() * Forward);
                    if (ahead <= 0 || (next && ahead > nearest)) continue;
                    next = &point->Object();
                    nearest = ahead;
                }
                if (!next) return;
                float aside = Dot(next->Position() - player->MainPosition(), player->MainRotation() * Right);
                float away = aside > 0 ? -3.f : 3.f;
                player->trajectoryOffset = player->currentTrajectoryOffset + (isSteering ? aside : away);
            };
            EXPECT_EQ(Drive(race, steer, 0.05f), isSteering);
        }
}

TEST_F(GoalTest, RivalsAreKnockedOutFromTheSide) {
    for (bool isPushing : {true, false}) {
        RaceController& race = Begin({"killbots", "1"}, 1);
        CarControl& rival = *race.BotCars()[0]->controlComp;
        Go(race, 0.85f);
        rival.ResetPositionAndRotation(0.85f);
        bool isOut = false;
        auto push = [&] {
            isOut |= race.Goal() > 0;
            if (isOut || !isPushing) return;
            // Beside it, and into it.
            rival.SetSpeed(player->Speed());
            player->trajectoryOffset = player->currentTrajectoryOffset - 1.5f;
        };
        EXPECT_EQ(Drive(race, push), isPushing);
    }
}

TEST_F(GoalTest, TheLeaderIsFollowedByWhoKeepsHisDistance) {
    constexpr float Frame = 0.1f;
    for (bool isFollowing : {true, false}) {
        RaceController& race = Begin({"parrot", "0"}, 1, RaceStartType::Moving);
        CarControl& leader = *race.BotCars()[0]->controlComp;
        Go(race, 0);
        const float length = player->Trajectory->Distance();
        leader.ResetPositionAndRotation(player->trajectoryTime + 20 / length);
        auto follow = [&] {
            float wanted = 20 + Frame * player->Speed();  // the player drives first in each frame
            if (isFollowing) leader.ResetPositionAndRotation(player->trajectoryTime + wanted / length);
        };
        EXPECT_EQ(Drive(race, follow, Frame), isFollowing);
        if (isFollowing)
            EXPECT_EQ(race.Goal(), TriggersController::Instance()->triggersData.botNichtRoadTriggers.Count());
    }
}

}  // namespace
