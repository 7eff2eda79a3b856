#include "game/rules/LeagueMarket.h"

#include "engine/core/Json.h"
#include "game/rules/BoostersUtils.h"
#include "tests/game/rules/RulesFixture.h"

using namespace LeagueMarket;

namespace {

class LeagueMarketTest : public RulesTest {
protected:
    MarketData& Market() { return Profile().LeagueMarket; }
    std::string Item(int index) {
        MarketItem& item = *Market().Items[index];
        return item.ResourceId + " x" + std::to_string(item.ResourceAmount) + " " + item.PriceId + " " +
               std::to_string(item.PriceFinal());
    }
    static MarketItem Offer(const char* id, int price = 10) {
        return {.ResourceId = id, .ResourceAmount = 3, .PriceId = "silver", .PriceAmount = price};
    }
};

}  // namespace

TEST_F(LeagueMarketTest, TheOffersGoRoundAndTheirPricesFollowTheAmount) {
    Market().ItemsGenerationIndex = 7;
    Reset(Market());
    EXPECT_EQ(Item(0), "gold x5 gold 0");
    EXPECT_EQ(Item(1), "crate_magic x1 gold 6");
    EXPECT_EQ(Item(2), "booster_crate_cards x1 gold 6");
    EXPECT_EQ(Item(3), "blueprint_f_m x10 silver 200");  // nobody without a car: the first one's blueprints
    EXPECT_EQ(Item(4), "valve x2 silver 60");
    EXPECT_EQ(Item(5), "rotor x1 gold 3");
    EXPECT_EQ(Market().ItemsGenerationIndex, 8);
    EXPECT_EQ(Market().NewCarBlueprintId, "blueprint_c_c");  // of a class that he has no car of
    Market().ItemsGenerationIndex = 200;
    Reset(Market());
    EXPECT_EQ(Market().ItemsGenerationIndex, 101);
}

TEST_F(LeagueMarketTest, OwnersAreOfferedWhatTheirCarsAndCardsLack) {
    Own("fox", 1), Own("owl", 2);
    struct {
        int held, offered;
    } cases[] = {{8, 2}, {12, 1}, {0, 5}};
    for (auto& [held, offered] : cases) {
        Profile().Resources["blueprint_f_m"] = held;
        Reset(Market());
        EXPECT_EQ(Market().Items[3]->ResourceAmount, offered);
    }
    EXPECT_EQ(Market().NewCarBlueprintId, "");
    Profile().CarUpgradeCards = {New<CarCardData>(CarCardDataBase{.Id = "piston", .Level = 1})};
    User().Cars[0]->Stars = 3;  // no star is left: cards instead
    Profile().Resources["piston"] = 1;
    Reset(Market());
    EXPECT_EQ(Item(3), "piston x1 silver 10");
    GlobalData::Configurations->CarUpgradeCards[0]->cardsPerLevel = {50, 40};
    Reset(Market());
    EXPECT_EQ(Market().Items[3]->ResourceAmount, 35) << "so many at most";
}

TEST_F(LeagueMarketTest, TheNewCarOfTheDayIsSoldOnceWhateverThePlayerHas) {
    Reset(Market());
    const std::string blueprint = Market().NewCarBlueprintId;
    Profile().Resources = {{"silver", 20}, {blueprint, 5}};
    Own("owl");
    MarketItem offer = Offer(blueprint.c_str()), another = offer;
    offer.MarketType = another.MarketType = NewCarOffer;
    EXPECT_FALSE(IsNewCarSold());
    EXPECT_TRUE(TryBuy(offer)) << "he needs more for its next star";
    EXPECT_TRUE(IsNewCarSold());
    EXPECT_FALSE(TryBuy(another));
    Reset(Market());
    EXPECT_FALSE(IsNewCarSold());
    EXPECT_NE(Market().NewCarBlueprintId, blueprint);
}

TEST_F(LeagueMarketTest, NobodyPaysForWhatHeCantUse) {
    Profile().Resources["silver"] = 500;
    Own("fox", 1);
    Profile().CarUpgradeCards = {New<CarCardData>(CarCardDataBase{.Id = "piston", .Level = 2})};
    for (const char* id : {"piston", "blueprint_f_m"}) {
        User().Cars[0]->Stars = Profile().CarUpgradeCards[0]->Level = 2;
        MarketItem lacking = Offer(id), plenty = Offer(id), complete = Offer(id);
        EXPECT_TRUE(TryBuy(lacking)) << id;
        Profile().Resources[id] = 100;
        EXPECT_FALSE(TryBuy(plenty)) << id << ": enough for its last step";
        Profile().Resources[id] = 0;
        User().Cars[0]->Stars = Profile().CarUpgradeCards[0]->Level = 3;
        EXPECT_FALSE(TryBuy(complete)) << id;
    }
    EXPECT_EQ(Held("silver"), 480);
}

TEST_F(LeagueMarketTest, WhatHasNoGoodsOrCantBePaidChangesNothing) {
    int crates = 0, alerts = 0;
    Dialogs.ShowCrate = [&](auto, auto) { ++crates; };
    Dialogs.ShowShortfall = [&](const std::string& id, int need) { alerts += id == "silver" && need == 900; };
    Profile().Resources = {{"silver", 500}, {"league_rating_points", 0}};
    for (MarketItem item : {Offer("card_unheard_of"), Offer("card_blueprint_epic"), Offer("crate_market2"),
                            Offer("booster_crate_time"), Offer("not_in_the_game"), Offer("gold", 900)}) {
        std::string before = ToJson(Profile());
        EXPECT_FALSE(TryBuy(item)) << item.ResourceId;
        EXPECT_FALSE(item.IsSold);
        EXPECT_EQ(ToJson(Profile()), before) << item.ResourceId;
    }
    EXPECT_EQ(crates, 0);
    EXPECT_EQ(alerts, 1);
}

TEST_F(LeagueMarketTest, GoodsArePaidOnceAndHandedOut) {
    std::string crate;
    Dialogs.ShowCrate = [&](Ptr<LeagueCratesConfig> opened, auto) { crate = opened->id; };
    UserProfileExtensions::AddResource(Profile(), "silver", 100);
    MarketItem gold = Offer("gold"), box = Offer("crate_market1"), booster = Offer("booster_silver");
    for (MarketItem* item : {&gold, &box, &booster}) {
        EXPECT_TRUE(TryBuy(*item));
        EXPECT_FALSE(TryBuy(*item));
    }
    EXPECT_EQ(Held("silver"), 70);
    EXPECT_EQ(Held("gold"), 3);
    EXPECT_EQ(crate, "crate_market1_0");
    MarketItem another = Offer("booster_silver");
    EXPECT_FALSE(TryBuy(another));
    Pass(101);
    EXPECT_TRUE(TryBuy(another));

    MarketItem blueprint = Offer("card_blueprint_common");
    EXPECT_TRUE(TryBuy(blueprint));
    EXPECT_EQ(Held("blueprint_f_m"), 1);  // of a new car: one
    Own("fox");
    blueprint = Offer("card_blueprint_common");
    EXPECT_TRUE(TryBuy(blueprint));
    EXPECT_EQ(Held("blueprint_f_m"), 6);  // of an own one: up to five that it lacks
}

TEST_F(LeagueMarketTest, ABoosterRestsWhenItsDaysUseIsUp) {
    DateTime now = GameDateTime::UtcNow();
    Profile().Boosters = {
        New<BoosterData>(BoosterData{.Id = "booster_silver", .Started = now, .LastUpdate = now, .UsedInDay = 2})};
    EXPECT_FALSE(BoostersUtils::CheckActiveBooster("booster_silver"));
    MarketItem another = Offer("booster_silver", 0);
    EXPECT_TRUE(TryBuy(another));
    EXPECT_TRUE(BoostersUtils::CheckActiveBooster("booster_silver")) << "what was paid for works at once";
    Profile().Boosters[0]->UsedInDay = 2;
    Profile().Boosters[0]->LastUpdate = now - TimeSpan::FromDays(1);
    EXPECT_TRUE(BoostersUtils::CheckActiveBooster("booster_silver"));
    EXPECT_EQ(Profile().Boosters[0]->UsedInDay, 0);
    Pass(199);
    EXPECT_TRUE(BoostersUtils::CheckActiveBooster("booster_silver")) << "he paid for both";
    Pass(2);
    EXPECT_FALSE(BoostersUtils::CheckActiveBooster("booster_silver"));
    EXPECT_TRUE(Profile().Boosters.empty());
}

// The shipped offers, for a newcomer and for one who has everything.
TEST_F(LeagueMarketTest, EveryOfferOfTheShippedGameCanBeBought) {
    GlobalData::LoadConfigurations(true);
    for (bool rich : {false, true}) {
        if (rich)
            for (auto& car : GlobalData::Configurations->Cars) Own(car->id.c_str(), 2);
        for (int round = 0; round < 6; ++round) {
            Reset(Market());
            Profile().Boosters.clear();
            Profile().Resources["silver"] = Profile().Resources["gold"] = 1'000'000;
            for (auto& item : Market().Items) EXPECT_TRUE(TryBuy(*item)) << item->ResourceId;
        }
    }
}
