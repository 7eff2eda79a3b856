#include "game/rules/MarketOffers.h"

#include "game/rules/SponsoredReward.h"
#include "tests/game/rules/RulesFixture.h"

namespace {
using MarketOffersTest = RulesTest;
}

TEST_F(MarketOffersTest, StarterPacksEndOnTimeAndWhenTheyAreBought) {
    DateTime now = GameDateTime::UtcNow();
    auto offer = [&](const char* id, double seconds, bool isClaimed = false) {
        Profile().Bank.SpecialOffers.push_back(New<BankSpecialOfferData>(BankSpecialOfferData{
            .ItemId = id, .IsClaimed = isClaimed, .Expires = now + TimeSpan::FromSeconds(seconds)}));
    };
    offer("bankitem_pack_3", 100);
    offer("bankitem_pack_4", 100, true);
    offer("bankitem_pack_5", 5000);
    offer("bankitem_gold_1", 5000);
    auto offered = [] {
        std::string ids;
        for (auto& pack : MarketOffers::GetStarterPacks()) ids += pack->ItemId.back();
        return ids;
    };
    EXPECT_EQ(offered(), "53");
    Pass(100.1);
    EXPECT_EQ(offered(), "5");
}

TEST_F(MarketOffersTest, TheFreeCrateComesAFullPeriodAfterTheLast) {
    EXPECT_TRUE(MarketOffers::IsFreeCrateDue());
    Pass(3600);
    EXPECT_TRUE(MarketOffers::OpenFreeCrate());
    EXPECT_FALSE(MarketOffers::OpenFreeCrate());
    Pass(8 * 3600 - 5);
    EXPECT_FALSE(MarketOffers::IsFreeCrateDue());
    Pass(6);
    EXPECT_TRUE(MarketOffers::IsFreeCrateDue());
}

TEST_F(MarketOffersTest, SponsorsPayFullHoursByTheRankOfEachCar) {
    DateTime begin = GameDateTime::UtcNow();
    CarData &fox = Own("fox"), &owl = Own("owl"), &elk = Own("elk");
    fox.FinishCount = 9, owl.FinishCount = 10, elk.FinishCount = 29;
    struct Case {
        double hours;  // since the timer
        int paid, total;
        double moved;
    };
    // 1.5 an hour and rank, rounded up for each car; 12 hours at most
    for (auto [hours, paid, total, moved] : {Case{3.99, 3, 5 + 9 + 9, 3},
                                             {1, 1, 2 + 3 + 3, 1},
                                             {30.5, 12, 18 + 36 + 36, 30},
                                             {0.9, 0, 0, 0},
                                             {-2.5, 0, 0, -3}}) {
        Profile().PassiveCarRewardTimer = begin;
        Profile().Resources["silver"] = 0;
        SetClock(begin + TimeSpan::FromHours(hours));
        EXPECT_EQ(SponsoredReward::IsWaiting(), paid > 0);
        auto payout = SponsoredReward::Pay();
        EXPECT_EQ(payout.hours, paid) << hours;
        EXPECT_EQ(payout.total, total) << hours;
        EXPECT_EQ(Held("silver"), total) << hours;
        EXPECT_EQ(Profile().PassiveCarRewardTimer, begin + TimeSpan::FromHours(moved)) << hours;
        EXPECT_NEAR(SponsoredReward::GetWaitingTime().TotalSeconds(), 3600 * (moved + 1 - hours), 5) << hours;
        EXPECT_EQ(payout.shares[0].car->Model, paid ? "owl" : "fox") << "equal shares keep their order";
    }
}
