#include <gmock/gmock.h>

#include "engine/core/Errors.h"
#include "game/data/GlobalData.h"
#include "game/frame/Colors.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/DataModelUtils.h"

using namespace Game;
using namespace Game::ConfigurationsExtensions;
using testing::ElementsAre;

namespace {

class Configured : public testing::Test {
protected:
    Configured() {
        GlobalData::UserProfile = New<UserData>();
        GlobalData::Configurations = Configurations::Load(R"({
            "Constants": [{"id": "list", "value": " 1, 2.5,x "}, {"id": "word", "value": "seven"}, {"id": "n", "value": "-7"},
                          {"id": "empty", "value": ""},
                          {"id": "lockCardsUpgradeByUserXPlevel", "value": "7"}, {"id": "carStageColor", "value": " ff0000ff,00ff00ff"}],
            "Levels": [{"index": 2, "minExp": 100}, {"index": 1, "minExp": 0}, {"index": 3, "minExp": 250}],
            "CarLevels": [{"index": 1, "minExp": 0}, {"index": 2, "minExp": 10}, {"index": 3, "minExp": 20}, {"index": 4, "minExp": 30}],
            "Localization": [{"id": " Key ", "eng": "first"}, {"id": "KEY", "eng": "second"}, {"id": "", "eng": "none"}],
            "Resources": [
                {"id": "silver", "type": "currency", "rarity": "common", "chance": 1}, {"id": "gold", "type": "currency", "rarity": "rare"},
                {"id": "part_a", "type": "card", "rarity": "rare", "chance": 3}, {"id": "part_b", "type": "card", "rarity": "rare"},
                {"id": "part_c", "type": "card", "rarity": "epic"}, {"id": "crate_gold", "type": "crate", "rarity": "rare"}],
            "CarUpgradeCards": [{"id": "part_a", "cardsPerLevel": [2, 3, 4, 5], "pricePerLevel": ["silver:10", "silver:20", "silver:30", "silver:40"]}],
            "Paints": [{"id": "Red", "color": "FF0000"}]
        })");
    }
    ~Configured() override { GlobalData::Configurations = nullptr; }
};

List<std::string> Ids(const List<ResourceItem>& items) {
    List<std::string> ids;
    for (auto& item : items) ids.push_back(item.Id + ":" + std::to_string(item.Amount));
    return ids;
}

}  // namespace

TEST_F(Configured, ConstantsAreReadStrictlyOrWithAFallback) {
    EXPECT_THAT(GetConstantArray("list"), ElementsAre("1", " 2.5", "x"));
    EXPECT_THAT(GetConstantArrayFloat("list"), ElementsAre(1, 2.5f, 0));
    EXPECT_THAT(GetConstantIds("list"), ElementsAre("1", "2.5", "x"));
    EXPECT_EQ(GetConstantInt("n"), -7);
    EXPECT_EQ(GetConstantFloat("word"), 0);
    for (const char* key : {"missing", "empty"}) EXPECT_EQ(GetConstantInt(key, 8), 8);
    EXPECT_THROW(GetConstantInt("word"), FormatError);
    EXPECT_THROW(GetConstantFloat("missing"), RangeError);
    EXPECT_TRUE(GlobalData::Configurations->Constants.empty());
    EXPECT_EQ(GetStageColor(2), Color(0, 1, 0, 1));
    EXPECT_THROW(GetStageColor(3), RangeError);
}

TEST_F(Configured, TheFirstTextOfAKeyWins) {
    auto& texts = GlobalData::Configurations->Localization_dic;
    ASSERT_EQ(texts.size(), 1u);
    EXPECT_EQ(texts["key"]->eng, "first");
}

TEST(Configuration, AnIdThatStandsTwiceOrABrokenTextIsRefused) {
    for (const char* text : {R"({"Resources": [{"id": "a"}, {"id": "a"}]})", R"({"Cars": [{"id": "a"}, {"id": "a"}]})",
                             R"({"Constants": [{"id": "a"}, {"id": "a"}]})", R"({"Cars": [)"})
        EXPECT_THROW(Configurations::Load(text), FormatError) << text;
}

TEST(Configuration, APrizeMayNameACrateByItsTypeAlone) {
    auto all = Configurations::Load(R"({
        "PathToGlory": [{"prize": "crate-gold"}, {"prize": "silver:5"}], "Cars": [{"id": "a", "tourPrizes": ["crate-gold"]}],
        "Challenge": [{"prize": ["crate-gold"]}], "Constants": [{"id": "challenge_prize", "value": "crate-gold"}]})");
    for (auto& prize : {all->PathToGlory[0]->prize, all->Cars[0]->tourPrizes[0], all->Challenge[0]->prize[0],
                        all->Constants_dic["challenge_prize"]})
        EXPECT_EQ(prize, "crate_gold");
    EXPECT_EQ(all->PathToGlory[1]->prize, "silver:5");
}

TEST_F(Configured, LevelsFollowExperienceAndCarsStopAtThePlayersLevel) {
    auto& levels = GlobalData::Configurations->Levels;
    EXPECT_EQ(GetConfiguration(levels, 99)->index, 1);
    EXPECT_EQ(GetConfiguration(levels, 100)->index, 2);
    EXPECT_EQ(GetNextConfiguration(levels, 250)->index, 3);
    EXPECT_FALSE(GetConfiguration(levels, -1));
    CarData car;
    car.FinishCount = 25;
    EXPECT_EQ(GetLevelNext(car)->index, 1);  // the player is a newcomer
    Profile().Resources["xp"] = 300;
    EXPECT_EQ(GetLevelNext(car)->index, 3);
}

TEST_F(Configured, ResourceTextsNameWhatTheySay) {
    struct {
        const char* text;
        List<std::string> items;
    } cases[] = {{"silver:100", {"silver:100"}},
                 {"s ilver ( 1 0 )", {"silver:10"}},
                 {"silver", {"silver:1"}},
                 {"crate_gold(1)", {"crate_gold:1"}},
                 {"card(5)", {"part_a:5", "part_b:5", "part_c:5"}},
                 {"card(5)(rare)", {"part_a:5", "part_b:5"}},
                 {"card(rare)", {"part_a:1", "part_b:1"}},
                 {"card(5)(legend)", {}},
                 {"wood:5", {}},
                 {"silver{5}", {}},
                 {"wood", {}}};
    for (auto& [text, items] : cases) {
        EXPECT_EQ(Ids(ConfigurationsUtils::ParseResources({text, ""})), items) << text;
        ResourceItem first = ConfigurationsUtils::ParseResource(text);
        if (!items.empty()) {
            EXPECT_EQ(Ids({first})[0], items[0]) << text;
        }
    }
    EXPECT_EQ(ConfigurationsUtils::ParseResource("wood"), ResourceItem("silver", 0));
    EXPECT_THROW(ConfigurationsUtils::ParseResource("silver:"), FormatError);
    EXPECT_THROW(ConfigurationsUtils::ParseResource("silver:99999999999"), FormatError);
    List<ResourceItem> held{{"gold", 3}};
    EXPECT_EQ(ConfigurationsUtils::ParseResource("silver:5", &held).Id, "gold");
    EXPECT_EQ(held.size(), 2u);
}

TEST_F(Configured, PricesTakeTheDiscountAndRoundHalvesToEven) {
    EXPECT_THAT(Ids(ConfigurationsUtils::ParsePrice({"gold:10", "gold:5", "", "gold", "gold:100"}, 50)),
                ElementsAre("gold:5", "gold:2", "gold:0", "gold:50"));
    EXPECT_EQ(ConfigurationsUtils::ParsePrice({"silver:100"}, 25)[0].Amount, 75);
}

TEST_F(Configured, MarketOffersHaveGoodsAndPrice) {
    MarketItem offer = ConfigurationsUtils::ParseMarketItem("card(2)(epic) : gold(50)");
    EXPECT_EQ(offer.ResourceId + offer.PriceId, "part_cgold");
    EXPECT_EQ(offer.ResourceAmount * 1000 + offer.PriceAmount, 2050);
    EXPECT_EQ(ConfigurationsUtils::ParseMarketItem("part_b(4):silver(9)").PriceAmount, 9);
    EXPECT_EQ(ConfigurationsUtils::ParseMarketItem("nonsense").ResourceId, "");
    EXPECT_EQ(ConfigurationsUtils::ParseMarketItem("card(2)(legend):gold(50)").PriceAmount, 0);
}

TEST_F(Configured, RandomPrizesFollowTheChances) {
    std::map<std::string, int> drawn;
    for (int i = 0; i < 4000; ++i)
        ++drawn[ConfigurationsUtils::GetRandomPrize(List<std::string>{"silver:2", "card(rare)"}).Id];
    EXPECT_NEAR(drawn["silver"], 1000, 150);
    EXPECT_NEAR(drawn["part_a"], 3000, 150);
    EXPECT_EQ(drawn["part_b"], 0);
    EXPECT_EQ(ConfigurationsUtils::GetRandomPrize(List<std::string>{""}), ResourceItem("silver", 100));
}

TEST_F(Configured, MissingPaintsShowInMagenta) {
    auto paints = ConfigurationsUtils::GetPaintConfigs({"Red", "Nowhere"});
    EXPECT_EQ(paints[0]->color + paints[1]->id + paints[1]->color, "FF0000nonameFF00FF");
    EXPECT_EQ(ConfigurationsUtils::GetColorByPaintId("Nowhere"), Color(1, 0, 1));
}

TEST_F(Configured, ACardSaysWhyItCantRise) {
    auto& resources = Profile().Resources;
    CarCardDataBase card{.Id = "part_a", .Level = 2};
    EXPECT_EQ(DataModelUtils::GetLevel(card), 7);
    resources = {{"part_a", 3}, {"silver", 20}, {"xp", 300}};
    auto ready = DataModelUtils::IsReadyToUpgrade(card);
    EXPECT_TRUE(ready.isNeedLvl && !ready.isNeedCards && !ready.isNeedMoney);
    card.Level = 1;  // shown as level 6, below the lock
    EXPECT_TRUE(DataModelUtils::IsReadyToUpgrade(card));
    resources = {{"part_a", 1}, {"silver", 9}};
    ready = DataModelUtils::IsReadyToUpgrade(card);
    EXPECT_TRUE(!ready.isNeedLvl && ready.isNeedCards && ready.isNeedMoney);
    card.Level = 5;  // the last one
    resources = {{"part_a", 1000}, {"silver", 1000}};
    EXPECT_TRUE(DataModelUtils::IsReadyToUpgrade(card).isNeedCards);
    card.Id = "of an older game";
    EXPECT_FALSE(DataModelUtils::IsReadyToUpgrade(card));
    EXPECT_EQ(DataModelUtils::GetLevel(card), 5);
}

TEST(DataModel, PrizesOfOneKindAreOneEntry) {
    List<ResourceItem> items{{"gold", 5}, {"silver", 50}};
    DataModelUtils::AddOrUpdate(items, {"silver", 100});
    DataModelUtils::AddOrUpdate(items, {"xp", 10});
    EXPECT_THAT(Ids(items), ElementsAre("gold:5", "silver:150", "xp:10"));
}
