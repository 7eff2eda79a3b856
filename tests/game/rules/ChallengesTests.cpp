#include "game/rules/Challenges.h"

#include "tests/game/rules/RulesFixture.h"

namespace {

class ChallengesTest : public RulesTest {
protected:
    ChallengesTest() {
        Offer(1, "donuts:4", {"silver:250"});
        Offer(2, "eight:3", {"gold:5", "crate_gold"});
        Offer(3, "startstop:5", {"crate_gold"});
        auto crate = First(GlobalData::Configurations->LeagueCrates, [](auto& entry) { return entry.type == "gold"; });
        crate->leagueIndex = 0;
        crate->money = 40;
        SetConstant("challenge_wins_for_prize", "2");
        SetConstant("challenge_prize", "crate_gold");
        SetConstant("donut_unlockLevel", "1");
        SetConstant("startstop_unlockLevel", "2");
    }
    static void Offer(int id, const char* type, List<std::string> prize) {
        auto challenge = New<ChallengeConfig>();
        challenge->id = id;
        challenge->day = 1;
        challenge->challengeType = type;
        challenge->prize = prize;
        GlobalData::Configurations->Challenge.push_back(challenge);
    }
    static void SetConstant(const std::string& id, const std::string& value) {
        GlobalData::Configurations->Constants_dic[id] = value;
    }
};

TEST_F(ChallengesTest, AWonOnePaysOnceWithItsCrateOpened) {
    auto prizes = Challenges::Win(2);
    EXPECT_EQ(Held("gold"), 5);
    ASSERT_EQ(prizes.crates.Count(), 1);
    EXPECT_EQ(prizes.others.Count(), 1);
    int silver = Held("silver");
    EXPECT_GE(silver, 40);  // out of the crate
    EXPECT_EQ(Profile().ChallengesProgress, 1);

    prizes = Challenges::Win(2);
    EXPECT_TRUE(prizes.crates.empty() && prizes.others.empty());
    EXPECT_EQ(Held("silver"), silver);
    EXPECT_EQ(Held("gold"), 5);
    EXPECT_EQ(Profile().ChallengesProgress, 1);
    EXPECT_TRUE(Challenges::Win(99).others.empty());  // one that the game no longer has
}

TEST_F(ChallengesTest, EnoughWinsBringACrateAndBeginAnew) {
    EXPECT_FALSE(Challenges::ClaimCrate());
    Challenges::Win(1);
    Challenges::Win(2);
    Challenges::Win(3);
    ASSERT_TRUE(Challenges::CanClaimCrate());
    int silver = Held("silver");
    EXPECT_TRUE(Challenges::ClaimCrate());
    EXPECT_GE(Held("silver"), silver + 40);
    EXPECT_EQ(Profile().ChallengesProgress, 0);
    EXPECT_FALSE(Challenges::ClaimCrate());
}

TEST_F(ChallengesTest, ANewDayOffersThemAllAgainAndTheMarkerCountsWhatThePlayerMayStart) {
    EXPECT_EQ(Challenges::CountWaiting(), 2);  // the third one needs a higher level
    Challenges::Win(1);
    EXPECT_EQ(Challenges::CountWaiting(), 1);
    Challenges::Win(2);
    EXPECT_EQ(Challenges::CountWaiting(), 1);  // the crate
    Pass(24 * 3600);
    EXPECT_EQ(Challenges::CountWaiting(), 3);
    EXPECT_EQ(Profile().ChallengesProgress, 2);
    UserProfileExtensions::AddResource(User(), {"xp", 100});
    EXPECT_EQ(Challenges::CountWaiting(), 4);
}

}  // namespace
