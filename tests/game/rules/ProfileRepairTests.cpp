#include "game/rules/CarDataExtensions.h"
#include "game/rules/ProfileRepair.h"
#include "game/rules/SponsoredMissions.h"
#include "tests/game/rules/RulesFixture.h"

namespace {

class ProfileRepairTest : public RulesTest {
protected:
    static CarData& Drive() {
        Configurations& all = *GlobalData::Configurations;
        User().Cars = {New<CarData>()};
        CarData& car = *User().Cars[0];
        car.Model = "fox";
        car.Stars = 3;
        car.UpgradeCards = {"piston", "valve"};
        Profile().CarUpgradeCards = {New<CarCardData>(), New<CarCardData>()};
        Profile().CarUpgradeCards[0]->Id = "piston";
        Profile().CarUpgradeCards[0]->Level = 3;
        Profile().CarUpgradeCards[1]->Id = "valve";
        all.MissionsSponsored = {New<MissionSponsoredConfig>()};
        all.MissionsSponsored[0]->id = "long drift";
        all.MissionsSponsored[0]->prize = {"silver:5", "silver:9"};
        Profile().MissionsSponsored = {New<MissionSponsoredData>(), New<MissionSponsoredData>()};
        Profile().MissionsSponsored[0]->id = "long drift";
        Profile().MissionsSponsored[0]->option = 1;
        Profile().MissionsSponsored[1]->id = "gone";
        return car;
    }
};

}  // namespace

// Each of these made every start end in the error dialog.
TEST_F(ProfileRepairTest, ACarIsRatedWithWhatTheConfigurationStillHas) {
    const CarData& car = Drive();
    EXPECT_TRUE(ProfileRepair::Cards(User())) << "four slots were missing";
    EXPECT_FALSE(ProfileRepair::Cards(User()));
    Configurations& all = *GlobalData::Configurations;
    std::erase_if(all.CarUpgradeCards, [](auto& card) { return card->id == "valve"; });
    all.CarUpgradeCards[0]->multPerLevel = {1, 2};
    all.Cars[0]->skillsMultPerStar = {0, 10};
    EXPECT_TRUE(ProfileRepair::Cards(User()));
    EXPECT_EQ(car.UpgradeCards, (List<std::string>{"piston", "", "", "", "", ""}));
    EXPECT_EQ(car.SlotLevels.Count(), 6);
    EXPECT_EQ(Profile().CarUpgradeCards.Count(), 1);
    EXPECT_EQ(Profile().CarUpgradeCards[0]->Level, 2);
    EXPECT_EQ(car.Stars, 2);
    EXPECT_GT(CarDataExtensions::GetCog(car), 0);
}

TEST_F(ProfileRepairTest, ACarWhoseSaveLacksAPartCanBeBuilt) {
    CarData& car = Drive();
    ProfileRepair::Cards(User());
    size_t whole = car.ExternalParts.size();
    std::erase_if(car.ExternalParts, [](auto& part) { return part->PartType == ExternalPartType::disk; });
    EXPECT_TRUE(ProfileRepair::Cards(User()));
    ASSERT_EQ(car.ExternalParts.size(), whole);
    EXPECT_EQ(car.ExternalParts.back()->PartId, "rim_001");
    car.SlotLevels[0] = car.SlotLevels[5] = -3;
    EXPECT_TRUE(ProfileRepair::Cards(User()));
    EXPECT_EQ(car.SlotLevels, List<int>(6, 1));
}

// The market and the list of duels failed each time they opened; a quest kept its place, a contract its cars.
TEST_F(ProfileRepairTest, OffersAndTasksThatNobodyKnowsAreMadeAnewOrGone) {
    Drive();
    Configurations& all = *GlobalData::Configurations;
    all.Quests = {New<QuestsConfig>()};
    all.Quests[0]->id = 3;
    for (int id : {3, 4}) {
        Profile().CrateQuest.Quests.push_back(New<CrateQuestData>());
        Profile().CrateQuest.Quests.back()->Id = id;
    }
    Profile().Contracts = {New<ContractData>(ContractData{.contractId = 99, .carIds = {"fox"}})};
    EXPECT_TRUE(ProfileRepair::Tasks(Profile()));
    ASSERT_EQ(Profile().CrateQuest.Quests.Count(), 1);
    EXPECT_EQ(Profile().CrateQuest.Quests[0]->Id, 3);
    EXPECT_TRUE(Profile().Contracts.empty());

    MarketData& market = Profile().LeagueMarket;
    for (auto unknown : {&MarketItem::ResourceId, &MarketItem::PriceId}) {
        market.Items = {New<MarketItem>(MarketItem{.ResourceId = "piston", .ResourceAmount = 2, .PriceId = "gold"})};
        EXPECT_FALSE(ProfileRepair::Offers(Profile()));
        (*market.Items[0]).*unknown = "gone";
        EXPECT_TRUE(ProfileRepair::Offers(Profile()));
        EXPECT_TRUE(market.Items.empty()) << "the next look fills it";
    }
    const std::string known = GlobalData::Configurations->Cars[0]->id;
    for (auto& [model, stars] : {std::pair("gone", 1), std::pair(known.c_str(), 99)}) {
        Profile().PvpSlots = {New<PvpSlot>()};
        Profile().PvpSlots[0]->rate = {"silver", 100};
        Profile().PvpSlots[0]->carData = New<CarData>();
        Profile().PvpSlots[0]->carData->Model = model;
        Profile().PvpSlots[0]->carData->Stars = stars;
        EXPECT_TRUE(ProfileRepair::Offers(Profile())) << model;
        EXPECT_TRUE(Profile().PvpSlots.empty());
    }
    EXPECT_FALSE(ProfileRepair::Offers(Profile()) || ProfileRepair::Tasks(Profile()));
}

TEST_F(ProfileRepairTest, MissionsAndCratesThatNobodyKnowsMakeRoom) {
    Drive();
    GlobalData::Configurations->MissionsSponsored[0]->prize = {"silver:5"};
    EXPECT_TRUE(ProfileRepair::Missions(Profile()));
    ASSERT_EQ(Profile().MissionsSponsored.Count(), 1);
    MissionSponsoredData& mission = *Profile().MissionsSponsored[0];
    EXPECT_EQ(SponsoredMissions::PrizeOf(mission).Amount, 5);
    GlobalData::Configurations->MissionsSponsored[0]->counterMax = {6};
    for (auto& [progress, asked] : {std::pair(3.f, 6.f), {4.f, 4.f}}) {
        mission.progress = progress;
        mission.maxProgress = 4;
        ProfileRepair::Missions(Profile());
        EXPECT_EQ(mission.maxProgress, asked) << "one that is done stays so";
    }
    for (const char* id : {"crate_gold_1", "crate_of_yesterday"}) {
        Profile().CrateSlots.push_back(New<CrateSlotData>());
        Profile().CrateSlots.back()->Id = id;
    }
    EXPECT_TRUE(ProfileRepair::Crates(Profile()));
    ASSERT_EQ(Profile().CrateSlots.Count(), 1);
    EXPECT_EQ(Profile().CrateSlots[0]->Id, "crate_gold_1");
    EXPECT_FALSE(ProfileRepair::Crates(Profile()) || ProfileRepair::Missions(Profile()));
    Profile().Resources["gold"] = -4;
    Profile().CrateStaticSlots = {New<CrateStaticSlotData>()};
    Profile().CrateStaticSlots[0]->cups = -4;
    Profile().SeriesTournaments = {New<TournamentData>()};
    Profile().SeriesTournaments[0]->Progress = -4;
    EXPECT_TRUE(ProfileRepair::Amounts(Profile()));
    EXPECT_EQ(Held("gold"), 0);
    EXPECT_EQ(Profile().CrateStaticSlots[0]->cups, 0);
    EXPECT_EQ(Profile().SeriesTournaments[0]->Progress, 0) << "no prize stands there";
}
