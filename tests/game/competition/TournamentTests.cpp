#include <gtest/gtest.h>

#include "engine/core/Format.h"
#include "engine/core/TextTools.h"
#include "engine/ui/RectTransform.h"
#include "game/competition/CompetitionCarPrepareController.h"
#include "game/competition/SelectTournamentDialogController.h"
#include "game/competition/TournamentController.h"
#include "game/frame/GameDateTime.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/DayRotation.h"
#include "game/rules/EntryRules.h"
#include "game/rules/RacePayment.h"
#include "game/rules/ShedulledUpdates.h"
#include "game/rules/Tournaments.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/game/competition/CompetitionRun.h"
#include "tests/game/ui/GameUiFixture.h"

using namespace Game;

namespace {

void Save(const std::string& name) { CompetitionRun::Save(name); }
void ReachLevel(int index) { CompetitionRun::ReachLevel(index); }

class TournamentRules : public GameUiTest {
protected:
    TournamentRules() {
        GameDateTime::Initialize(DateTime(2021, 1, 6, 12));
        User().Cars = {CarBuilding::ToCarData(*GlobalData::Configurations->Cars[0])};
        ReachLevel(12);
        config->prizeSilver = {100, 250, 600};
        config->prizeCardsAmount = {2, 4, 8};
        config->looseMax = 3;
    }

    Ptr<TournamentConfig> config = New<TournamentConfig>();
    TournamentData data;
};

}  // namespace

TEST_F(TournamentRules, ARunPaysTheStageReached) {
    EXPECT_FALSE(Tournaments::PrizeOf(*config, data));
    data.Progress = 2;
    auto prize = Tournaments::PrizeOf(*config, data);
    EXPECT_EQ(prize->money, 250);
    EXPECT_EQ(prize->cardsTotalAmount, 4);
    EXPECT_TRUE(Tournaments::CanGoOn(*config, data));
    data.Lose = 3;
    EXPECT_FALSE(Tournaments::CanGoOn(*config, data));
    data.Lose = 0;
    data.Progress = 3;
    EXPECT_FALSE(Tournaments::CanGoOn(*config, data)) << "no stage is left";
    int silver = Profile().GetResource("silver");
    EXPECT_TRUE(Tournaments::Stop(*config, data));
    EXPECT_EQ(Profile().GetResource("silver"), silver + 600);
    EXPECT_EQ(data.Progress, 0);
    EXPECT_FALSE(data.IsStarted);
}

TEST_F(TournamentRules, OneStartADayIsFree) {
    Tournaments::UpdateTournamentsData(Profile());
    data.TournamentID = Profile().SeriesTournaments[0]->TournamentID;
    EXPECT_TRUE(Tournaments::IsStartFree(data));
    EXPECT_TRUE(Tournaments::Start(data));
    EXPECT_FALSE(Tournaments::IsStartFree(data));
    Profile().Resources["gold"] = 20;
    data.Progress = 1;
    EXPECT_FALSE(Tournaments::StartPaid(data, {"gold", 50}));
    EXPECT_EQ(Profile().GetResource("gold"), 20);
    EXPECT_EQ(data.Progress, 1);
    EXPECT_TRUE(Tournaments::StartPaid(data, {"gold", 20}));
    EXPECT_EQ(Profile().GetResource("gold"), 0);
    GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
    EXPECT_TRUE(Tournaments::IsStartFree(data));
    EXPECT_FALSE(Tournaments::Start(data)) << "its day is over";
}

TEST_F(TournamentRules, TheNextTicketIsCountedDown) {
    UserProfileExtensions::SetResource(Profile(), "tournament_ticket", 0);
    Profile().ResourcesTimers["tournament_ticket"] = DateTime(2021, 1, 6, 12);
    auto alert = Open<TournamentTimerAlertController>("Alerts/TournamentTicketAlert");
    EXPECT_THAT(alert->Timer->GetText(), testing::MatchesRegex("Next ticket in 0[34]:..:.."));
    GameDateTime::Initialize(DateTime(2021, 1, 6, 15, 30));
    Player::Wait(1.1f);
    EXPECT_THAT(alert->Timer->GetText(), testing::StartsWith("Next ticket in 29:5"));
}

TEST_F(TournamentRules, WhatCanBeginOrGoesOnIsCounted) {
    auto& today = GlobalData::Configurations->Tournament;
    today = {New<TournamentConfig>(), New<TournamentConfig>(), New<TournamentConfig>()};
    for (int i = 0; i < 3; ++i) today[i]->id = i + 1, today[i]->day = 1;
    today[1]->userLevel = 13;
    today[2]->carModels = {"somebody_elses"};
    EXPECT_EQ(Tournaments::CountWaiting(), 1) << "the others ask for a higher level and for another car";
    auto first = Profile().SeriesTournaments[0];
    first->DateLastStarted = GameDateTime::UtcNow();
    EXPECT_EQ(Tournaments::CountWaiting(), 0) << "it was started today, and is over";
    first->IsStarted = true;
    EXPECT_EQ(Tournaments::CountWaiting(), 1);
}

TEST_F(TournamentRules, TodaysAreCountedAfterAClockThatWasAhead) {
    int waiting = Tournaments::CountWaiting();
    ASSERT_GT(waiting, 0);
    GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
    Tournaments::CountWaiting();
    GameDateTime::Initialize(DateTime(2021, 1, 6, 13));
    ShedulledUpdates::ForgetTheFuture();
    EXPECT_EQ(Tournaments::CountWaiting(), waiting);
}

TEST_F(TournamentRules, ARunGoesOnThoughNewRulesAskForAHigherLevel) {
    config->userLevel = 13;
    EXPECT_FALSE(Tournaments::IsUnlocked(*config, data));
    data.IsStarted = true;
    EXPECT_TRUE(Tournaments::IsUnlocked(*config, data));
}

TEST_F(TournamentRules, TheRatingLimitsCountWithTheirBounds) {
    config->cogMin = 300;
    EXPECT_FALSE(Entry::AllowsCog(Entry::Of(*config), 299));
    EXPECT_TRUE(Entry::AllowsCog(Entry::Of(*config), 300));
    config->cogMax = 400;
    EXPECT_TRUE(Entry::AllowsCog(Entry::Of(*config), 400));
    EXPECT_FALSE(Entry::AllowsCog(Entry::Of(*config), 401));
}

TEST_F(TournamentRules, OneCarOfEachModelMayEnterUnlessItIsTooGood) {
    auto& cars = User().Cars;
    cars.push_back(CarBuilding::ToCarData(*GlobalData::Configurations->Cars[0]));
    ASSERT_EQ(Entry::CarsFor(Entry::Of(*config)).Count(), 1);
    EXPECT_EQ(Entry::CarsFor(Entry::Of(*config))[0], cars[0]);
    config->cogMax = Entry::CogWith(*cars[0], {});
    EXPECT_EQ(Entry::CarsFor(Entry::Of(*config)).Count(), 1);
    --config->cogMax;
    EXPECT_TRUE(Entry::CarsFor(Entry::Of(*config)).empty());
}

TEST_F(TournamentRules, CardsAreAskedForWhereTheRatingLeavesRoomForOne) {
    Profile().CarUpgradeCards = {New<CarCardData>(CarCardDataBase{.Id = "engine_DOVAVA_common"})};
    const Ptr<CarData>& car = User().Cars[0];
    const int with = Entry::CogWith(*car, {"engine_DOVAVA_common"});
    for (int limit : {with - 1, with}) {
        config->cogMax = limit;
        auto prepare = Open<CompetitionCarPrepareController>("TournamentCarPrepare");
        prepare->Initialize(Competition::Of(config, New<TournamentData>()), car);
        Player::Wait(0.5f);
        EXPECT_TRUE(Player::Sees("TournamentCarPrepare/Start"));
        EXPECT_EQ(Player::Sees("TournamentCarPrepare/NoCards"), limit == with);
        prepare->Close(false);
        Player::Wait(0.1f);
    }
}

TEST_F(TournamentRules, RunsWithAWinOutliveTheirDay) {
    Tournaments::UpdateTournamentsData(Profile());
    auto& all = Profile().SeriesTournaments;
    ASSERT_EQ(all.Count(), 3);
    std::string kept = all[1]->TournamentID, over = all[0]->TournamentID;
    all[1]->Progress = 2;
    GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
    Tournaments::UpdateTournamentsData(Profile());
    ASSERT_EQ(all.Count(), 4);
    EXPECT_EQ(all[0]->TournamentID, kept);
    int waiting = Tournaments::CountWaiting();
    UserProfileExtensions::GetCurrentTournamentData(Profile(), over, 0);  // as a list that has stayed open since
    EXPECT_EQ(Tournaments::CountWaiting(), waiting) << "it can't begin any more";
}

TEST_F(TournamentRules, TheListLeafsThroughTheDaysOfTheRotation) {
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    auto context = ContextOf<SelectTournamentDialogContext>(list->Object());
    std::string today = context->TournamentItems[0]->PrizeSilver;
    EXPECT_TRUE(context->TournamentItems[0]->IsUnlocked);
    for (int i = 0; i < 2; ++i) Player::Press("SelectTournament/NextDay");
    auto last = context->TournamentItems[0];
    EXPECT_FALSE(last->IsUnlocked);
    Player::Press("SelectTournament/NextDay");
    EXPECT_EQ(context->TournamentItems[0], last) << "there is no third day ahead";
    Save("another_day");
}

// The rotation begins anew with the year: those of the day after tomorrow are today's.
TEST_F(TournamentRules, NoneOfALaterDayCanBegin) {
    Profile().UtcOffset = {};
    GameDateTime::Initialize(DateTime(2021, 12, 31, 2));  // the 30th still runs
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    for (int i = 0; i < 2; ++i) Player::Press("SelectTournament/NextDay");
    auto context = ContextOf<SelectTournamentDialogContext>(list->Object());
    EXPECT_EQ(context->TournamentTimer.Get(), "01/01/2022");
    context->TournamentItems[0]->OnClick();
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Sees("Tournament/Start"));
}

// So are those of the day before yesterday: what runs today goes on in today's list only.
TEST_F(TournamentRules, NoneOfAnEarlierDayRuns) {
    Profile().UtcOffset = {};
    GameDateTime::Initialize(DateTime(2022, 1, 1, 12));
    Tournaments::UpdateTournamentsData(Profile());
    for (auto& run : Profile().SeriesTournaments) Tournaments::Start(*run);
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    auto context = ContextOf<SelectTournamentDialogContext>(list->Object());
    EXPECT_TRUE(context->TournamentItems[0]->IsStarted);
    for (int i = 0; i < 2; ++i) Player::Press("SelectTournament/PrevDay");
    EXPECT_FALSE(context->TournamentItems[0]->IsStarted);
    context->TournamentItems[0]->OnClick();
    Player::Wait(0.5f);
    EXPECT_FALSE(Player::Sees("Tournament/GiveUp"));
}

TEST_F(TournamentRules, WhoWaitsForTheNextDayIsThereWhenItBegins) {
    Profile().UtcOffset = {};
    GameDateTime::Initialize(DateTime(2021, 1, 7, 4, 59, 58));
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    Player::Press("SelectTournament/NextDay");
    auto context = ContextOf<SelectTournamentDialogContext>(list->Object());
    int awaited = context->TournamentItems[0]->GetConfig()->id;
    context->TournamentItems[0]->OnClick();
    Player::Wait(4);
    EXPECT_FALSE(Player::Sees("Tournament")) << "it would count down to another day";
    EXPECT_EQ(context->TournamentItems[0]->GetConfig()->id, awaited);
    EXPECT_TRUE(context->TournamentItems[0]->IsUnlocked);
}

TEST_F(TournamentRules, AFourthOneIsSeenInPart) {
    Tournaments::UpdateTournamentsData(Profile());
    for (bool hasRun : {false, true}) {
        Profile().SeriesTournaments[0]->Progress = hasRun;
        if (hasRun) GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
        auto list = Open<SelectTournamentDialogController>("SelectTournament");
        list->Initialize();
        Player::Wait(0.1f);
        auto tiles = Player::Find("View/Tournaments").Children();
        ASSERT_EQ(tiles.size(), hasRun ? 4u : 3u);
        Rect last = RectTransform::Of(*tiles.back()).ScreenRect();
        Rect view = RectTransform::Of(Player::Find("SelectTournament/View")).ScreenRect();
        EXPECT_EQ(last.Right() > view.Right() + 1, hasRun);
        EXPECT_LT(last.x, view.Right() - 50);
        Save("tournaments_" + std::to_string(tiles.size()));
        list->Close(false);
        Player::Wait(0.1f);
    }
}

TEST_F(TournamentRules, TheListCountsTheCardsThatABoosterAdds) {
    auto cards = [] {
        auto list = Open<SelectTournamentDialogController>("SelectTournament");
        list->Initialize();
        return ParseInt(ContextOf<SelectTournamentDialogContext>(list->Object())->TournamentItems[0]->PrizeCards.Get());
    };
    int plain = cards();
    DateTime now = GameDateTime::UtcNow();
    Profile().Boosters = {
        New<BoosterData>(BoosterData{.Id = "booster_crate_cards", .Started = now, .LastUpdate = now})};
    EXPECT_EQ(cards(), 2 * plain);
}

TEST_F(TournamentRules, TheListFollowsTheDay) {
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    auto context = ContextOf<SelectTournamentDialogContext>(list->Object());
    int before = context->TournamentItems[0]->GetConfig()->id;
    GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
    Player::Wait(1.5f);
    EXPECT_NE(context->TournamentItems[0]->GetConfig()->id, before);
    EXPECT_TRUE(context->TournamentItems[0]->IsUnlocked);
}

TEST_F(TournamentRules, ARunOfAnEarlierDayOnlyPays) {
    Tournaments::UpdateTournamentsData(Profile());
    auto run = Profile().SeriesTournaments[0];
    Tournaments::Start(*run);
    run->Progress = 1;
    GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    auto& tournaments = ContextOf<SelectTournamentDialogContext>(list->Object())->TournamentItems;
    EXPECT_EQ(ParseInt(tournaments[0]->PrizeSilver.Get()), tournaments[0]->GetConfig()->prizeSilver[0]) << "it waits";
    tournaments[0]->OnClick();
    Player::Wait(0.5f);
    EXPECT_TRUE(Player::Sees("Tournament/Stop"));
    EXPECT_FALSE(Player::Sees("Tournament/Next")) << "neither the button nor what the next win would bring";
    Player::Press(Key::Return);
    EXPECT_FALSE(run->IsStarted) << "the prize is what is left to press";
    Player::Wait(0.5f);
    EXPECT_FALSE(tournaments[0]->IsStarted) << "nor does it go on in the list";
}

TEST_F(TournamentRules, TheListTellsWhatALostRunPays) {
    Tournaments::UpdateTournamentsData(Profile());
    auto run = Profile().SeriesTournaments[0];
    Tournaments::Start(*run);
    run->Progress = 2;
    run->Lose = Tournaments::ConfigOf(run->TournamentID)->looseMax;
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    auto tile = ContextOf<SelectTournamentDialogContext>(list->Object())->TournamentItems[0];
    EXPECT_TRUE(tile->HasPrize);
    EXPECT_EQ(ParseInt(tile->PrizeSilver.Get()), tile->GetConfig()->prizeSilver[1]);
}

TEST_F(TournamentRules, NothingIsPaidForARunWhoseDayIsOver) {
    Tournaments::UpdateTournamentsData(Profile());
    auto run = Profile().SeriesTournaments[0];
    run->DateLastStarted = GameDateTime::UtcNow();
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    ContextOf<SelectTournamentDialogContext>(list->Object())->TournamentItems[0]->OnClick();
    Player::Wait(0.5f);
    UserProfileExtensions::SetResource(Profile(), "tournament_ticket", 1);
    GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
    Player::Press("Tournament/StartAgain");
    EXPECT_EQ(Profile().GetResource("tournament_ticket"), 1);
    EXPECT_FALSE(run->IsStarted);
    EXPECT_FALSE(Player::Sees("Tournament/StartAgain"));
}

// The first race of a run is prepared while the day ends, which forgets runs without a win.
TEST_F(TournamentRules, AFirstWinAfterTheDayCountsToo) {
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    ContextOf<SelectTournamentDialogContext>(list->Object())->TournamentItems[0]->OnClick();
    Player::Wait(0.5f);
    Player::Press("Tournament/Start");
    Player::Press("TournamentCarSelection/Close");
    GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
    Tournaments::UpdateTournamentsData(Profile());
    RaceData race;
    race.Origin = RaceOrigin::Tournament;
    race.Members.push_back(RaceMember::Make(User().Cars[0], RaceMemberType::Player));
    RacePayments::Of(race, true).count();
    for (const char* name : {"SelectTournament", "Tournament"}) {
        SceneObject& dialog = Player::Find(name);
        dialog.SetActive(false);
        dialog.SetActive(true);
    }
    EXPECT_TRUE(Player::Sees("Tournament/Stop"));
    EXPECT_EQ(Profile().SeriesTournaments.Count(), 4) << "this run and today's three, none of the day that is over";
}

TEST_F(TournamentRules, ARunThatIsOpenOverMidnightKeepsItsCardsAndLosses) {
    Tournaments::UpdateTournamentsData(Profile());
    auto run = Profile().SeriesTournaments[0];
    Profile().CurrentTournamentID = run->TournamentID;
    Tournaments::Start(*run);
    run->Lose = 2;
    GameDateTime::Initialize(DateTime(2021, 1, 7, 12));
    Tournaments::UpdateTournamentsData(Profile());
    auto car = User().Cars[0];
    Profile().ActiveCarModel = car->Model;
    auto race = Tournaments::MakeRace(Tournaments::ConfigOf(run->TournamentID), run, car, {"engine_DOVAVA_common"});
    RacePayments::Of(*race, false).count();
    auto driven = UserProfileExtensions::GetCurrentTournamentData(Profile(), "", 0);
    EXPECT_EQ(driven->Lose, 3);
    EXPECT_EQ(Tournaments::LastCards(*driven, *car)[0], "engine_DOVAVA_common") << "the results rate the car with them";

    Tournaments::UpdateTournamentsData(Profile());
    GameDateTime::Initialize(DateTime(2021, 1, 9, 12));  // the rotation has brought it again
    Tournaments::UpdateTournamentsData(Profile());
    ASSERT_EQ(Profile().SeriesTournaments.Count(), 3);
    Tournaments::MakeRace(Tournaments::ConfigOf(run->TournamentID), run, car, {});
    EXPECT_EQ(Profile().SeriesTournaments.Count(), 3) << "the list shows it twice";
}

TEST_F(TournamentRules, APrizeThatCannotBeOpenedIsNotLost) {
    std::erase_if(GlobalData::Configurations->LeagueCrates, [](auto& crate) { return crate->type == "tournament"; });
    auto list = Open<SelectTournamentDialogController>("SelectTournament");
    list->Initialize();
    auto run = Profile().SeriesTournaments[0];
    Tournaments::Start(*run);
    run->Progress = 1;
    ContextOf<SelectTournamentDialogContext>(list->Object())->TournamentItems[0]->OnClick();
    Player::Wait(0.5f);
    Player::Press("Tournament/Stop");
    EXPECT_EQ(run->Progress, 1);
}

// From the hub to the prize.
TEST(Tournament, IsPlayedFromItsFirstRaceToItsPrize) {
    GameRun game;
    ASSERT_TRUE(CompetitionRun::ReachHub(3));
    auto& profile = Profile();
    auto engine = New<CarCardData>();
    engine->Id = "engine_DOVAVA_common";
    profile.CarUpgradeCards.push_back(engine);

    Player::Press("Choose");
    GameRun::Wait(0.5f);
    Save("select_race");
    Player::Press("SelectRace/Tournaments");
    GameRun::Wait(0.5f);
    Save("tournaments");
    Player::Press("TournamentCard");
    GameRun::Wait(0.5f);
    Save("tournament");
    Player::Press("Tournament/Start");
    GameRun::Wait(0.5f);
    EXPECT_FALSE(Player::Sees("Tournament/Stop")) << "there is no prize yet";
    Save("cars");
    Player::Press("TournamentCarSelection/Next");
    GameRun::Wait(0.4f);
    Player::Down(Player::PlaceOf("TournamentCarPrepare/Start"));  // where "Next" was
    Player::Up();
    GameRun::Wait(0.5f);
    Save("prepare");
    ASSERT_TRUE(Player::Sees("TournamentCarPrepare/NoCards")) << "who only taps on hasn't read that";
    auto car = User().Cars[0];
    List<std::string> own = car->UpgradeCards;
    Player::Press("TournamentCarPrepare/Place");
    GameRun::Wait(0.5f);
    Save("cards");
    Player::Press("TournamentUCardSelection/Install");
    GameRun::Wait(0.5f);
    Save("prepared");
    int bare = Entry::CogWith(*car, {}), whole = Entry::CogWith(*car, {"engine_DOVAVA_common"});
    EXPECT_LT(bare, whole);
    EXPECT_TRUE(Player::Reads(Format("{0} + {1}", whole, whole - bare)));
    Player::Press("TournamentCarPrepare/Start");
    EXPECT_TRUE(GameRun::Until([] { return Player::Reads("Getting the race ready"); }));
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
    auto run = profile.SeriesTournaments[0];
    EXPECT_EQ(RaceController::Instance()->RaceData()->Origin, RaceOrigin::Tournament);
    EXPECT_EQ(run->UsedUCards[car->Model][0], "engine_DOVAVA_common");
    EXPECT_EQ(car->UpgradeCards, own);

    ASSERT_TRUE(CompetitionRun::Drive());
    bool isOver = GameRun::Until([] { return Player::Sees("RaceWin/Next"); }, 20);
    Save("race_over");
    ASSERT_TRUE(isOver) << EnumToText(RaceController::Instance()->Phase());
    GameRun::Wait(2);
    Player::Press("RaceWin/Next");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceRewardsTournament/Next"); }));
    GameRun::Wait(1);
    Save("rewards");
    Player::Press("RaceRewardsTournament/Next");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_EQ(run->Progress, 1);
    GameRun::Wait(1);
    Save("after_a_win");
    const List<int>& prizes = Tournaments::ConfigOf(run->TournamentID)->prizeSilver;
    EXPECT_EQ(ContextOf<TournamentContext>(Player::Find("Tournament"))->NextSilver.Get(),
              "+" + std::to_string(prizes[1] - prizes[0]));
    auto list = ContextOf<SelectTournamentDialogContext>(Player::Find("SelectTournament"));
    EXPECT_EQ(list->TournamentItems[0]->Wins.Get(), Format("1/{0}", prizes.Count())) << "behind it, as in the run";
    int silver = profile.GetResource("silver");
    Player::Press("Tournament/Stop");
    EXPECT_EQ(profile.GetResource("silver"), silver + Tournaments::ConfigOf(run->TournamentID)->prizeSilver[0]);
    EXPECT_EQ(run->Progress, 0);
    GameRun::Wait(1.5f);
    Save("prize");
    EXPECT_TRUE(Player::Sees("LeagueCrateOpeningDialog"));
    EXPECT_FALSE(Player::Sees("Tournament"));
}
