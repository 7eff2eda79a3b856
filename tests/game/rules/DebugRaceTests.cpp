#include "game/rules/DebugRace.h"

#include <gmock/gmock.h>

#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/rules/CarBuilding.h"
#include "game/start/ApplicationManager.h"

using namespace Game;

namespace {

class DebugRace : public testing::Test {
protected:
    DebugRace() {
        Loop::Reset();
        GlobalData::LoadConfigurations(true);
        GlobalData::UserProfile = ApplicationManager::CreateProfile();
        player = CarBuilding::ToCarData(*GlobalData::Configurations->Cars.front());
        setup.trackId = GlobalData::Configurations->Tracks.back()->id;
    }
    ~DebugRace() override {
        Loop::Reset();
        GlobalData::UserProfile = nullptr;
        GlobalData::Configurations = nullptr;
    }
    Ptr<RaceData> Build() const { return BuildDebugRace(setup, player); }

    Ptr<CarData> player;
    DebugRaceData setup = DefaultDebugRace();
};

}  // namespace

TEST_F(DebugRace, WhoIsLeftOutTakesNobodyElsesLane) {
    setup.members[1].Enabled = false;
    setup.members[3].BotId = setup.members[2].BotId;
    setup.members[3].TimeOffset = 0.5f;
    auto race = Build();
    ASSERT_EQ(race->Members.Count(), 3);
    EXPECT_EQ(race->Members[1]->TrajectoryId, "lane_3");
    EXPECT_EQ(race->Members[2]->TrajectoryId, "lane_4");
    EXPECT_EQ(race->Members[2]->TimeOffset, 0.5f);
    EXPECT_NE(race->Members[1]->CarData->Id, race->Members[2]->CarData->Id) << "the markers would mix them up";
    EXPECT_EQ(race->Track->Id, setup.trackId);
}

TEST_F(DebugRace, WhatTheTypeAsksForGoesBeforeWhatWasSet) {
    setup.goal = " drift ";
    EXPECT_EQ(Build()->Goal.Type, RaceGoalType::DriftPoints);
    EXPECT_TRUE(Build()->Goal.Parameters.empty());
    setup.raceType = RaceType::Drift;
    EXPECT_EQ(Build()->Goal.GetParameterAsInt(0), 300);

    setup.raceType = RaceType::Drag;
    setup.raceStartType = RaceStartType::Moving;
    setup.trafficVariant = "all_lanes_00";
    setup.members[1].TimeOffset = 2;
    auto race = Build();
    EXPECT_TRUE(race->StartMinigame);
    EXPECT_EQ(race->StartType, RaceStartType::Standing);
    EXPECT_EQ(race->Track->TrafficSet, "");
    EXPECT_EQ(race->Members[1]->TimeOffset, 0);
}

TEST_F(DebugRace, AGoalBringsItsCheckpoints) {
    for (auto [goal, set] : {std::pair("checkpoint,3,spots_1", "spots_1"), {"parrot,spots_2", "spots_2"}, {"", ""}}) {
        setup.goal = goal;
        EXPECT_EQ(Build()->Track->CheckpointSet, set) << goal;
    }
}

TEST_F(DebugRace, AJammerRunsWhenItCanBeCharged) {
    for (auto [typed, runs] : {std::pair("", false), {"much", false}, {"0.5", true}}) {
        setup.jammerChargeSpeed = typed;
        EXPECT_EQ(Build()->Track->Jammer, runs) << typed;
    }
}

TEST_F(DebugRace, WhatCantBeRacedIsRefused) {
    for (const char* goal : {"slalom,many", "drift,0.5", "slalom", "harvest,10"}) {
        setup.goal = goal;
        EXPECT_EQ(WhatIsWrong(setup), "debug_race_needs_number") << goal << " can't be counted";
    }
    for (const char* goal :
         {"", "drift, 300", "timelimit,60.5", "checkpoint,3,spots_1", "parrot,spots_1", "harvest,10,5"}) {
        setup.goal = goal;
        EXPECT_EQ(WhatIsWrong(setup), "") << goal;
    }
    for (size_t i = 1; i < 4; ++i) setup.members[i].Enabled = false;
    EXPECT_EQ(WhatIsWrong(setup), "debug_race_needs_rival");
    setup.members[2].BotId = "nobody";
    EXPECT_EQ(WhatIsWrong(setup), "debug_race_unknown_bot");
    setup.members[0].Enabled = false;
    EXPECT_EQ(WhatIsWrong(setup), "debug_race_needs_player");
}
