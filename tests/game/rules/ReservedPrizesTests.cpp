#include "game/rules/ReservedPrizes.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/StaticCrateRules.h"
#include "tests/game/rules/RulesFixture.h"

using testing::ElementsAre;

namespace {

class ReservedPrizesTest : public RulesTest {
protected:
    static std::vector<int> Places(const List<Ptr<CrateSlotData>>& crates) {
        std::vector<int> places;
        for (auto& crate : crates) places.push_back(crate->slotIndex);
        return places;
    }
};

TEST_F(ReservedPrizesTest, ArePaidOnce) {
    CarData& car = Own("fox");
    Profile().ActiveCarModel = "fox";
    SeriesUtils::Validate();
    Profile().Resources["league_rating_points"] = 10;
    Profile().ReservedPrizes = {{"silver", 60}, {"carXP", 2}, {"league_rating_points", -30}, {"lucky_chip", 3}};
    StaticCrateRules::AddCups(20);
    Heard();
    EXPECT_FALSE(ReservedPrizes::Pay(User()).IsEmpty());
    EXPECT_THAT(Heard(), testing::Contains(EventTypeConstants::SAVE_GAME));
    EXPECT_EQ(Held("silver"), 60);
    EXPECT_EQ(Held("lucky_chip"), 3);
    EXPECT_EQ(Held("league_rating_points"), 0) << "a loss never goes below";
    EXPECT_EQ(StaticCrateRules::GetSlot("gold")->cups, 0) << "nor does what fills the crates";
    EXPECT_EQ(Held("carXP"), 0) << "it is the car's";
    EXPECT_EQ(car.FinishCount, 2);
    EXPECT_EQ(Profile().SeriesCarRewards[0]->FinishCounter, 2);
    EXPECT_TRUE(ReservedPrizes::Pay(User()).IsEmpty());
    EXPECT_EQ(Held("silver"), 60);

    ReservedPrizes::Add(Profile(), {{"league_rating_points", 7}});
    ReservedPrizes::Pay(User());
    EXPECT_EQ(StaticCrateRules::GetSlot("gold")->cups, 7) << "a win fills them";
}

TEST_F(ReservedPrizesTest, CratesTakeTheFreePlaces) {
    auto taken = New<CrateSlotData>();
    taken->slotIndex = 1;
    Profile().CrateSlots = {taken};
    Profile().ReservedPrizes = {{"crate_silver", 2}, {"crate_gold", 3}};
    ReservedPrizes::Payout payout = ReservedPrizes::Pay(User());
    EXPECT_THAT(Places(payout.crates), ElementsAre(0, 2, 3));
    EXPECT_EQ(Profile().CrateSlots.Count(), 4);
    // The others wait for the player's answer, also when he leaves the hub before it.
    EXPECT_THAT(payout.cratesWithoutPlace, ElementsAre("crate_silver", "crate_silver"));
    payout = ReservedPrizes::Pay(User());
    EXPECT_TRUE(payout.IsEmpty());
    EXPECT_EQ(payout.cratesWithoutPlace.Count(), 2);
    ReservedPrizes::ForgetCrate("crate_silver");
    EXPECT_EQ(Profile().ReservedPrizes["crate_silver"], 1);
}

}  // namespace
