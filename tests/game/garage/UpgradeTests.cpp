#include "game/rules/UpgradeRules.h"

#include "engine/ui/Canvas.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/ResourcesManager.h"
#include "game/garage/CarCardInfoController.h"
#include "game/garage/CarInfoPanelController.h"
#include "game/garage/CarStarsUpgradeInfoDialogController.h"
#include "game/garage/RanksInfoDialogController.h"
#include "game/garage/TechInfoPanel.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarHelp.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/EntryRules.h"
#include "game/rules/NavigationMarkers.h"
#include "game/rules/RaceData.h"
#include "game/rules/RankRules.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/TuningUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/game/garage/GarageFixture.h"

namespace {

class Upgrades : public GameUiTest {
protected:
    CarData& car = Own("aurelle_wren");
    static int Held(const std::string& id) { return Profile().GetResource(id); }
};

}  // namespace

// --------------------------------------------------------------------------------------------------------- the rules

TEST_F(Upgrades, TheBestCardStandsFirst) {
    Give("engine_VOVAZ_common", 5);
    Give("engine_ZIVEVU_common", 5);
    Give("engine_ZIVEVU_rare", 3);  // level 5 too
    Give("engine_DOVAVA_common", 6);
    Give("nitro_DOVAVA_legend", 4);
    std::vector<std::string> order;
    for (auto& card : UpgradeRules::GetCardsBestFirst(0)) order.push_back(card->Id);
    EXPECT_THAT(order, testing::ElementsAre("engine_DOVAVA_common", "engine_ZIVEVU_rare", "engine_ZIVEVU_common",
                                            "engine_VOVAZ_common"));
}

TEST_F(Upgrades, OnlyBetterCardsNotYetSeenForTheCarAreNew) {
    Give("engine_ZIVEVU_common", 5);
    Give("engine_VOVAZ_common", 5);
    auto better = Give("engine_DOVAVA_common", 5);
    EXPECT_TRUE(UpgradeRules::GetNewCards(car, 0).empty()) << "an empty slot has cards that fit, not better ones";
    EXPECT_EQ(UpgradeRules::GetWaitingCards(car, 0).Count(), 3) << "which its mark counts";
    UpgradeRules::Install(car, "engine_ZIVEVU_common");
    EXPECT_THAT(UpgradeRules::GetNewCards(car, 0), testing::ElementsAre(better));
    better->CarModels.push_back(car.Model);
    EXPECT_TRUE(UpgradeRules::GetNewCards(car, 0).empty());
}

TEST_F(Upgrades, ASlotRisesForTheSilverOfAllItsSteps) {
    Profile().Resources["silver"] = 2099;
    EXPECT_EQ(UpgradeRules::GetSlotPrice(car, 1, 6), 2000);
    EXPECT_EQ(UpgradeRules::GetSlotPrice(car, 1, 99), 136000) << "to the highest level, not beyond";
    EXPECT_TRUE(UpgradeRules::RaiseSlot(car, 1, 6));
    EXPECT_EQ(car.SlotLevels[1], 6);
    EXPECT_EQ(Held("silver"), 99);
    EXPECT_FALSE(UpgradeRules::RaiseSlot(car, 1, 7));
    EXPECT_TRUE(UpgradeRules::RaiseSlot(car, 1, 2));
    EXPECT_EQ(car.SlotLevels[1], 6) << "never down";
    EXPECT_EQ(Held("silver"), 99);
}

TEST_F(Upgrades, ThreeCardsOfABrandMakeACombo) {
    Give("engine_DOVAVA_common");
    Give("nitro_DOVAVA_common");
    Give("gearbox_DOVAVA_common");
    UpgradeRules::Install(car, "engine_DOVAVA_common");
    UpgradeRules::Install(car, "nitro_DOVAVA_common");
    EXPECT_FALSE(UpgradeRules::GetCombo(car)->IsActive());
    EXPECT_EQ(UpgradeRules::GetCombo(car)->brands[0].has, 2);
    UpgradeRules::Install(car, "gearbox_DOVAVA_common");
    EXPECT_TRUE(UpgradeRules::GetCombo(car)->IsActive());
    car.Stars = 9;
    EXPECT_FALSE(UpgradeRules::GetCombo(car).has_value());
}

TEST_F(Upgrades, ABetterCardThatWouldEndAComboIsNotAdvised) {
    for (const char* id : {"engine_DOVAVA_common", "nitro_DOVAVA_common", "gearbox_DOVAVA_common"}) {
        Give(id);
        UpgradeRules::Install(car, id);
    }
    Give("engine_VOVAZ_common", 2);
    EXPECT_EQ(UpgradeRules::GetWaitingCards(car, 0).Count(), 1);
    EXPECT_FALSE(UpgradeRules::FindBetterCard(car));
}

TEST_F(Upgrades, APointMoreFillsAnEmptySlotButReplacesNoCard) {
    Profile().Resources["silver"] = 1000000;
    auto rating = [&] { return Entry::CogWith(car, car.UpgradeCards); };
    const int empty = rating();
    auto first = Give("gearbox_DOVAVA_common");
    EXPECT_EQ(UpgradeRules::FindBetterCard(car), first);
    UpgradeRules::Install(car, first->Id);
    ASSERT_EQ(rating(), empty + 1);
    auto second = Give("gearbox_VOVAZ_legend", 3);
    EXPECT_FALSE(UpgradeRules::FindBetterCard(car));
    UpgradeRules::Install(car, second->Id);
    ASSERT_EQ(rating(), empty + 2);
}

TEST_F(Upgrades, ACardIsMarkedWithItsCopiesButForItsLastLevel) {
    auto card = Give("engine_DOVAVA_common");
    const int levels = DataModelUtils::GetConfig(*card)->cardsPerLevel.Count();
    Profile().Resources = {{card->Id, 1}, {"silver", 0}};
    EXPECT_EQ(NavigationMarkers::CountCardsToRaise(Profile()), 0);
    Profile().Resources[card->Id] = 100000;
    for (int level : {1, levels - 1, levels, levels + 1}) {
        card->Level = level;
        EXPECT_EQ(NavigationMarkers::CountCardsToRaise(Profile()), level < levels) << level;
    }
}

TEST_F(Upgrades, NobodyIsSentToBuyWhatHeCannotPay) {
    RaceData race;
    race.Origin = RaceOrigin::CrowdRaces;
    race.Members = {RaceMember::Make(New<CarData>(car), RaceMemberType::Player)};
    auto isAdvised = [&] { return HelpAfterDefeat(race, {.rating = 100, .winnersRating = 200}) == CarHelp::Upgrade; };
    Profile().Resources = {{"silver", 499}, {"blueprint_d_c", 15}};
    EXPECT_FALSE(isAdvised()) << "a star costs 500";
    Give("engine_DOVAVA_common", 5);
    EXPECT_FALSE(isAdvised()) << "and so does the slot for this card";
    Give("nitro_DOVAVA_common", 4);
    EXPECT_TRUE(isAdvised());
    UpgradeRules::Install(car, "nitro_DOVAVA_common");
    for (int silver : {499, 500}) {
        Profile().Resources["silver"] = silver;
        EXPECT_EQ(isAdvised(), silver == 500);
    }
    car.Stars = GlobalData::Configurations->Cars_dic.at(car.Model)->starsMax;
    EXPECT_TRUE(isAdvised()) << "the engine's card helps a car with all its stars, too";

    UpgradeRules::Install(car, "engine_DOVAVA_common");
    const ResourceItem price = UpgradeRules::GetPrice(*CardUtils::GetCard("engine_DOVAVA_common"));
    for (int missing : {1, 0}) {
        Profile().Resources = {{"silver", price.Amount - missing}, {"engine_DOVAVA_common", 1000}, {"xp", 100000}};
        EXPECT_EQ(isAdvised(), missing == 0) << "the next level of a card that it wears, whose slot needn't rise";
    }
}

TEST_F(Upgrades, AreAdvisedOnlyWhereTheyHelp) {
    Profile().Resources = {{"silver", 500}, {"blueprint_d_c", 15}};  // for a star
    RaceData race;
    race.Members = {RaceMember::Make(New<CarData>(car), RaceMemberType::Player)};
    for (RaceOrigin origin : {RaceOrigin::CrowdRaces, RaceOrigin::PVP}) {
        race.Origin = origin;
        EXPECT_EQ(HelpAfterDefeat(race, {.rating = 100, .winnersRating = 200}), CarHelp::Upgrade);
    }
    EXPECT_EQ(HelpAfterDefeat(race, {.rating = 100, .winnersRating = 101}), CarHelp::None)
        << "no car may be better than the rival's";
    race.Origin = RaceOrigin::Tournament;
    CarData risen = car;
    ++risen.Stars;
    const int next = Entry::CogWith(risen, {});
    for (int limit : {next, next - 1}) {
        auto tournament = New<TournamentConfig>();
        tournament->cogMax = limit;
        race.MetaData = tournament;
        EXPECT_EQ(HelpAfterDefeat(race, {.winnersRating = limit}) == CarHelp::Upgrade, limit == next)
            << "or he couldn't go on";
    }
}

// A quest asks for a common car, and he goes on with it.
TEST_F(Upgrades, WhoHasLeftAFarBetterCarInTheGarageIsToldSo) {
    RaceData race;
    race.Members = {RaceMember::Make(New<CarData>(car), RaceMemberType::Player)};
    const RaceFigures lost{.rating = 100, .winnersRating = 200};
    race.Origin = RaceOrigin::CrowdRaces;
    EXPECT_NE(HelpAfterDefeat(race, lost), CarHelp::OtherCar);
    User().Cars.push_back(CarBuilding::ToCarData(*GlobalData::Configurations->Cars.back()));
    EXPECT_EQ(HelpAfterDefeat(race, lost), CarHelp::OtherCar);
    for (RaceOrigin origin : {RaceOrigin::PVP, RaceOrigin::TestDrive}) {
        race.Origin = origin;
        EXPECT_NE(HelpAfterDefeat(race, lost), CarHelp::OtherCar) << "it may not enter";
    }
}

TEST_F(Upgrades, NewCardsArePromisedToACarThatCanGetBetter) {
    RaceData race;
    race.Origin = RaceOrigin::PVP;  // with cards of its own: in the garage the car has none
    race.Members = {RaceMember::Make(New<CarData>(car), RaceMemberType::Player)};
    const int best = CarDataExtensions::GetCogMax(car);
    EXPECT_EQ(HelpAfterDefeat(race, {.rating = best - 1, .winnersRating = 2 * best}), CarHelp::NewParts);
    EXPECT_EQ(HelpAfterDefeat(race, {.rating = best, .winnersRating = 2 * best}), CarHelp::None);
}

TEST_F(Upgrades, ALostRaceLeadsToTheGarageForASkillOrAStar) {
    Profile().ActiveCarModel = car.Model;
    const int skill = CarDataExtensions::GetSkillPrice(car, *car.Skills[0])[0].Amount;
    struct Case {
        int silver, blueprints;
        bool isLed;
    };
    for (Case c : {Case{0, 0, false}, {skill - 1, 14, false}, {0, 15, true}, {skill, 0, true}}) {
        Profile().Resources = {{"silver", c.silver}, {"blueprint_d_c", c.blueprints}};
        EXPECT_EQ(CanUpgradeActiveCar(), c.isLed) << c.silver << " " << c.blueprints;
    }
    Profile().ActiveCarModel = "";
    EXPECT_FALSE(CanUpgradeActiveCar());
}

// A player who paid for a level and sees the same figures feels cheated.
TEST_F(Upgrades, EveryPaidLevelOfACardMovesAFigure) {
    auto& panel =
        Instantiate(ResourcesManager::Load<Template>("Ui/Panels/TechInfo"), &UiController::Instance()->Object())
            .Get<TechInfoPanel>();
    auto context = ContextOf<TechInfoPanelContext>(panel.Object());
    auto figures = [&](const CarData& shown) {
        panel.UpdateContext(shown);
        std::string all = std::to_string(CarDataExtensions::GetCog(shown, true));
        for (auto& parameter : context->Parameters) all += " " + parameter->Value.Get();
        return all;
    };
    for (auto& model : GlobalData::Configurations->Cars)
        for (auto& kind : GlobalData::Configurations->CarUpgradeCards) {
            // Brands differ in their combos only. A gearbox may get faster by less than the hundredth that is shown.
            if (kind->brand != "DOVAVA" || kind->type == "gearbox") continue;
            Profile().CarUpgradeCards = {};
            auto driven = CarBuilding::ToCarData(*model);
            driven->UpgradeCards[CarUpgradeCardsConfig::GetSlotIndex(kind->type)] = kind->id;
            auto card = Give(kind->id);
            for (std::string before = figures(*driven); card->Level <= kind->cardsPerLevel.Count();) {
                ++card->Level;
                std::string after = figures(*driven);
                EXPECT_NE(before, after) << model->id << ", " << kind->id << " " << card->Level;
                before = after;
            }
        }
}

// -------------------------------------------------------------------------------------------------------- the dialogs

TEST_F(Upgrades, ACardRisesForItsDuplicatesAndSilver) {
    auto card = Give("engine_DOVAVA_common");
    card->CarModels = {car.Model};
    CarData& second = Own("tamarin_vesper");
    Profile().ActiveCarModel = car.Model;
    for (CarData* each : {&car, &second}) UpgradeRules::Install(*each, card->Id);
    int cog = CarDataExtensions::GetCog(car), xp = Held("xp");
    Profile().Resources[card->Id] = 1;
    Profile().Resources["silver"] = 50;
    auto dialog = Open<CarCardInfoController>("CarCardInfo");
    dialog->Initialize(card->Id, false, false);
    EXPECT_FALSE(ContextOf<CarCardInfoContext>(dialog->Object())->CanUninstall) << "a competition has its own cards";
    dialog->Initialize(card->Id, false, true);
    Player::Press("CarCardInfo/Upgrade");
    EXPECT_FALSE(Player::Sees("SilverAlert")) << "more cards are what is missing first";
    UserProfileExtensions::AddResource(User(), card->Id, 2);
    Player::Press("CarCardInfo/Upgrade");
    EXPECT_TRUE(Player::Sees("SilverAlert"));
    EXPECT_EQ(card->Level, 1);
    Player::Press("SilverAlert/Close");
    UserProfileExtensions::AddResource(User(), "silver", 60);
    Player::Press("CarCardInfo/Upgrade");
    Player::Press("CarCardInfo/Close");
    EXPECT_TRUE(Player::Sees("CarCardInfo")) << "not while it rises";
    EXPECT_EQ(card->Level, 2);
    EXPECT_EQ(Held(card->Id), 1);
    EXPECT_EQ(Held("silver"), 10);
    EXPECT_GT(UpgradeRules::GetPrice(*card).Amount, 100) << "the next level costs more";
    EXPECT_EQ(Held("xp"), xp + 10);
    EXPECT_TRUE(card->CarModels.empty()) << "new again";
    EXPECT_GT(CarDataExtensions::GetCog(car), cog);
    Player::Wait(2);
    Player::Press("CarCardInfo/Remove");
    EXPECT_EQ(car.UpgradeCards[0], "");
    EXPECT_FALSE(Player::Sees("CarCardInfo"));
    EXPECT_FALSE(UpgradeRules::Fits(car, *card)) << "its slot has to rise, too";
}

TEST_F(Upgrades, WhatWaitsForThePlayersNewLevelLooksSo) {
    auto card = Give("engine_DOVAVA_common");
    Profile().Resources = {
        {card->Id, 100}, {"silver", 5000}, {"xp", GlobalData::Configurations->Levels[9]->minExp - 1}};
    bool isTold = false;
    Dialogs.ShowLevelUp = [&](List<ResourceItem>, int, int, int) -> Task<> {
        isTold = true;
        co_return;
    };
    Open<CarCardInfoController>("CarCardInfo")->Initialize(card->Id, false, true);
    auto expect = [](Selectable::State state) {
        for (const char* name : {"CarCardInfo/Close", "CarCardInfo/Upgrade"})
            EXPECT_EQ(Player::Find(name).Get<Button>().CurrentState(), state) << name;
    };
    Player::Press("CarCardInfo/Upgrade");
    expect(Selectable::State::Disabled);
    Player::Wait(0.5f);
    EXPECT_FALSE(isTold);
    expect(Selectable::State::Disabled);
    Player::Wait(1);
    EXPECT_TRUE(isTold);
    expect(Selectable::State::Normal);
    Player::Press("CarCardInfo/Upgrade");
    EXPECT_EQ(card->Level, 3);
    expect(Selectable::State::Normal);  // no level is near: the next press is heard soon
}

TEST_F(Upgrades, ALevelReachedByACardPaysItsPrizesAtOnce) {
    auto card = Give("engine_DOVAVA_legend");
    Profile().Resources[card->Id] = 2;
    Profile().Resources["silver"] = 5000;
    std::vector<int> told;
    Dialogs.ShowLevelUp = [&](List<ResourceItem>, int before, int after, int) -> Task<> {
        told = {before, after};
        co_return;
    };
    int level = ConfigurationsExtensions::GetLevelCurrent(Profile())->index;
    EXPECT_FALSE(UpgradeRules::RaiseCard(*card)) << "it is above the player's own level";
    GlobalData::Configurations->Constants_dic["lockCardsUpgradeByUserXPlevel"] = "99";
    auto reached = UpgradeRules::RaiseCard(*card);
    ASSERT_TRUE(reached);
    EXPECT_GT(reached->after, level);
    EXPECT_FALSE(reached->prizes.empty());
    EXPECT_EQ(Held(reached->prizes[0].Id) > 0, true);
    EXPECT_TRUE(told.empty());
    reached->Show();
    EXPECT_EQ(told, (std::vector{level, reached->after}));
}

TEST_F(Upgrades, AStarCostsBlueprintsAndSilver) {
    Profile().Resources["blueprint_d_c"] = 12;
    auto blueprint = ConfigurationsExtensions::GetConfiguration(ResourceItem("blueprint_d_c", 1));
    int price = 3 * ConfigurationsUtils::ParseResource(blueprint->price).Amount;
    Profile().Resources["silver"] = price - 1;
    Profile().Resources["gold"] = 0;
    Profile().Resources["xp"] = GlobalData::Configurations->Levels.back()->minExp;  // no level pays more
    int cog = CarDataExtensions::GetCog(car);
    auto dialog = Open<CarStarsUpgradeInfoDialogController>("CarStarsUpgradeInfoDialog");
    dialog->Initialize();
    EXPECT_EQ(TextOf("CarStarsUpgradeInfoDialog/Description"), "Power, speed, grip and nitro: total +3%");
    Player::Press("CarStarsUpgradeInfoDialog/Upgrade");
    EXPECT_EQ(TextOf("BlueprintsAlert/Missing"), "3") << "15 are needed";
    Player::Press("BlueprintsAlert/Buy");
    EXPECT_TRUE(Player::Sees("SilverAlert"));
    EXPECT_FALSE(IsOver(Player::PlaceOf("BlueprintsAlert/Buy"), Player::Find("SilverAlert/Buy"))) << "takes gold";
    Player::Press("SilverAlert/Close");
    UserProfileExtensions::AddResource(User(), "silver", 201);
    Player::Press("BlueprintsAlert/Buy");
    EXPECT_EQ(Held("blueprint_d_c"), 15);
    EXPECT_EQ(Held("silver"), 200);
    Player::Press("CarStarsUpgradeInfoDialog/Upgrade");
    EXPECT_TRUE(Player::Sees("SilverAlert"));
    Player::Press("SilverAlert/Close");
    UserProfileExtensions::AddResource(User(), "silver", 300);
    Player::Press("CarStarsUpgradeInfoDialog/Upgrade");
    EXPECT_EQ(car.Stars, 2);
    EXPECT_EQ(Held("blueprint_d_c"), 0);
    EXPECT_EQ(Held("silver"), 0);
    EXPECT_GT(CarDataExtensions::GetCog(car), cog);
    for (const char* id : {"blueprint_d_c", "silver", "gold"}) Profile().Resources[id] = 100000;
    dialog = Open<CarStarsUpgradeInfoDialogController>("CarStarsUpgradeInfoDialog");
    dialog->Initialize();
    for (int finger = 0; finger < 2; ++finger) dialog->OnClickUpgrade();
    EXPECT_EQ(car.Stars, 3) << "two fingers buy one star";
    car.Stars = 5;
    EXPECT_FALSE(UpgradeRules::GetNextStar(car).has_value());
}

TEST_F(Upgrades, WhoShowsABetterCarFindsItsTuningPoints) {
    struct Panel : Living {
        int points = 0;
        void Refresh() { points = TuningUtils::GetTuningPoints("aurelle_wren"); }
    } panel;
    const EventHandler refresh{&panel, &Panel::Refresh};
    EventManager::AddEventListener(EventTypeConstants::CAR_TECH_UPDATED, refresh);
    UpgradeRules::Install(car, Give("engine_ZIVEVU_epic")->Id);
    EventManager::RemoveEventListener(EventTypeConstants::CAR_TECH_UPDATED, refresh);
    EXPECT_GT(panel.points, 0);
}

TEST_F(Upgrades, AWaitingRankIsMarkedUpToTheLastOne) {
    const auto& ranks = GlobalData::Configurations->CarRacingRewards;
    SeriesUtils::ValidateCarPrizes();
    auto panel = UiController::Instance()->LoadPanel<CarInfoPanelController>("CarRank", *UiController::Instance());
    auto isMarked = [&](int points) {
        car.FinishCount = points;
        panel->UpdateContext(false);
        return Player::Sees("CarRank/Marker");
    };
    EXPECT_FALSE(isMarked(0));
    EXPECT_TRUE(isMarked(ranks.back()->racingPointsMin));
    for (auto& rank : ranks) RankRules::Claim(car, *rank);
    EXPECT_FALSE(isMarked(ranks.back()->racingPointsMin));
}

TEST_F(Upgrades, ARankShowsItsSecondPrizeToWhoGetsIt) {
    SeriesUtils::ValidateCarPrizes();
    for (bool isVip : {false, true}) {
        Profile().Bank.SubscriptionActivated = isVip ? GameDateTime::UtcNow() : DateTime();
        auto dialog = UiController::Instance()->ShowDialog<RanksInfoDialogController>("RanksInfoDialog");
        dialog->Initialize(User().Cars.front());
        EXPECT_EQ(ContextOf<RanksInfoDialogContext>(dialog->Object())->Ranks[0]->HasVip.Get(), isVip);
    }
}

TEST_F(Upgrades, ATourCountsThePointsOfRacesAlone) {
    SeriesUtils::ValidateCarPrizes();
    const int second = GlobalData::Configurations->CarRacingRewards[1]->racingPointsMin;
    car.FinishCount = second;  // bought
    auto dialog = UiController::Instance()->ShowDialog<RanksInfoDialogController>("RanksInfoDialog");
    dialog->Initialize(User().Cars.front());
    auto context = ContextOf<RanksInfoDialogContext>(dialog->Object());
    EXPECT_TRUE(context->Ranks[0]->CanClaim);
    dialog->ShowTour(true);
    EXPECT_FALSE(context->Ranks[0]->CanClaim || RankRules::IsTourWaiting());
    Profile().SeriesCarRewards[0]->FinishCounter = second;
    dialog->ShowTour(true);
    EXPECT_TRUE(context->Ranks[0]->CanClaim && RankRules::IsTourWaiting());
    EXPECT_EQ(context->CurrentPoints.Get(), std::to_string(second));
}

TEST_F(Upgrades, ATourLastsAWeekAndItsLastDayIsCountedInHours) {
    SeriesUtils::ValidateCarPrizes();
    auto dialog = UiController::Instance()->ShowDialog<RanksInfoDialogController>("RanksInfoDialog");
    dialog->Initialize(User().Cars.front());
    auto context = ContextOf<RanksInfoDialogContext>(dialog->Object());
    GameDateTime::Initialize(DateTime(2021, 1, 7));
    const DateTime sunday = SeriesUtils::GetCurrentSeasonEndTime();
    struct Case {
        DateTime now;
        const char *title, *timer;
    };
    for (const Case& c : {Case{sunday - TimeSpan::FromHours(26.5), "Racing tour 04.01–10.01", "1d 2h"},
                          {sunday - TimeSpan::FromHours(9.51), "Racing tour 04.01–10.01", "9h 30m"},
                          {sunday - TimeSpan::FromSeconds(91.5), "Racing tour 04.01–10.01", "1m 30s"},
                          {sunday + TimeSpan::FromHours(1), "Racing tour 04.01–17.01", "6d 22h"}}) {
        GameDateTime::Initialize(c.now);
        Player::Wait(1.1f);
        EXPECT_EQ(context->TourTitle.Get(), c.title);
        EXPECT_EQ(context->TourTimer.Get(), c.timer);
    }
}
