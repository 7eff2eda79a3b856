#include "engine/ui/Image.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/ScrollView.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/progression/AchievementsController.h"
#include "game/progression/CardsInventoryDialogController.h"
#include "game/progression/CarsSelectionControllers.h"
#include "game/progression/LevelUpUserController.h"
#include "game/progression/LuckyChipsControllers.h"
#include "game/progression/MissionsController.h"
#include "game/progression/WinsToDayPanelController.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/CarTasks.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/rules/ContractRules.h"
#include "game/rules/CrateQuests.h"
#include "game/rules/DailyWins.h"
#include "game/rules/LuckyChips.h"
#include "game/rules/Purse.h"
#include "game/rules/Seasons.h"
#include "game/rules/ShedulledUpdates.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"
#include "tests/game/ui/GameUiFixture.h"
#include "tests/support/GameRun.h"
#include "tests/support/Heard.h"
#include "tests/support/Looks.h"

namespace {

using GameDateTime::UtcNow;

class ProgressionDialogs : public GameUiTest {
protected:
    ProgressionDialogs() {
        Dialogs.ClaimCar = nullptr;
    }  // a crate may hold a whole car, and here is no hub to claim it
    static int Held(const std::string& id) { return Profile().GetResource(id); }
    static void Pass(double hours) {
        GameDateTime::Initialize(UtcNow() + TimeSpan::FromHours(hours));
        Player::Wait(1.1f);
    }
    // The first so many cars of the game belong to the player.
    static List<Ptr<CarData>>& Own(int count) {
        auto& cars = User().Cars;
        cars.clear();
        for (int i = 0; i < count; ++i) {
            cars.push_back(CarBuilding::ToCarData(*GlobalData::Configurations->Cars[i]));
            cars.back()->IsActive = true;
        }
        return cars;
    }
    static ContractsConfig& Contract(int index) { return *GlobalData::Configurations->Contracts[index]; }
};

}  // namespace

// ------------------------------------------------------------------------------------------------------------ levels

TEST_F(ProgressionDialogs, EachLevelShowsWhatItBrought) {
    const auto& levels = GlobalData::Configurations->Levels;
    int before = levels[1]->minExp - 1;
    Profile().Resources["xp"] = before;
    Purse::AddExperience(levels[3]->minExp + 1 - before).Show();  // from level 1 to 4
    Player::Wait(1.5f);
    auto context = ContextOf<LevelUpUserContext>(Player::Find("RaceLevelUpUser"));
    EXPECT_EQ(context->LevelCurrent, 1);
    auto shown = [] { return Player::Find("RaceLevelUpUser/Prizes").FindAll<ResourceContainer>().size(); };
    EXPECT_EQ(shown(), levels[1]->reward.size());
    for (int level : {2, 3}) {
        Player::Press("RaceLevelUpUser/Frame/Next");
        EXPECT_FALSE(Player::Sees("RaceLevelUpUser/Frame/Ok")) << "a second press would pass over this one";
        Player::Wait(1);
        EXPECT_EQ(context->LevelCurrent, level);
        EXPECT_EQ(shown(), levels[level]->reward.size());
        EXPECT_EQ(
            Player::Find("RaceLevelUpUser/Prizes").FindInChildren<ResourcePrizeContainer>()->AmountField->GetText(),
            std::to_string(ConfigurationsUtils::ParseResource(levels[level]->reward[0]).Amount));
    }
    EXPECT_FALSE(Player::Sees("RaceLevelUpUser/Frame/Next"));
}

TEST_F(ProgressionDialogs, TwoLevelsInQuickSuccessionAreToldOneAfterTheOther) {
    for (int level : {1, 2})
        Purse::AddExperience(GlobalData::Configurations->Levels[level]->minExp + 1 - Held("xp")).Show();
    for (int level : {1, 2}) {
        Player::Wait(0.1f);
        ASSERT_EQ(Scenes::FindAll<LevelUpUserController>().size(), 1u);
        EXPECT_EQ(ContextOf<LevelUpUserContext>(Player::Find("RaceLevelUpUser"))->LevelCurrent, level);
        Player::Press("RaceLevelUpUser/Close");
    }
    Player::Wait(0.1f);
    EXPECT_FALSE(Player::Sees("RaceLevelUpUser"));
}

TEST_F(ProgressionDialogs, WhoClosesThemInTheMidstHearsNoMoreCounting) {
    Profile().Resources["xp"] = 0;
    Purse::AddExperience(GlobalData::Configurations->Levels[3]->minExp).Show();
    Player::Wait(0.2f);
    ASSERT_TRUE(IsHeard("UI/1509_loop"));
    Player::Press(Key::Escape);
    EXPECT_TRUE(IsHeard("UI/2774")) << "a key clicks as a finger does";
    Player::Wait(0.1f);
    EXPECT_FALSE(Player::Sees("RaceLevelUpUser"));
    EXPECT_FALSE(IsHeard("UI/1509_loop"));
}

TEST_F(ProgressionDialogs, TheLastLevelHasNoneToLookAheadTo) {
    const auto& levels = GlobalData::Configurations->Levels;
    Profile().Resources["xp"] = levels.back()->minExp - 1;
    Purse::AddExperience(1000).Show();
    Player::Wait(2);
    auto context = ContextOf<LevelUpUserContext>(Player::Find("RaceLevelUpUser"));
    EXPECT_EQ(Player::Find("RaceLevelUpUser/Prizes").FindAll<ResourceContainer>().size(), levels.back()->reward.size());
    EXPECT_FALSE(context->IsShowPrize);
}

// ------------------------------------------------------------------------------------------------------ achievements

TEST_F(ProgressionDialogs, AnAchievementPaysOneTierAfterTheOther) {
    ShedulledUpdates::ValidateAchievements();
    UserProfileExtensions::UpdateAchievementsDeltaProgress(Profile(), "win_total", 21);
    int gold = Held("gold");
    Open("Achievements");
    Player::Wait(0.5f);
    auto rows = ContextOf<AchievementsContext>(Player::Find("Achievements"))->Items.begin();
    EXPECT_EQ(rows[0]->Progress.Get(), "5/5");
    Player::Press("Achievements/Claim");
    EXPECT_EQ(Held("gold"), gold + 5);
    EXPECT_EQ(rows[0]->Progress.Get(), "5/5") << "it is seen that this one was taken";
    Player::Wait(1);
    EXPECT_EQ(rows[0]->Progress.Get(), "20/20");
    Player::Press("Achievements/Claim");
    EXPECT_EQ(Held("gold"), gold + 5 + 10);
    Player::Wait(1);
    EXPECT_EQ(rows[0]->Progress.Get(), "21/80");
    EXPECT_FALSE(rows[0]->IsActiveBtnObtain);
    rows[0]->OnClickObtain();
    EXPECT_EQ(Held("gold"), gold + 5 + 10);

    auto item = First(Profile().Achievements, [](auto& one) { return one.Id == "win_total"; });
    item->Progress = 100000;
    for (int i = 0; i < 4; ++i) rows[0]->Update(), rows[0]->OnClickObtain(), rows[0]->OnTaken();
    EXPECT_EQ(item->PrizesReceived, 5);
    EXPECT_FALSE(rows[0]->IsEnabledObject) << "no tier is left";

    for (auto& one : Profile().Achievements) one->PrizesReceived = 5;
    EventManager::DispatchEvent(EventTypeConstants::ACHIEVEMENTS_UPDATED);
    Player::Wait(0.1f);
    EXPECT_TRUE(Player::Sees("Achievements/None"));
}

TEST_F(ProgressionDialogs, WhatCanBeTakenIsInSight) {
    auto isSeen = [](const char* dialog, const Context& item) {
        auto* list = Player::Find(dialog).FindInChildren<ScrollView>();
        Rect row = RectTransform::Of(*list->FindInChildren<Rows>()->ObjectOf(item)).ScreenRect();
        Rect window = list->Viewport().ScreenRect();
        return row.y > window.y - 1 && row.Top() < window.Top() + 1;
    };
    ShedulledUpdates::ValidateAchievements();
    UserProfileExtensions::UpdateAchievementsFinalProgress(Profile(), "xp_level", 3);
    Open("Achievements");
    Player::Wait(0.5f);
    const auto& achievements = ContextOf<AchievementsContext>(Player::Find("Achievements"))->Items;
    EXPECT_TRUE(isSeen("Achievements", *achievements[achievements.Count() - 1]));

    Own(3);
    ShedulledUpdates::RestartTimeTasks();
    auto& last = *Profile().TimeTasks.back();
    last.Cars = {User().Cars[0]->Id};
    last.Updated = UtcNow() - TimeSpan::FromDays(2);
    Open("QuestMissions");
    Player::Wait(0.5f);
    const auto& tasks = ContextOf<MissionsContext>(Player::Find("QuestMissions"))->Items;
    EXPECT_TRUE(tasks[tasks.Count() - 1]->IsDone());
    EXPECT_TRUE(isSeen("QuestMissions", *tasks[tasks.Count() - 1]));
}

// ------------------------------------------------------------------------------------------------------------- quests

TEST_F(ProgressionDialogs, QuestsAndPresentsLeadToTheMainCrate) {
    auto& state = Profile().CrateQuest;
    state.QuestsLastFinished = UtcNow() - TimeSpan::FromHours(20);
    ShedulledUpdates::RefreshCrateQuestData();
    Open("CrateMissions");
    ASSERT_EQ(state.Quests.Count(), 4);
    int silver = Held("silver");
    UserProfileExtensions::UpdateQuestDeltaProgress(Profile(), "win", {"car", "class1"}, 3);
    Player::Wait(0.1f);
    Player::Press("CrateMissions/Claim");
    EXPECT_EQ(Held("silver"), silver + 200);
    EXPECT_EQ(state.Progress, 1);
    EXPECT_EQ(state.Quests.Count(), 3);
    EXPECT_NEAR(CrateQuests::GetNextQuestTimer().TotalSeconds(), 4 * 3600, 5) << "counted from a full list";
    Player::Press("Rewards/Ok");

    for (int present : {0, 1, 2}) {
        std::string name = "CrateMissions/Present" + std::to_string(present);
        Player::Press(name + "/Now");
        EXPECT_EQ(state.VisitGameCollectedTimes, present + 1);
        Player::Wait(1.5f);
        Player::Press("LeagueCrateOpeningDialog/Skip");
        Player::Wait(0.2f);
        Player::Press("All/Take");
        EXPECT_FALSE(CrateQuests::IsPresentWaiting()) << "hours lie between two";
        Pass(4.01);
        EXPECT_EQ(state.Quests.Count(), 4) << "the next one comes while he looks";
    }
    EXPECT_FALSE(CrateQuests::IsPresentWaiting()) << "three a day";
    EXPECT_EQ(state.Progress, 4) << "each counts as a task";
    EXPECT_TRUE(Player::Sees("CrateMissions/Tomorrow"));

    state.VisitGameCollectedTimes = 2;
    GameDateTime::Initialize(GameDateTime::GetNextDayResetTime());
    state.VisitGameLastTimeCollected = UtcNow() - TimeSpan::FromHours(5);
    CrateQuests::ClaimPresent();  // before anything else hears of the new day
    ShedulledUpdates::RefreshCrateQuestData();
    EXPECT_EQ(state.VisitGameCollectedTimes, 1) << "the day still has its other two";
    Player::Wait(1.5f);
    Player::Press("LeagueCrateOpeningDialog/Skip");
    Player::Wait(0.2f);
    Player::Press("All/Take");

    EXPECT_FALSE(Player::Sees("Crate/Claim"));
    state.Progress = 12;
    EXPECT_EQ(CrateQuests::GetCrownCrateProgress().claimable, 1) << "the hub marks it";
    EventManager::DispatchEvent(EventTypeConstants::QUESTS_UPDATED);
    Player::Wait(0.1f);
    Player::Press("Crate/Claim");
    EXPECT_EQ(state.Progress, 0);
    EXPECT_TRUE(Player::Sees("LeagueCrateOpeningDialog"));
}

TEST_F(ProgressionDialogs, AQuestBringsItsCarForward) {
    Own(5);
    Profile().ActiveCarModel = User().Cars[0]->Model;
    SceneObject::Make("Cars").Add<CarContextManager>().CreateListCars();
    QuestsConfig quest{.action = "win", .subject = "car:class2"};
    CrateQuests::ChooseCarFor(quest);
    auto car = UserProfileExtensions::GetActiveCar(User());
    EXPECT_EQ(ConfigurationsExtensions::GetClassConfiguration(*car)->id, "class2");

    Profile().LastRaceOrigin = "DragRacers";
    CrateQuests::ChooseRaceFor({.action = "drift", .subject = "car:class2"});
    EXPECT_EQ(Profile().LastRaceOrigin, "DragRacers") << "locked: the hub starts a race with bends";
    Profile().Resources["league_rating_points"] = 100000;
    CrateQuests::ChooseRaceFor(quest);
    EXPECT_EQ(Profile().LastRaceOrigin, "DragRacers") << "it can be won, too";
    CrateQuests::ChooseRaceFor({.action = "drift", .subject = "car:class2"});
    EXPECT_EQ(Profile().LastRaceOrigin, "CrowdRaces");

    QuestsConfig traffic{.action = "kill_traffic", .subject = "car:common"};
    Profile().LastRaceOrigin = "DragNRace";
    CrateQuests::ChooseRaceFor(traffic);
    EXPECT_EQ(Profile().LastRaceOrigin, "CrowdRaces");
    Profile().SeriesCrowdRaces.Wins = 3;  // the next one has none
    CrateQuests::ChooseRaceFor(traffic);
    EXPECT_EQ(Profile().LastRaceOrigin, "GhostRaces");
}

TEST_F(ProgressionDialogs, AQuestBringsItsCardForward) {
    Profile().Resources["silver"] = 10000;
    for (const char* id : {"engine_DOVAVA_common", "engine_VOVAZ_common"}) {
        Profile().CarUpgradeCards.push_back(New<CarCardData>(CarCardDataBase{.Id = id}));
        Profile().Resources[id] = 10;
    }
    const QuestsConfig quest{.action = "upgrade", .subject = "brand:VOVAZ"};
    EXPECT_EQ(CrateQuests::GetCardFor(quest), "engine_VOVAZ_common");
    Profile().Resources["silver"] = 0;
    EXPECT_EQ(CrateQuests::GetCardFor(quest), "engine_VOVAZ_common") << "which tells what it lacks";
    EXPECT_EQ(CrateQuests::GetCardFor({.action = "upgrade", .subject = "brand:ZIVEVU"}), "");

    for (auto& kind : GlobalData::Configurations->CarUpgradeCards)
        Profile().CarUpgradeCards.push_back(New<CarCardData>(CarCardDataBase{.Id = kind->id}));
    UiController::Instance()
        ->ShowDialog<CardsInventoryDialogController>("CardsInventory")
        ->Choose("steering_VOVAZ_common");
    Player::Wait(1);
    for (auto* card : Player::Find("CardsInventory/Blocks").FindAll<SelectableItemContainer>()) {
        if (!card->IsSelected()) continue;
        Rect place = RectTransform::Of(card->Object()).ScreenRect();
        Rect window = Player::Find("CardsInventory").FindInChildren<ScrollView>()->Viewport().ScreenRect();
        EXPECT_GE(place.y, window.y);
        EXPECT_LE(place.Top(), window.Top());
    }
}

// --------------------------------------------------------------------------------------------------- daily wins, chips

TEST_F(ProgressionDialogs, SixWinsWithinHoursGiveACrownCrate) {
    Instantiate(Template::Load("Ui/Panels/HubEvents"), &UiController::Instance()->Object());
    Player::Wait(0.1f);
    auto wins = ContextOf<WinsToDayPanelContext>(Player::Find("HubEvents/Wins"));
    Profile().DailyWinsTotal = 5;
    Profile().Resources["lucky_chip"] = 1;
    Player::Wait(1.1f);
    EXPECT_TRUE(ContextOf<ChipsEventPanelContext>(Player::Find("HubEvents/Chips"))->IsShowMarker) << "one is enough";
    Player::Press("HubEvents/Wins");
    EXPECT_TRUE(Player::Reads("Wins still needed: 1. The count starts anew in 11h 59m."));
    Pass(0.5);
    EXPECT_TRUE(Player::Reads("Wins still needed: 1. The count starts anew in 11h 29m."));
    Player::Press("MarketCrateInfo/Close");
    Profile().DailyWinsTotal = 6;
    Player::Wait(1.1f);
    EXPECT_TRUE(wins->IsShowMarker);
    Player::Press("HubEvents/Wins");
    EXPECT_TRUE(Player::Sees("LeagueCrateOpeningDialog"));
    EXPECT_TRUE(wins->IsEventFinish);
    Player::Find("LeagueCrateOpeningDialog").Destroy();
    Player::Press("HubEvents/Wins");
    EXPECT_TRUE(Player::Reads("Wins count again in 11h 59m."));
    Player::Press("MarketCrateInfo/Close");
    Pass(11.8);
    DailyWins::CountWin();
    Pass(0.1);
    EXPECT_TRUE(wins->IsEventFinish) << "a win doesn't end the pause";
    GameDateTime::Initialize(UtcNow() + TimeSpan::FromHours(0.2));
    Player::Press("HubEvents/Wins");
    EXPECT_FALSE(Player::Sees("LeagueCrateOpeningDialog")) << "the same wins, before the panel has counted anew";
    Player::Press("MarketCrateInfo/Close");
    Player::Wait(1.1f);
    EXPECT_FALSE(wins->IsEventFinish);
    EXPECT_EQ(Profile().DailyWinsTotal, 0);
}

TEST_F(ProgressionDialogs, EachTileCostsOneChipMore) {
    const std::string car = LuckyChips::GetCurrentLuckyChipsEventIndex()->car;
    int silver = Held("silver"), blueprints = Held(car);
    Profile().Resources["lucky_chip"] = 5;
    Open("EventLuckyChipsInfo");
    auto& tiles = ContextOf<EventLuckyChipsInfoDialogContext>(Player::Find("EventLuckyChipsInfo"))->Items;
    auto press = [&](int tile) { tiles[tile]->OnClick(); };
    press(4);
    EXPECT_EQ(Held("lucky_chip"), 4);
    EXPECT_EQ(Held(car), blueprints + 1) << "the first prize, whichever tile";
    Player::Press("Rewards/Ok");
    EXPECT_FALSE(LuckyChips::Open(4)) << "open already";
    press(0);
    EXPECT_EQ(Held("lucky_chip"), 2);
    Player::Press("Rewards/Ok");
    press(5);
    EXPECT_TRUE(Player::Sees("LuckyChipsAlert")) << "three are needed";
    EXPECT_EQ(Held("lucky_chip"), 2);
    EXPECT_EQ(Held("silver"), silver + 200) << "the second prize";
    Player::Press("LuckyChipsAlert/Close");
    Profile().Resources["lucky_chip"] = 100;
    for (int tile = 0; tile < 6; ++tile) LuckyChips::Open(tile);
    EXPECT_TRUE(LuckyChips::IsOver());
    EXPECT_EQ(Held("lucky_chip"), 100 - 3 - 4 - 5 - 6);
}

TEST_F(ProgressionDialogs, AChipIsForTheCarThatTheBoardShows) {
    Profile().Resources["lucky_chip"] = 5;
    Open("EventLuckyChipsInfo");
    auto& tile = ContextOf<EventLuckyChipsInfoDialogContext>(Player::Find("EventLuckyChipsInfo"))->Items[0];
    GameDateTime::Initialize(UtcNow() + TimeSpan::FromDays(1));
    tile->OnClick();
    EXPECT_EQ(Held("lucky_chip"), 5) << "now it shows the new one";
    tile->OnClick();
    EXPECT_EQ(Held("lucky_chip"), 4);
}

// ------------------------------------------------------------------------------------------------- tasks and contracts

TEST_F(ProgressionDialogs, ACarDoesOneTaskOfAKind) {
    auto& cars = Own(5);
    ShedulledUpdates::RestartTimeSlotsTasks();
    auto& patrol = Profile().TimeSlotsTasks[0];
    auto& escort = Profile().TimeSlotsTasks[1];
    ASSERT_EQ(patrol->Cars.Count(), 2) << "30 % of five";
    ASSERT_EQ(escort->Cars.Count(), 3);
    EXPECT_FALSE(CarTasks::Start(*patrol, {cars[0]->Id}));
    EXPECT_TRUE(CarTasks::Start(*patrol, {cars[0]->Id, cars[1]->Id}));
    EXPECT_TRUE(CarTasks::CanStartWithCurrentCars(*escort));
    cars.pop_back();
    EXPECT_FALSE(CarTasks::CanStartWithCurrentCars(*escort));
    EXPECT_EQ(CarTasks::GetCarsElsewhere(*escort).Count(), 2);

    int silver = Held("silver");
    CarTasks::Claim(*patrol);
    EXPECT_EQ(Held("silver"), silver) << "still on their way";
    Pass(1.01);
    EXPECT_EQ(CarTasks::GetState(*patrol), CarTasks::State::Done);
    bool isNewDay = patrol->Updated < GameDateTime::GetLastDayResetTime();
    CarTasks::Claim(*patrol);
    EXPECT_EQ(Held("silver"), silver + 400);
    EXPECT_EQ(patrol->IsConsumed, !isNewDay) << "once a day";
    EXPECT_TRUE(CarTasks::GetCarsElsewhere(*escort).empty());
    CarTasks::Claim(*patrol);
    EXPECT_EQ(Held("silver"), silver + 400);

    ASSERT_TRUE(CarTasks::Start(*patrol, {cars[0]->Id, cars[1]->Id}));
    Pass(24);
    CarTasks::Claim(*patrol);
    EXPECT_FALSE(patrol->IsConsumed) << "it was yesterday's";

    SceneObject::Make("Cars").Add<CarContextManager>().CreateListCars();
    UiController::Instance()
        ->ShowDialog<TimeSlotsTasksCarsSelectionDialogController>("TimeSlotsTasksCarsSelection")
        ->Initialize(patrol);
    for (int car = 0; car < patrol->Cars.Count(); ++car)
        Player::Press("TimeSlotsTasksCarsSelection/CarChoice"), Player::Wait(0.3f);
    EXPECT_TRUE(Player::Reads("2/2"));
    patrol->Cars.push_back("");  // as a new day does for who has won cars
    Player::Wait(1.1f);
    EXPECT_TRUE(Player::Reads("2/3"));
}

TEST_F(ProgressionDialogs, QuickTapsPickOneCarAfterTheOtherAndADoubleClickOne) {
    Own(6);
    SceneObject::Make("Cars").Add<CarContextManager>().CreateListCars();
    constexpr struct {
        int taps;
        float between;  // seconds, from a lifted finger to the next one that comes down
        int cars;
    } Cases[] = {{2, 0.06f, 1}, {2, 0.14f, 1}, {2, 0.22f, 2}, {5, 0.22f, 5}, {5, 0.1f, 4}};
    UiController::Instance()
        ->ShowDialog<ContractCarSelectionController>("ContractCarSelection")
        ->Initialize(GlobalData::Configurations->Contracts[0]);
    Player::Wait(0.5f);
    auto& places = ContextOf<CarsSelectionContext>(Player::Find("ContractCarSelection"))->SlotsCars;
    auto tapOn = [&](const std::string& name, int taps, float between) {
        const Vector2 place = Player::PlaceOf(name);
        for (int i = 0; i < taps; ++i) {
            Player::Down(place), Player::Wait(0.04f), Player::Up();
            Player::Wait(between);
        }
        Player::Wait(0.5f);
        return std::ranges::count_if(places, [](auto& car) { return car->IsBusy.Get(); });
    };
    for (auto& row : Cases) {
        EXPECT_EQ(tapOn("CarChoice", row.taps, row.between), row.cars) << row.taps << ", " << row.between;
        EXPECT_EQ(tapOn("CarPlace/Taken", row.taps, row.between), 0) << "so they are put back";
    }

    // The list moves on, so the last ones first.
    const Rect first = RectTransform::Of(Player::Find("CarChoice")).ScreenRect();
    for (float aside : {1.1f, 0.f}) {
        Player::Down(first.Centre() + Vector2(aside * first.width, 0)), Player::Wait(0.04f), Player::Up();
        Player::Wait(0.06f);
    }
    EXPECT_TRUE(places[1]->IsBusy) << "two thumbs on two cars are no double click";
}

TEST_F(ProgressionDialogs, ACrateDrawnForATaskIsOpened) {
    auto& cars = Own(1);
    ShedulledUpdates::RestartTimeSlotsTasks();
    GlobalData::Configurations->TimeSlotsTasks[0]->prize = {"crate_silver:1"};
    ASSERT_TRUE(CarTasks::Start(*Profile().TimeSlotsTasks[0], {cars[0]->Id}));
    Pass(2);
    CarTasks::Claim(*Profile().TimeSlotsTasks[0]);
    EXPECT_TRUE(Player::Sees("LeagueCrateOpeningDialog"));
}

TEST_F(ProgressionDialogs, AContractEarnsByRatingAndNoLongerThanItLasts) {
    auto& cars = Own(3);
    ContractsConfig &taxi = Contract(0), &film = Contract(1);
    taxi.durationTime = 4 * 3600;
    int loot = ContractRules::GetLoot(taxi).Amount;
    int both = (CarDataExtensions::GetCog(cars[0]) + CarDataExtensions::GetCog(cars[1])) * loot;
    int one = CarDataExtensions::GetCog(cars[0]) * loot;
    ContractRules::Start(taxi, {cars[0]->Id, cars[1]->Id});
    auto contract = ContractRules::GetRunning(taxi);
    EXPECT_EQ(ContractRules::GetRate(taxi, contract->carIds), both);
    EXPECT_THAT(ContractRules::GetCarsElsewhere(film), testing::ElementsAre(cars[0]->Id, cars[1]->Id));
    Pass(1.5);
    EXPECT_NEAR(ContractRules::GetIncome(taxi, *contract), both * 1.5, 1);
    ContractRules::ChangeCars(taxi, *contract, {cars[0]->Id});
    Pass(1.5);
    EXPECT_NEAR(ContractRules::GetIncome(taxi, *contract), both * 1.5 + one * 1.5, 2);
    EXPECT_TRUE(ContractRules::Take(taxi).Id.empty()) << "its time isn't over";
    Pass(40);
    ContractRules::ChangeCars(taxi, *contract, {cars[0]->Id, cars[1]->Id, cars[2]->Id});  // from a dialog left open
    Pass(40);
    int silver = Held("silver");
    int income = ContractRules::Take(taxi).Amount;
    EXPECT_NEAR(income, both * 1.5 + one * 2.5, 3);
    EXPECT_EQ(Held("silver"), silver + income);
    EXPECT_FALSE(ContractRules::GetRunning(taxi));
    EXPECT_TRUE(ContractRules::Take(taxi).Id.empty());
}

TEST_F(ProgressionDialogs, ARunningContractTakesOneMoreCar) {
    SceneObject::Make("Cars").Add<CarContextManager>();
    ContractRules::Start(Contract(0), {Own(2)[0]->Id});
    Open<ContractCarSelectionController>("ContractCarSelection")->Initialize(GlobalData::Configurations->Contracts[0]);
    Player::Wait(0.4f);
    Player::Press("ContractCarSelection/CarChoice");
    Player::Press("ContractCarSelection/Change");
    EXPECT_EQ(ContractRules::GetRunning(Contract(0))->carIds.Count(), 2);
}

TEST_F(ProgressionDialogs, WhoHasSentAllHisCarsIsToldSo) {
    SceneObject::Make("Cars").Add<CarContextManager>();
    for (int count : {2, GlobalData::Configurations->Cars.Count()}) {
        Profile().Contracts.clear();
        List<std::string> all;
        for (auto& car : Own(count)) all.push_back(car->Id);
        ContractRules::Start(Contract(0), all);
        auto dialog = Open<ContractCarSelectionController>("ContractCarSelection");
        dialog->Initialize(GlobalData::Configurations->Contracts[1]);
        Player::Wait(0.4f);
        Looks::Save("progression/all-busy-" + std::to_string(count));
        auto context = ContextOf<CarsSelectionContext>(dialog->Object());
        EXPECT_EQ(context->Hint.Get(), "All your cars are busy elsewhere.");
        for (auto& car : context->Cars) EXPECT_FALSE(car->IsClaimed) << "it would earn twice";
        dialog->Close(false);
        Player::Wait(0.4f);
    }
}

// --------------------------------------------------------------------------------------------------------- in the hub

namespace {

void Look(const std::string& name) {
    Player::Wait(0.4f);
    Looks::Save("progression/" + name);
    Looks::Check(UiController::Instance()->Object(), name);
}

}  // namespace

TEST(Progression, MissionsAreReachedFromTheHub) {
    GameRun run;
    ASSERT_TRUE(GameRun::ToHub());
    auto& user = User();
    ProfileData& profile = *user.UserProfileData;
    for (int i = 0; i < 6; ++i) {
        auto& model = GlobalData::Configurations->Cars[i];
        if (First(user.Cars, [&](auto& car) { return car.Model == model->id; })) continue;
        user.Cars.push_back(CarBuilding::ToCarData(*model));
        user.Cars.back()->IsActive = true;
    }
    profile.TimeSlotsTasks.clear();
    profile.TimeTasks.clear();
    ShedulledUpdates::RestartTimeSlotsTasks();
    ShedulledUpdates::RestartTimeTasks();
    UserProfileExtensions::UpdateAchievementsDeltaProgress(profile, "win_total", 7);
    UserProfileExtensions::UpdateQuestDeltaProgress(profile, "win", {"car", "class1"}, 3);
    profile.DailyWinsTotal = 10;

    struct Kind {
        int language, height;
    };
    for (auto [language, height] : {Kind{LocalizationManager::English, 563}, Kind{LocalizationManager::Russian, 450}}) {
        LocalizationManager::Initialize(language);
        Window::Resize(1280, height * 1280 / 1000);
        std::string suffix = "-" + std::to_string(language) + "-" + std::to_string(height);
        Look("hub" + suffix);
        Player::Press("HubEvents/Chips");
        Look("chips" + suffix);
        Player::Press("EventLuckyChipsInfo/Close");
        Player::Press("NavigationPanel/Missions");
        Look("missions" + suffix);
        for (const char* way : {"Quests", "Achievements"}) {
            Player::Press("QuestMissions/To" + std::string(way));
            Look(way + suffix);
            Player::Press(std::string(way == std::string("Quests") ? "CrateMissions" : "Achievements") + "/Close");
        }
        Player::Press("QuestMissions/Tasks/Choose");
        Player::Press("TimeSlotsTasksCarsSelection/CarChoice");
        Look("slots" + suffix);
        Player::Press("TimeSlotsTasksCarsSelection/CarChoice");
        if (height == 563) {
            Player::Press("TimeSlotsTasksCarsSelection/CarChoice");  // for which there is no place
            Look("slots-full");
            Player::Press("TimeSlotsTasksCarsSelection/Start");
            EXPECT_EQ(CarTasks::GetState(*profile.TimeSlotsTasks[0]), CarTasks::State::Running);
        } else
            Player::Press("TimeSlotsTasksCarsSelection/Close");
        Player::Press("QuestMissions/ToContracts");
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Contracts); }));
        if (profile.Contracts.empty()) {
            Player::Press("Contracts/Start");
            Player::Press("ContractCarSelection/CarChoice");
            Player::Press("ContractCarSelection/CarChoice");
            Look("contract-cars" + suffix);
            Player::Press("ContractCarSelection/Start");
            EXPECT_EQ(profile.Contracts.Count(), 1);
        }
        Look("contracts" + suffix);
        Player::Press("Contracts/Back");
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
        Player::Press("QuestMissions/Close");  // from where he came
    }
    LocalizationManager::Initialize(LocalizationManager::English);
    Window::Resize(1280, 720);

    List<std::string> all;
    while (user.Cars.Count() < GlobalData::Configurations->Cars.Count())
        user.Cars.push_back(CarBuilding::ToCarData(*GlobalData::Configurations->Cars[user.Cars.Count()]));
    for (auto& car : user.Cars) all.push_back(car->Id);
    ASSERT_TRUE(CarTasks::Start(*profile.TimeTasks[0], all));
    Player::Press("NavigationPanel/Missions");
    Player::Wait(0.4f);
    Looks::Save("progression/all-sent");
    float clock = RectTransform::Of(Player::Find("TaskRow/Time")).ScreenRect().x;
    int sent = 0;
    for (RawImage* car : Scenes::FindAll<RawImage>())
        if (car->Name() == "SentCar" && ++sent)
            EXPECT_LE(RectTransform::Of(car->Object()).ScreenRect().Right(), clock)
                << "it covers the time that is left";
    EXPECT_GE(sent, all.Count());
    Player::Press("QuestMissions/Close");

    profile.Resources["xp"] = 0;
    Purse::AddExperience(GlobalData::Configurations->Levels[1]->minExp).Show();
    Player::Wait(1);
    Look("level-up");
}
