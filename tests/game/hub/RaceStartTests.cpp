#include <gtest/gtest.h>

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/core/Guard.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Button.h"
#include "engine/ui/RectTransform.h"
#include "game/data/GlobalData.h"
#include "game/economy/ResourceParticleAnimationController.h"
#include "game/frame/EventManager.h"
#include "game/frame/Storage.h"
#include "game/garage/TestdriveController.h"
#include "game/hub/HubTour.h"
#include "game/hub/SplashScreenRaceController.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/presentation/Skidsmoke.h"
#include "game/progression/LevelUpUserController.h"
#include "game/race/RaceController.h"
#include "game/race/RaceMemberContext.h"
#include "game/race/RaceResultController.h"
#include "game/race/RaceScreenController.h"
#include "game/race/RaceStarter.h"
#include "game/race/RaceTexts.h"
#include "game/rules/Autoraces.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/NavigationMarkers.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/RaceKinds.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/TestDrives.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/start/ApplicationManager.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SplashScreenController.h"
#include "tests/game/car/FakeRun.h"
#include "tests/support/Backend.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

using namespace Game;

namespace {

bool IsCardShown() {
    auto* card = SplashScreenController::Instance()->Current();
    return card && card->Find<SplashScreenRaceController>();
}

// A player in the hub who has driven his first race and may enter every kind.
class RaceStart : public testing::Test {
protected:
    RaceStart() {
        Window::Resize(320, 180);  // much quicker
        EXPECT_TRUE(GameRun::ToHub());
        Profile().TutorialProgress = TutorialStage::COMPLETED;
        UserProfileExtensions::AddResource(User(), "league_rating_points", 400);
    }

    static void Save(const std::string& name) { Looks::Save("hub/" + name); }
    static bool IsRacing() { return GameRun::IsOn(ScreenType::Race); }
    static void GoToHub() {
        UiController::Instance()->StartTask([]() -> Task<> {
            co_await NextFrame();
            UiController::Instance()->ShowScreen(ScreenType::Map, {}, false);
        });
    }
    static void PressKind(int index) {
        constexpr int Seen = 6;
        if (index >= Seen) {
            Player::Drag("Kinds", {0, 120}, 0.5f);
            GameRun::Wait(0.5f);
        }
        Player::Find("Kinds").Child(index).name = "TheKind";
        Player::Press("TheKind");
    }
    // As when he comes back to the hub with them.
    static void HandOut(const std::map<std::string, int>& prizes) {
        SceneObject& recipient = Player::Find("Map/Prizes");
        recipient.SetActive(false);
        Profile().ReservedPrizes = prizes;
        recipient.SetActive(true);
    }
    static const RaceData& Race() { return *RaceController::Instance()->RaceData(); }
    static bool TryAgain() {  // as the dialog of a lost race does
        Ptr<RaceData> lost = RaceController::Instance()->RaceData();
        User().RetryCurrentRace = true;
        GoToHub();
        return GameRun::Until([&] { return IsRacing() && &Race() != &*lost; }) && !User().RetryCurrentRace;
    }

    GameRun run;
};

TEST_F(RaceStart, TheHubsButtonLeadsIntoTheFirstRace) {
    Profile().TutorialProgress = TutorialStage::FIRST_RACE;
    GameRun::Wait(1);
    Save("hub");
    Player::Press("Start/Race");
    EXPECT_TRUE(RaceStarter::IsRunning());
    ASSERT_TRUE(GameRun::Until(IsCardShown));
    GameRun::Wait(0.3f);
    Save("first_race");
    ASSERT_TRUE(GameRun::Until(IsRacing));
    EXPECT_FALSE(RaceStarter::IsRunning());
    EXPECT_TRUE(Race().IsTutorialEnabled);
    EXPECT_EQ(RaceController::Instance()->BotCars().Count(), 3);

    Ptr<RaceData> first = RaceController::Instance()->RaceData();
    UiController::Instance()->GetOpenedScreen<RaceScreenController>(ScreenType::Race)->CancelRace();
    EXPECT_EQ(Profile().TutorialProgress, TutorialStage::COMPLETED) << "whichever way leads out of the result";
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Retry"); }));
    Player::Press("RaceLoose/Retry");
    ASSERT_TRUE(GameRun::Until([&] { return IsRacing() && &Race() != &*first; }));
    EXPECT_TRUE(Race().IsTutorialEnabled) << "the same race again";
}

TEST_F(RaceStart, TheFirstRaceCanBeDrivenAgainAndNeedsNoCard) {
    Player::Press("Tabs/Profile");
    GameRun::Wait(0.5f);
    Player::Press("UserProfile/Tutorial");
    bool hadCard = false;
    ASSERT_TRUE(GameRun::Until([&] {
        hadCard |= IsCardShown();
        return IsRacing();
    }));
    EXPECT_FALSE(hadCard);
    EXPECT_TRUE(Race().IsTutorialEnabled);
}

TEST_F(RaceStart, EveryKindStartsFromTheDialog) {
    using enum RaceOrigin;
    const List<RaceOrigin> kinds = RaceKinds::Where(&RaceKind::isInSelection);
    for (int i = 0; i < kinds.Count(); ++i) {
        SCOPED_TRACE(EnumToText(kinds[i]));
        SeriesUtils::GetProgress(kinds[i])->Wins = 2;
        if (!Player::Sees("SelectRace")) Player::Press("Choose");
        GameRun::Wait(0.5f);
        if (i == 0) Save("select_race");
        PressKind(i);
        ASSERT_TRUE(GameRun::Until(IsCardShown));
        GameRun::Wait(0.3f);
        Save("card_" + EnumToText(kinds[i]));
        ASSERT_TRUE(GameRun::Until(IsRacing));
        EXPECT_EQ(Race().Origin, kinds[i]);
        EXPECT_EQ(std::get<int>(Race().MetaData), 2) << "the wins still count until the race is lost";
        EXPECT_EQ(RaceController::Instance()->CarsList().Count(), Race().Members.Count());
        EXPECT_TRUE(SeriesUtils::GetProgress(kinds[i])->ResetWins);
        EXPECT_EQ(Profile().ShownRaceOrigin.Count(), kinds[i] == DriftTrains) << "others are new until he chooses them";
        const bool isLost = kinds[i] == CrowdRaces || kinds[i] == TimeTrials;  // the others are just left
        if (isLost) {
            UiController::Instance()->GetOpenedScreen<RaceScreenController>(ScreenType::Race)->CancelRace();
            ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Races"); }));
            GameRun::Wait(1);
            Save("lost_series");
            Looks::Check(Player::Find("RaceLoose"), "lost_series");
            Player::Press("RaceLoose/Races");
        } else
            GoToHub();
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
        EXPECT_EQ(Player::Sees("SelectRace"), kinds[i] == TimeTrials);
    }
}

// Two fingers: one on "Race", one on a door that leads elsewhere.
TEST_F(RaceStart, WhoseStartLeadsElsewhereLosesHisStreakButNoTicket) {
    SeriesProgressData& series = *SeriesUtils::GetProgress(RaceOrigin::CrowdRaces);
    series.Wins = 4;
    RaceStarter::Start(RaceOrigin::CrowdRaces, RaceStarter::Rivals::Kept);
    Player::Find("Map/Garage").Get<Button>().Press();
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    GameRun::Wait(1);
    ASSERT_FALSE(IsRacing());
    EXPECT_FALSE(RaceStarter::IsRunning());
    SeriesUtils::Validate();
    EXPECT_EQ(series.Wins, 0);

    int& tickets = Profile().Resources[TestDrives::GetPrice().Id];
    tickets = 1;
    UiController::Instance()->ShowScreen(ScreenType::Testdrive);
    ASSERT_TRUE(GameRun::Until([] { return UiController::Instance()->GetCurrentScreen()->IsInit(); }));
    GameRun::Wait(1);
    EXPECT_EQ((*ContextOf<TestdriveContext>(Player::Find("Testdrive"))->Car)->Stars,
              TestDrives::MakeRace()->PlayerMember()->CarData->Stars);
    Player::Find("Testdrive/Start").Get<Button>().Press();
    Player::Find("Testdrive/Back").Get<Button>().Press();
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    GameRun::Wait(1);
    ASSERT_FALSE(IsRacing());
    EXPECT_EQ(tickets, 1);
}

TEST_F(RaceStart, TheChosenKindIsWhatTheHubStarts) {
    Player::Press("Start/Kind");
    GameRun::Wait(0.5f);
    Save("select_race_only");
    PressKind(3);
    Player::Press("SelectRaceOnly/Select");
    EXPECT_EQ(Profile().LastRaceOrigin, "DragRacers");
    GameRun::Wait(0.5f);
    Player::Press("Start/Race");
    RaceStarter::Start(RaceOrigin::CrowdRaces, RaceStarter::Rivals::Kept);
    ASSERT_TRUE(GameRun::Until(IsRacing));
    EXPECT_EQ(Race().Type, RaceType::Drag);
    EXPECT_EQ(Profile().TracksDragCounter, 1) << "one start at a time";
}

TEST_F(RaceStart, WhatWasWonArrivesInTheHub) {
    SceneObject& recipient = Player::Find("Map/Prizes");
    const int before = recipient.ChildCount();
    HandOut({{"silver", 160}, {"league_rating_points", 30}});
    EXPECT_EQ(Profile().Resources["silver"], 460) << "it is his at once";
    EXPECT_TRUE(Player::Reads("300")) << "the counter waits for the icons";
    GameRun::Wait(0.45f);
    Save("payout");
    EXPECT_THROW(Player::Press("Tabs/Cars"), std::exception) << "so do the tabs";
    GameRun::Wait(4);
    EXPECT_TRUE(Player::Reads("460"));
    EXPECT_TRUE(Player::Reads("430/600"));
    EXPECT_EQ(recipient.ChildCount(), before) << "the icons are gone";

    // The prizes of a new level come without icons.
    const int gold = Profile().GetResource("gold");
    HandOut({{"xp", GlobalData::Configurations->Levels[2]->minExp}});
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLevelUpUser"); }, 10));
    GameRun::Wait(1.5f);
    EXPECT_GT(Profile().GetResource("gold"), gold);
    EXPECT_EQ(Player::Find("CurrencyPanel/Gold/Value").Find<Label>()->GetText(),
              std::to_string(Profile().GetResource("gold")));
}

TEST_F(RaceStart, ASlowDeviceKeepsTheTabsWaitingNoLonger) {
    for (int pictures : {50, 12, 8}) {  // a second
        HandOut({{"silver", 500}});     // 20 icons
        const float frame = 1.f / static_cast<float>(pictures);
        float time = 0;
        for (; Player::Sees("TabBlocker") && time < 9; time += frame) Loop::Advance(frame);
        EXPECT_NEAR(time, 2, 0.15f) << pictures;
    }
}

TEST_F(RaceStart, NewLevelsAreToldInTheHubAndNotInTheNextRace) {
    const auto& levels = GlobalData::Configurations->Levels;
    HandOut({{"silver", 160}, {"xp", levels[1]->minExp}});
    Player::Press("Start/Race");
    ASSERT_TRUE(GameRun::Until(IsRacing));
    EXPECT_FALSE(Player::Sees("RaceLevelUpUser"));
    Profile().ReservedPrizes["xp"] = levels[2]->minExp - levels[1]->minExp;
    GoToHub();
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLevelUpUser"); }));
    GameRun::Wait(1.5f);
    EXPECT_EQ(Scenes::FindAll<LevelUpUserController>().size(), 1u);
    auto shown = [] { return Player::Find("RaceLevelUpUser/Prizes").FindAll<ResourceContainer>().size(); };
    EXPECT_EQ(shown(), levels[1]->reward.size());
    Player::Press("RaceLevelUpUser/Frame/Next");
    GameRun::Wait(1.5f);
    EXPECT_EQ(shown(), levels[2]->reward.size());
}

TEST_F(RaceStart, WhatTheHubTellsComesOneByOne) {
    for (int i = 0; i < CrateSlotsUtils::Slots; ++i) ReservedPrizes::PlaceCrate("crate_silver_0");
    FakeRun& race = SceneObject::Make("Race").Add<FakeRun>();
    for (int gold : {80, 200}) Dialogs.ShowRewards({{"gold", gold}}, "");  // bought before it, and told late
    race.Object().Destroy();
    HandOut({{"xp", GlobalData::Configurations->Levels[1]->minExp}, {"crate_gold_0", 1}});
    HubTour::PlayAll();
    for (const char* window : {"RaceLevelUpUser", "NoFreeCrateSlotsAlert", "Rewards", "Rewards", "MapTutorial"}) {
        ASSERT_TRUE(GameRun::Until([=] { return Player::Sees(window); }, 10)) << window;
        GameRun::Wait(1);
        EXPECT_EQ(Scenes::FindAll<DialogController>().size(), 1u) << "one would hide the other";
        Player::Press(Key::Escape);
    }
}

TEST_F(RaceStart, ALargePrizeDoesntHoldUpThePlayer) {
    HandOut({{"silver", 20000}});
    GameRun::Wait(5);
    Player::Press("Tabs/Cars");
}

TEST_F(RaceStart, EachPrizeFliesToItsOwnCounter) {
    struct Way {
        const char* prize;
        std::vector<const char*> targets;
        int amount = 1;
    };
    const Way ways[] = {{"silver", {"CurrencyPanel/Silver/Icon"}},
                        {"gold", {"CurrencyPanel/Gold/Icon"}},
                        {"xp", {"ProfileAndLeaguePanel/Player"}},
                        {"carXP", {"Map/Rating"}},
                        {"league_rating_points",
                         {"ProfileAndLeaguePanel/League/Icon", "Statics/Silver", "Statics/Gold", "Statics/Crown",
                          "Statics/Magic", "ProfileAndLeaguePanel/NextPrize"}},
                        {"league_rating_points", std::vector<const char*>(6, "Prizes/From"), -1},
                        {"lucky_chip", {"HubEvents/Chips"}},
                        {"crate_gold_0", {"CrateSlots/Place0"}}};
    SceneObject& recipient = Player::Find("Map/Prizes");
    for (const Way& way : ways) {
        SCOPED_TRACE(way.prize);
        HandOut({{way.prize, way.amount}});
        List<Vector2> last;
        auto isOver = [&] {
            List<Vector2> now;
            for (auto* icon : recipient.FindAll<ResourceParticleAnimationController>())
                now.push_back(Vector2(icon->Object().Position()));
            if (now.Count() >= last.Count()) last = now;
            return now.empty() && !last.empty();
        };
        EXPECT_TRUE(GameRun::Until(isOver, 3));
        ASSERT_EQ(last.size(), way.targets.size());
        for (size_t i = 0; i < last.size(); ++i)
            EXPECT_LT(Length(last[i] - Player::PlaceOf(way.targets[i])), 5) << way.targets[i];
    }
}

TEST_F(RaceStart, ACrateWithoutAPlaceOutlivesAnEarlyLeave) {
    for (int i = 0; i < 4; ++i) ASSERT_TRUE(ReservedPrizes::PlaceCrate("crate_silver_0"));
    HandOut({{"crate_gold_0", 1}, {"silver", 100}});
    Player::Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    EXPECT_FALSE(Player::Sees("NoFreeCrateSlotsAlert"));
    Player::Press("GarageWithCarlist/Back");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("NoFreeCrateSlotsAlert/Close"); }));
    UiController::Instance()->ShowScreen(ScreenType::Garage);  // as if he had left in the moment in which it came
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Garage); }));
    Player::Press("Garage/Back");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("NoFreeCrateSlotsAlert/Close"); }));
    GameRun::Wait(0.5f);
    Player::Press("NoFreeCrateSlotsAlert/Close");
    GameRun::Wait(0.5f);
    EXPECT_FALSE(Player::Sees("NoFreeCrateSlotsAlert")) << "a second one would bring the crate once more";
    EXPECT_TRUE(Profile().ReservedPrizes.empty()) << "given up";
}

// It would take the next key, or lie dead above what he opened.
TEST_F(RaceStart, ACrateWithoutAPlaceWaitsForTheWindowThatHeHasOpened) {
    for (int i = 0; i < 4; ++i) ASSERT_TRUE(ReservedPrizes::PlaceCrate("crate_silver_0"));
    HandOut({{"crate_gold_0", 1}, {"silver", 100}});
    Player::Press(Key::Escape);
    GameRun::Wait(5);
    EXPECT_TRUE(Player::Sees("ExitDialog/Frame"));
    EXPECT_FALSE(Player::Sees("NoFreeCrateSlotsAlert"));
    Player::Press(Key::Escape);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("NoFreeCrateSlotsAlert/Close"); }));
    for (int i = 0; i < 4; ++i, GameRun::Wait(0.3f)) Player::Press(Key::Escape);
    ASSERT_TRUE(Player::Sees("NoFreeCrateSlotsAlert")) << "he has not read that it would be lost";
    EXPECT_EQ(Player::Find("NoFreeCrateSlotsAlert/Close").Get<Button>().CurrentState(), Selectable::State::Disabled)
        << "or the key would seem dead";
    GameRun::Wait(0.6f);
    Player::Press(Key::Escape);
    EXPECT_FALSE(Player::Sees("NoFreeCrateSlotsAlert"));

    CrateSlotsUtils::Open(Profile().CrateSlots[0]);
    HandOut({{"crate_gold_0", 2}, {"silver", 100}});  // one finds the place of the opened one
    GameRun::Wait(5);
    EXPECT_FALSE(Player::Sees("NoFreeCrateSlotsAlert")) << "above the crate that opens";
    Player::Press("LeagueCrateOpeningDialog/Skip");
    GameRun::Wait(0.2f);
    Player::Press(Key::Return);
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("NoFreeCrateSlotsAlert/Close"); }));
    Player::Press(Key::Escape);
    EXPECT_TRUE(Player::Sees("NoFreeCrateSlotsAlert")) << "it has just come, whatever he pressed before";
}

TEST_F(RaceStart, ALevelAndAPurchaseWaitForTheWindowThatHeHasOpened) {
    auto waits = [](const char* window) {
        Player::Press(Key::Escape);
        GameRun::Wait(5);
        EXPECT_TRUE(Player::Sees("ExitDialog/Frame"));
        EXPECT_FALSE(Player::Sees(window));
        Player::Press(Key::Escape);
        const bool isTold = GameRun::Until([=] { return Player::Sees(window); });
        GameRun::Wait(1);
        Player::Press(Key::Escape);
        return isTold;
    };
    HandOut({{"xp", GlobalData::Configurations->Levels[1]->minExp}});
    EXPECT_TRUE(waits("RaceLevelUpUser"));
    FakeRun& race = SceneObject::Make("Race").Add<FakeRun>();
    Dialogs.ShowRewards({{"gold", 80}}, "");
    race.Object().Destroy();
    HandOut({{"silver", 100}});
    EXPECT_TRUE(waits("Rewards"));
}

TEST_F(RaceStart, ACrateTakesAPlaceThatBecameFreeWhileTheIconsFlew) {
    for (int i = 0; i < 4; ++i) ASSERT_TRUE(ReservedPrizes::PlaceCrate("crate_silver_0"));
    HandOut({{"crate_gold_0", 3}, {"silver", 100}});
    auto& slots = Profile().CrateSlots;
    slots.erase(slots.begin() + 1);
    auto isAsked = [] { return Player::Sees("NoFreeCrateSlotsAlert/Close"); };
    ASSERT_TRUE(GameRun::Until(isAsked));
    ASSERT_EQ(slots.Count(), 4);
    EXPECT_EQ(slots.back()->Id, "crate_gold_0");
    EXPECT_EQ(Profile().ReservedPrizes["crate_gold_0"], 2) << "there is room for one";
    GameRun::Wait(0.5f);
    CrateSlotsUtils::Open(slots[0]);
    EXPECT_EQ(slots.Count(), 4);
    GameRun::Wait(1.5f);
    Player::Press("Skip");
    Player::Press("All/Take");
    GameRun::Wait(0.5f);
    ASSERT_TRUE(GameRun::Until(isAsked));
    EXPECT_EQ(Profile().ReservedPrizes["crate_gold_0"], 1) << "the third one still waits";
    EXPECT_TRUE(Player::Reads("3 of 3")) << "it looks as the one before did";
    GameRun::Wait(0.5f);
    Player::Press("NoFreeCrateSlotsAlert/Close");
    GameRun::Wait(0.5f);
    EXPECT_EQ(slots.Count(), 4);
    EXPECT_TRUE(Profile().ReservedPrizes.empty()) << "it was given up";
}

TEST_F(RaceStart, AKindIsNewFromWhenItOpensUntilItIsChosen) {
    auto isMarked = [] { return Player::Sees("Start/Kind/DoorBadge"); };
    Profile().Resources["league_rating_points"] = 0;
    for (RaceOrigin kind : RaceKinds::Where(&RaceKind::isHubChoice))
        if (NavigationMarkers::IsKindNew(User(), kind)) Profile().ShownRaceOrigin.push_back(EnumToText(kind));
    EventManager::DispatchEvent(EventTypeConstants::PLAYER_EXP_UPDATED);
    EXPECT_FALSE(isMarked()) << "all others are locked";
    UserProfileExtensions::SetResource(Profile(), "league_rating_points", 120);
    EXPECT_TRUE(isMarked());
    Player::Press("Start/Kind");
    GameRun::Wait(0.5f);
    PressKind(2);
    Player::Press("SelectRaceOnly/Select");
    EXPECT_FALSE(isMarked());
}

TEST_F(RaceStart, TheHubStartsNoKindThatIsLockedAgain) {
    auto isNamed = [](RaceOrigin kind) {
        return Player::Find("Start/Race/Note").Find<Label>()->GetText() == RaceTexts::ToLocalizationKind(kind);
    };
    UserProfileExtensions::SetResource(Profile(), "league_rating_points", 125);
    Profile().LastRaceOrigin = "TimeTrials";
    EventManager::DispatchEvent(EventTypeConstants::ACTIVE_RACE_MODE_CHANGED);
    EXPECT_TRUE(isNamed(RaceOrigin::TimeTrials));
    HandOut({{"league_rating_points", -16}});
    EXPECT_TRUE(isNamed(RaceOrigin::CrowdRaces)) << "he may press it before the icons have landed";
    Player::Press("Start/Kind");
    GameRun::Wait(0.5f);
    EXPECT_TRUE(Player::Find("SelectRaceOnly/Start").Get<Button>().IsInteractable());
    Player::Press(Key::Escape);
    Player::Press("Start/Race");
    ASSERT_TRUE(GameRun::Until(IsRacing));
    EXPECT_EQ(Race().Origin, RaceOrigin::CrowdRaces);
    GoToHub();
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    HandOut({{"league_rating_points", 20}});
    EXPECT_TRUE(isNamed(RaceOrigin::TimeTrials)) << "as he has chosen";
}

TEST_F(RaceStart, AFinishedMissionPaysThoughItsKindIsLockedAgain) {
    Profile().Resources["league_rating_points"] = 0;
    auto mission = UserProfileExtensions::GetMissionSponsoredData(Profile(), RaceOrigin::GhostRaces);
    mission->progress = mission->maxProgress;
    Player::Press("Map/Choose");
    GameRun::Wait(0.5f);
    Player::Press("Claim");
    EXPECT_TRUE(Player::Sees("Rewards"));
    Player::Press("Rewards/Ok");
    EXPECT_FALSE(Player::Sees("Claim")) << "it was taken";
}

TEST_F(RaceStart, AStreakIsLostWithTheRaceUnlessAnotherTryIsPaid) {
    auto start = [] { RaceStarter::Start(RaceOrigin::GhostRaces, RaceStarter::Rivals::Kept); };
    auto lose = [] {
        UiController::Instance()->GetOpenedScreen<RaceScreenController>(ScreenType::Race)->CancelRace();
        return GameRun::Until([] { return Player::Sees("RaceLoose/Next"); });
    };
    const int& wins = SeriesUtils::GetProgress(RaceOrigin::GhostRaces)->Wins = 4;
    int gold = UserProfileExtensions::GetResource(User(), "gold");
    start();
    Player::Find("Choose").Get<Button>().Press();  // by another finger
    ASSERT_TRUE(Player::Sees("SelectRace"));
    ASSERT_TRUE(GameRun::Until(IsRacing));
    ApplicationManager::Instance()->OnPause(true);
    ApplicationManager::Instance()->OnPause(false);
    EXPECT_EQ(wins, 4) << "the race may still be won";

    ASSERT_TRUE(lose());
    GameRun::Wait(2);
    Save("lost_streak");
    auto result = ContextOf<RaceResultContext>(Player::Find("RaceLoose"));
    result->IsCanUpgradeCar = result->IsSeries = true;
    GameRun::Wait(0.1f);
    auto leftOf = [](const char* name) { return RectTransform::Of(Player::Find(name)).ScreenRect().x; };
    EXPECT_GT(leftOf("RaceLoose/Garage"), leftOf("RaceLoose/Board") - 1) << "all five buttons stand below their table";
    EXPECT_FALSE(Player::Sees("RaceLoose/Retry")) << "nothing is free that keeps a streak";
    Ptr<RaceData> lost = RaceController::Instance()->RaceData();
    Player::Press("RaceLoose/Streak");
    ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RetryAlert/Pay"); }));
    Player::Press("RetryAlert/Pay");
    ASSERT_TRUE(GameRun::Until([&] { return IsRacing() && &Race() != &*lost; }));
    EXPECT_EQ(std::get<int>(Race().MetaData), 4);
    EXPECT_LT(UserProfileExtensions::GetResource(User(), "gold"), gold);

    ASSERT_TRUE(lose());
    lost = RaceController::Instance()->RaceData();
    Player::Press("RaceLoose/NextRace");
    ASSERT_TRUE(GameRun::Until([&] { return IsRacing() && &Race() != &*lost; }));
    EXPECT_EQ(std::get<int>(Race().MetaData), 0) << "its rivals and its road are a beginner's, too";
    ASSERT_TRUE(lose());
    GameRun::Wait(2);
    Save("lost");
    EXPECT_TRUE(Player::Sees("RaceLoose/Retry"));
    EXPECT_FALSE(Player::Sees("RaceLoose/Streak")) << "there is nothing to keep";
}

TEST_F(RaceStart, WhateverWasStartedCanBeTriedAgain) {
    int made = 0;
    auto make = [&made] {
        ++made;
        return RaceGenerators::GenerateRaceTutorial(UserProfileExtensions::GetActiveCar(User()));
    };
    RaceStarter::Start(make, SplashScreenType::RACE_CROWD_SERIES);
    ASSERT_TRUE(GameRun::Until(IsRacing));
    ASSERT_TRUE(TryAgain());
    EXPECT_TRUE(Race().IsTutorialEnabled);
    EXPECT_EQ(made, 2);
    GoToHub();
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); })) << "once";

    int& tickets = Profile().Resources[TestDrives::GetPrice().Id];
    tickets = 2;
    RaceStarter::Start(TestDrives::MakeRace, SplashScreenType::RACE, TestDrives::TakeTicket);
    for (int left : {1, 0}) {
        Ptr<RaceData> before = RaceController::IsInstantiated() ? RaceController::Instance()->RaceData() : nullptr;
        ASSERT_TRUE(GameRun::Until([&] { return IsRacing() && &Race() != before.Get(); }));
        EXPECT_EQ(tickets, left);
        UiController::Instance()->GetOpenedScreen<RaceScreenController>(ScreenType::Race)->CancelRace();
        ASSERT_TRUE(GameRun::Until([] { return Player::Sees("RaceLoose/Next"); }));
        GameRun::Wait(1);
        if (left > 0) Save("lost_test_drive");
        EXPECT_EQ(Player::Sees("RaceLoose/Ticket"), left > 0);
        if (left > 0) Player::Press("RaceLoose/Ticket");
    }
}

TEST_F(RaceStart, WhoHasTriedATestDriveAgainIsLedToTheHub) {
    int& tickets = Profile().Resources[TestDrives::GetPrice().Id];
    tickets = 3;
    RaceStarter::Start(TestDrives::MakeRace, SplashScreenType::RACE, TestDrives::TakeTicket);
    for (const char* way : {"RaceLoose/Ticket", "RaceLoose/Next"}) {
        Ptr<RaceData> before = RaceController::IsInstantiated() ? RaceController::Instance()->RaceData() : nullptr;
        ASSERT_TRUE(GameRun::Until([&] { return IsRacing() && &Race() != before.Get(); })) << way;
        UiController::Instance()->GetOpenedScreen<RaceScreenController>(ScreenType::Race)->CancelRace();
        ASSERT_TRUE(GameRun::Until([&] { return Player::Sees(way); })) << way;
        GameRun::Wait(1);
        Player::Press(way);
    }
    EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); })) << "a third one began unasked";
    EXPECT_EQ(tickets, 1);
}

// Won and lost: both come back to the hub, and what was won waits there.
TEST_F(RaceStart, TheCarDrivesForATicketWhenThePlayerDoesNot) {
    EventManager::DispatchEvent(EventTypeConstants::CAR_TECH_UPDATED);
    for (bool isWon : {true, false}) {
        SCOPED_TRACE(isWon);
        Profile().Resources[Autoraces::GetPrice().Id] = 1;
        Profile().SeriesAutoraceResults.assign(isWon ? 3 : 7, !isWon);  // seven of ten are won
        Profile().Resources["league_rating_points"] = 1000;             // a league in which defeats cost some
        int silver = Profile().Resources["silver"];
        GameRun::Wait(0.5f);
        Player::Press("Start/Auto");
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::DragRacers); }));
        GameRun::Wait(1);
        Save(isWon ? "autopilot_won" : "autopilot_lost");
        EXPECT_EQ(Skidsmoke::Instance()->manualSmokeEmitter->Count() > 0, isWon) << "only the winner spins its wheels";
        const char* next = isWon ? "RaceRewardsLeague/Next" : "RaceLoose/Next";
        ASSERT_TRUE(GameRun::Until([&] { return Player::Sees(next); }));
        Player::Press(Key::Return);  // he couldn't wait for it, and hasn't read it
        GameRun::Wait(1);
        Save(isWon ? "autopilot_prizes" : "autopilot_result");
        EXPECT_EQ(Player::Reads("League points: −"), !isWon);
        Player::Press(next);
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
        GameRun::Wait(3);
        EXPECT_EQ(Profile().Resources["silver"] > silver, isWon);
        EXPECT_EQ(Profile().Resources["league_rating_points"] < 1000, !isWon);
        EXPECT_EQ(Profile().Resources[Autoraces::GetPrice().Id], 0);
        EXPECT_FALSE(User().UpdateLeaguePRank) << "the boards have his new points";
    }
}

TEST(RaceStartUp, WhoLeavesTheGameInARaceOrBehindItsCardHasLostItButNotWhomAFaultStops) {
    auto wins = [](RaceOrigin series) -> int& { return SeriesUtils::GetProgress(series)->Wins; };
    auto isInHub = [] { return GameRun::IsOn(ScreenType::Map); };
    for (bool isBehindCard : {true, false}) {
        {
            GameRun run;
            ASSERT_TRUE(GameRun::ToHub());
            wins(RaceOrigin::DragRacers) = wins(RaceOrigin::CrowdRaces) = 3;
            ASSERT_TRUE(GlobalData::SaveProfile());
            auto start = [&] {
                Player::Press("Start/Race");
                return GameRun::Until([&] { return isBehindCard ? IsCardShown() : GameRun::IsOn(ScreenType::Race); });
            };
            ASSERT_TRUE(start());
            Log::SetPrinting(false);
            Guard([] { throw std::runtime_error("a slip in a handler"); });
            GameRun::Wait(0.5f);
            Log::SetPrinting(true);
            Player::Press("Error/Ok");
            ASSERT_TRUE(GameRun::Until(isInHub));
            EXPECT_EQ(wins(RaceOrigin::CrowdRaces), 3);
            ASSERT_TRUE(start());
            Loop::Quit();  // saves before it ends
        }
        GameRun again(GameRun::Data::Kept);
        ASSERT_TRUE(GameRun::Until(isInHub));
        EXPECT_EQ(wins(RaceOrigin::CrowdRaces), 0);
        EXPECT_EQ(wins(RaceOrigin::DragRacers), 3);
    }
}

TEST(RaceStartUp, AStakeComesBackFromADuelThatTheGameItselfEnds) {
    auto gold = [] { return UserProfileExtensions::GetResource(User(), "gold"); };
    auto pay = [] {
        auto rival = New<PvpSlot>();
        rival->rate = {"gold", 20};
        ASSERT_TRUE(PvpUtils::Start(rival));
        ASSERT_TRUE(GlobalData::SaveProfile());
    };
    auto isInHub = [] { return GameRun::IsOn(ScreenType::Map); };
    {
        GameRun run;
        ASSERT_TRUE(GameRun::ToHub());
        Profile().Resources["gold"] = 50;
        pay();
        Log::SetPrinting(false);
        Guard([] { throw std::runtime_error("a slip in a handler"); });
        GameRun::Wait(0.5f);
        Log::SetPrinting(true);
        Player::Press("Error/Ok");
        ASSERT_TRUE(GameRun::Until(isInHub));
        EXPECT_EQ(gold(), 50);
        pay();
        Loop::Quit();
    }
    GameRun again(GameRun::Data::Kept);
    ASSERT_TRUE(GameRun::Until(isInHub));
    EXPECT_EQ(gold(), 30) << "who left the game has lost it";
    EXPECT_EQ(Profile().RaceUnderway.Origin, "");
}

// Other players may have cars that this game doesn't know, or send nonsense.
TEST_F(RaceStart, CarsOfOtherPlayersRaceWhereTheyCan) {
    auto opponent = [](const std::string& car, const char* name) {
        nlohmann::json driver{{"Nickname", name}, {"sn_accounts", {{"GPGsId", "nobody here can ask for it"}}}};
        return nlohmann::json{{"rating_points", 1}, {"cardata_best", car}, {"race_info", driver.dump()}};
    };
    Ptr<CarData> known = CarBuilding::ToCarData(*GlobalData::Configurations->Cars[3]);
    auto unknown = New<CarData>(*known);
    unknown->Model = "../secret";
    nlohmann::json reply{{"@status", 0}, {"@timestamp", DateTime::UtcNow().UnixSeconds()}};
    reply["opponents"] = {opponent(ToJson(*unknown), "X"), opponent(ToJson(*known), "Mira of Saltmere"),
                          opponent("{", "Y")};

    Backend backend;
    auto* network = NetworkManager::Instance();
    network->urlDebug = network->urlRelease = backend.Url();
    backend.Next("MatchmakingRequest", {.text = reply.dump()});
    NetworkManager::Instance()->isOnline = true;
    List<Ptr<RaceMember>> rivals;
    auto find = [&]() -> Task<> { rivals = co_await NetworkUtils::GetSeriesRivals(); };
    Started<> found = UiController::Instance()->StartTask(find());
    ASSERT_TRUE(Backend::Play([&] { return found.Done(); }));
    SeriesUtils::GenerateSeriesRivalsOnline(rivals);
    rivals = SeriesUtils::HandOutRivals();
    ASSERT_EQ(rivals.Count(), 3);
    auto mira = First(rivals, [](auto& rival) { return rival.Info->Nickname == "Mira of Salt"; });
    ASSERT_TRUE(mira);
    RaceMemberContext row;
    row.Show(*mira, RaceData());
    EXPECT_FALSE(row.Avatar->Source->name.ends_with("avatar_default")) << "it is the player's face";
}

}  // namespace
