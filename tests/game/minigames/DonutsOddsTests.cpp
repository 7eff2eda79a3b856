#include <gtest/gtest.h>

#include <cmath>
#include <deque>

#include "engine/core/Math.h"
#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/minigames/DonutsDrive.h"
#include "game/rules/Challenges.h"

// How hard donuts are, measured: a player made by program tries each stage many times.
using namespace Game;

namespace {

constexpr float Frame = 0.02f;

// Sees what was there a moment ago, aims at the middle of the green range within some degrees, and never holds or lets
// go for less than a tenth of a second.
class Human {
public:
    explicit Human(float late = 0.3f, float aim = 14)  // seconds, degrees
        : late(static_cast<size_t>(Random::Range(late - 0.05f, late + 0.05f) / Frame)), aim(aim) {}
    bool Holds(const DonutsDrive& drive) {
        seen.push_back(drive.tachometerAngle - (drive.speedRangeIncrease.min + drive.speedRangeIncrease.max) / 2);
        if (seen.size() > late) seen.pop_front();
        held += Frame;
        bool wanted = seen.front() < Random::Range(-aim, aim);
        if (wanted != isHolding && held >= 0.1f) {
            isHolding = wanted;
            held = 0;
        }
        return isHolding;
    }

private:
    size_t late;  // frames
    float aim;
    std::deque<float> seen;
    float held = 0.1f;
    bool isHolding = false;
};

struct Outcome {
    bool isWon = false;
    float seconds = 0;
    DonutsDrive::End end = DonutsDrive::End::None;
};

// From the moment when the clock begins.
template <class Player>
Outcome Drive(DonutsType type, float sectorSpeed, int donuts, Player player) {
    const bool isEight = type == DonutsType::TwoPoints;
    DonutsDrive drive(type, sectorSpeed);
    drive.speed = isEight ? 60 : DonutsDrive::SPEED_MAX;
    drive.tachometerAngle = drive.Needle(isEight ? 0.5f : 0.75f);
    Outcome run;
    for (float rounds = 0; run.end == DonutsDrive::End::None && !run.isWon; run.seconds += Frame) {
        drive.MoveNeedle(player.Holds(drive), Frame);
        run.end = drive.ChangeSpeed(Frame);
        rounds += Frame * (isEight ? Clamp(drive.speed / 480, 0.08f, 0.25f) : drive.speed / 360);
        run.isWon = rounds >= static_cast<float>(donuts);
    }
    return run;
}

class DonutsOdds : public testing::Test {
protected:
    DonutsOdds() {
        GlobalData::LoadConfigurations(true);
        Random::Seed(18);
    }
    ~DonutsOdds() override { GlobalData::Configurations = nullptr; }
};

// His stage tells how fast the range swings, also in the usual run from the hub.
TEST_F(DonutsOdds, WhoReactsInThreeTenthsOfASecondWinsSevenRunsOfTenInEachStage) {
    constexpr int Runs = 400;
    auto expectFair = [](int stage, float sectorSpeed, DonutsType type, int donuts) {
        int won = 0;
        float seconds = 0;
        for (int i = 0; i < Runs; ++i) {
            Outcome run = Drive(type, sectorSpeed, donuts, Human());
            won += run.isWon;
            if (run.isWon) seconds += run.seconds;
        }
        float share = static_cast<float>(won) / Runs;
        std::printf("stage %d, %s x%d: %.0f%% won, in %.0f s\n", stage, EnumToText(type).c_str(), donuts, 100 * share,
                    seconds / static_cast<float>(std::max(won, 1)));
        EXPECT_GE(share, 0.7f) << "stage " << stage;
    };
    for (auto& stage : GlobalData::Configurations->Donuts) {
        expectFair(stage->id, stage->sectorSpeed, DonutsData().type, DonutsData().toWin);
        expectFair(stage->id, stage->sectorSpeed, EnumFromText<DonutsType>(stage->type), stage->nDonut);
    }
}

// Challenges come each day, and swing as fast as the stage that he has reached by luck.
TEST_F(DonutsOdds, WhoReactsLateStillWinsSomeChallenges) {
    constexpr int Runs = 400;
    const float fastest = GlobalData::Configurations->Donuts.back()->sectorSpeed;
    for (auto& challenge : GlobalData::Configurations->Challenge) {
        const Challenges::Terms terms = Challenges::GetTerms(*challenge);
        if (terms.origin == RaceOrigin::BrakeRaces) continue;
        const DonutsType type = terms.origin == RaceOrigin::Eight ? DonutsType::TwoPoints : DonutsType::OnePoint;
        int won = 0;
        for (int i = 0; i < Runs; ++i)
            won += Drive(type, fastest, static_cast<int>(terms.goal), Human(0.45f, 25)).isWon;
        EXPECT_GT(won, Runs / 5) << challenge->challengeType;
    }
}

struct Finger {
    bool isHolding;
    bool Holds(const DonutsDrive&) const { return isHolding; }
};

TEST_F(DonutsOdds, TheReasonOfALossIsTheTrueOne) {
    for (DonutsType type : {DonutsType::OnePoint, DonutsType::TwoPoints}) {
        EXPECT_EQ(Drive(type, 1, 9, Finger{true}).end, DonutsDrive::End::TooMuchGas);
        Outcome idle = Drive(type, 1, 9, Finger{false});
        EXPECT_EQ(idle.end, DonutsDrive::End::LetGo);
        EXPECT_NEAR(idle.seconds, 1.4f, 0.15f);
    }
    struct Tapper {  // too little, but never for long
        int frames = 0;
        bool Holds(const DonutsDrive&) { return frames++ % 20 == 0; }
    };
    EXPECT_EQ(Drive(DonutsType::OnePoint, 1, 9, Tapper()).end, DonutsDrive::End::TooLittleGas);
}

TEST_F(DonutsOdds, WhoCannotFailGoesOnAtTheLeastSpeed) {
    DonutsDrive drive(DonutsType::OnePoint, 1);
    drive.dontFailed = true;
    for (int i = 0; i < 500; ++i) {
        drive.MoveNeedle(false, Frame);
        EXPECT_EQ(drive.ChangeSpeed(Frame), DonutsDrive::End::None);
    }
    EXPECT_EQ(drive.speed, DonutsDrive::SPEED_MIN);
}

}  // namespace
