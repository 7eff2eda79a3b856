#include "game/rules/Autoraces.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ClaimRules.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/LuckyChips.h"
#include "game/rules/PathToGlory.h"
#include "game/rules/RaceBooking.h"
#include "game/rules/RankRules.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/TestDrives.h"
#include "game/rules/TuningUtils.h"
#include "game/rules/UpgradeRules.h"
#include "tests/game/rules/RulesFixture.h"

#include <algorithm>

namespace {

// What a player reaches step by step, with the shipped tables. His garage holds one car.
class Milestones : public RulesTest {
protected:
    Milestones() {
        GlobalData::LoadConfigurations(true);
        User().Cars = {CarBuilding::ToCarData(*GlobalData::Configurations->Cars_dic.at("aurelle_wren"))};
        Car().IsActive = true;
        Profile().ActiveCarModel = Car().Model;
        Profile().Resources["league_rating_points"] = 0;
        SeriesUtils::ValidateCarPrizes();
        Dialogs.ShowRewards = [this](auto, auto why) { ++shows, reason = why; };
        Dialogs.ShowCrate = [this](auto, auto) { ++crates; };
    }
    static CarData& Car() { return *User().Cars[0]; }
    int shows = 0, crates = 0;
    std::string reason;  // of the last prizes
};

}  // namespace

TEST_F(Milestones, EveryRiseOfTheRatingBringsTuningPoints) {
    const std::string card = "engine_DOVAVA_common";
    Profile().CarUpgradeCards = {New<CarCardData>(CarCardDataBase{.Id = card})};
    Profile().Resources[card] = Profile().Resources["silver"] = 10000;
    CarData& other = *User().Cars.emplace_back(CarBuilding::ToCarData(*GlobalData::Configurations->Cars[1]));
    other.UpgradeCards[0] = card;
    auto points = [](const CarData& car) { return TuningUtils::GetTuningPoints(car.Model); };
    int cog = CarDataExtensions::GetCog(Car(), true);
    UpgradeRules::Install(Car(), card);
    int gain = CarDataExtensions::GetCog(Car()) - cog;
    EXPECT_GT(gain, 0);
    EXPECT_EQ(points(Car()), gain);
    UpgradeRules::Remove(Car(), card);
    EXPECT_EQ(points(Car()), gain) << "they never fall";
    UpgradeRules::Install(Car(), card);
    EXPECT_EQ(points(Car()), 2 * gain);

    int before = CarDataExtensions::GetCog(other);
    UpgradeRules::RaiseCard(*Profile().CarUpgradeCards[0]);
    EXPECT_GT(points(Car()), 2 * gain);
    EXPECT_EQ(points(other), 0);
    Profile().ActiveCarModel = other.Model;
    UpgradeRules::RaiseSlot(other, 0, 2);
    EXPECT_EQ(points(other), CarDataExtensions::GetCog(other) - before) << "the card rose in it, too";
}

TEST_F(Milestones, AJumpOverTwoTuningStagesPaysBothOnce) {
    const auto& stages = GlobalData::Configurations->CarTuningRewards;
    TuningUtils::AddTuningPoints(Car().Model, stages[2]->tuningPointsMin);
    EXPECT_EQ(Held("silver"), 300);
    EXPECT_EQ(Held("gold"), 5);
    EXPECT_EQ(shows, 1) << "shown together";
    EXPECT_NE(reason.find(std::to_string(stages[2]->tuningPointsMin)), reason.npos) << reason;
    TuningUtils::AddTuningPoints(Car().Model, 1);
    EXPECT_EQ(Held("silver"), 300);
    EXPECT_EQ(Held("gold"), 5);
}

TEST_F(Milestones, ARankPaysOnceWhenItsLastPointIsDriven) {
    const RankRules::Rank& second = *GlobalData::Configurations->CarRacingRewards[1];
    const RankRules::Rank& fourth = *GlobalData::Configurations->CarRacingRewards[3];
    Car().FinishCount = second.racingPointsMin - 1;
    EXPECT_FALSE(RankRules::Claim(Car(), second));
    Car().FinishCount = second.racingPointsMin;
    EXPECT_EQ(RankRules::CountWaiting(Car()), 1);
    EXPECT_TRUE(RankRules::Claim(Car(), second));
    EXPECT_FALSE(RankRules::Claim(Car(), second));
    EXPECT_EQ(Held("silver"), 200);
    EXPECT_EQ(Held("gold"), 0);
    Car().FinishCount = fourth.racingPointsMin;
    Profile().Bank.SubscriptionActivated = GameDateTime::UtcNow();
    EXPECT_TRUE(RankRules::Claim(Car(), fourth));
    EXPECT_EQ(crates, 1) << "a crate is opened at once";
    EXPECT_GT(Held("gold"), 0) << "the prize for VIPs";
    EXPECT_EQ(RankRules::CountWaiting(Car()), 1) << "the third one still waits";
}

TEST_F(Milestones, ThePathToGloryPaysWhileTheRatingIsThere) {
    Profile().Resources["league_rating_points"] = 100;
    EXPECT_EQ(PathToGlory::CountWaiting(100), 2);
    EXPECT_TRUE(PathToGlory::Claim(0));
    EXPECT_FALSE(PathToGlory::Claim(0));
    EXPECT_EQ(Held("silver"), 200);
    Profile().Resources["league_rating_points"] = 99;
    EXPECT_FALSE(PathToGlory::Claim(1)) << "a lost race too late";
    EXPECT_EQ(PathToGlory::NextPrize(0), 1) << "a new season promises nothing that he had";
    EXPECT_FLOAT_EQ(PathToGlory::GetPrizeProgress(20), 0.2f) << "on the way to one that he had";
    const auto& path = GlobalData::Configurations->PathToGlory;
    Profile().PathToGloryClaimed.push_back(path.Count() - 1);
    EXPECT_EQ(PathToGlory::NextPrize(path.back()->points), path.Count()) << "the last one is taken";
}

TEST_F(Milestones, AutomaticRacesPayLikeDrivenOnes) {
    int won = 0, count = 10;  // the shipped chances make so many a turn
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    Profile().Resources[Autoraces::GetPrice().Id] = count;
    for (int race = 0; race < count; ++race) {
        int silver = Held("silver");
        auto result = Autoraces::Run(RaceOrigin::CrowdRaces);
        ASSERT_TRUE(result);
        won += result->isWon;
        if (result->isWon) EXPECT_GT(Profile().SeriesCrowdRaces.Wins, 0);
        auto isSilver = [](auto& prize) { return prize.Id == "silver"; };
        EXPECT_EQ(result->isWon, std::ranges::any_of(result->prizes, isSilver));
        EXPECT_EQ(Held("silver"), silver) << "prizes wait for the hub";
        ReservedPrizes::Pay(User());
    }
    EXPECT_GT(won, 0);
    EXPECT_LT(won, count);
}

TEST_F(Milestones, ATestDriveThatIsWonLeadsOneStepOnAndRoundAgain) {
    const auto& ladder = GlobalData::Configurations->TestDrive;
    Profile().Resources[TestDrives::GetPrice().Id] = 2;
    Profile().TestDriveProgress = ladder.Count() - 1;
    Ptr<RaceData> race = TestDrives::MakeRace();
    ASSERT_TRUE(race);
    EXPECT_EQ(race->PlayerMember()->CarData->Model, ladder.back()->car);
    RaceBooking::Book(*race, {.isWon = false, .isFinished = true});
    EXPECT_EQ(TestDrives::GetStep(), ladder.Count() - 1);
    Profile().ReservedPrizes.clear();
    RaceBooking::Book(*TestDrives::MakeRace(), {.isWon = true, .isFinished = true});
    EXPECT_EQ(TestDrives::GetStep(), 0);
    for (auto& prize : ConfigurationsUtils::ParseResources(ladder.back()->prize))
        EXPECT_GE(Profile().ReservedPrizes[prize.Id], prize.Amount) << prize.Id;
}

TEST_F(Milestones, WhoCanPayBuysAnyCarAtOnePriceAndClaimsIt) {
    const CarConfig& far = *GlobalData::Configurations->Cars.back();
    ASSERT_FALSE(ClaimRules::IsLeagueReached(far));
    ResourceItem price = ClaimRules::GetPrice(far);
    Profile().LeagueMarket.NewCarBlueprintId = far.blueprintId;  // reduced there today
    EXPECT_EQ(ClaimRules::GetPrice(far), price);
    for (int held : {price.Amount - 1, price.Amount}) {
        Profile().Resources[price.Id] = held;
        EXPECT_EQ(ClaimRules::BuyBlueprints(far), held == price.Amount);
    }
    EXPECT_EQ(Held(price.Id), 0);
    EXPECT_TRUE(ClaimRules::Claim(far.id));
    EXPECT_FALSE(ClaimRules::Claim(far.id));
    EXPECT_EQ(User().Cars.Count(), 2);
    EXPECT_EQ(Held(far.blueprintId), 0);
}
