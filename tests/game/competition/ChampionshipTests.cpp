#include <gtest/gtest.h>

#include <algorithm>

#include "engine/core/TextTools.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Label.h"
#include "game/competition/ChampionshipDialogController.h"
#include "game/competition/CompeteDialogController.h"
#include "game/competition/CompetitionCarSelectionController.h"
#include "game/competition/LeaderboardDialogController.h"
#include "game/competition/PvPCarPlaceController.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/garage/DisplayCarPlaces.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/race/RaceController.h"
#include "game/race/RaceTexts.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/Championships.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/SeasonAccounts.h"
#include "game/rules/Seasons.h"
#include "game/ui/SplashScreenController.h"
#include "tests/game/competition/CompetitionRun.h"
#include "tests/support/Backend.h"
#include "tests/support/Looks.h"

using namespace Game;

namespace {

class Competing : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(CompetitionRun::ReachHub(12));
        GameDateTime::Initialize(DateTime(year, 1, 6, 13));             // an hour after the championships' reset
        LocalizationManager::Initialize(LocalizationManager::Russian);  // its texts are the longer ones
    }
    ~Competing() override { LocalizationManager::Initialize(LocalizationManager::English); }
    static void Press(const std::string& path) { CompetitionRun::Press(path); }
    void Save(const std::string& name) { CompetitionRun::Save(name + look); }
    void Check(const std::string& dialog, const std::string& name) {
        Save(name);
        Looks::Check(Player::Find(dialog), name + look);
    }
    static bool Appears(const std::string& name) {
        return GameRun::Until([=] { return Player::Sees(name); });
    }

    static void TakeSeasonPrizes() {
        const SeasonBoard& board = SeasonBoards::Of(EnumLeadersTab::LeaguePoints);
        int owed = SeasonBoards::Finished(board).Count();
        for (int i = 0; i < owed; ++i) {
            Press(Player::Sees("SeasonRewards/Ok") ? "SeasonRewards/Ok" : "SeasonRewards/Done");
            if (Player::Sees("Rewards/Ok")) Press("Rewards/Ok");
        }
        EXPECT_TRUE(SeasonBoards::Finished(board).empty());
    }

    // A server knows nothing of his run, or of an older one only, and can't keep its time.
    static void PressTileWhileNoTimeIsKept(const std::string& entry) {
        Backend backend;
        for (int i = 0; i < 2; ++i)
            backend.Next("ChampionshipTopRequest", {.text = R"({"@timestamp": 1, "player": )" + entry + "}"});
        backend.Next("UpdateChampionshipRequest", {.status = 1});
        auto* network = NetworkManager::Instance();
        network->urlDebug = network->urlRelease = backend.Url();
        network->isOnline = true;
        Player::Press("ChampionshipTile");
        EXPECT_TRUE(Appears("Message"));
        Player::Press("Message/Ok");
        EXPECT_FALSE(Player::Sees("SeasonRewards"));
        network->urlDebug = network->urlRelease = "";
        network->isOnline = false;
    }

    const int year = DateTime::UtcNow().Calendar().year + 1;  // the player has been in no later season
    std::string look = "_ru";
    GameRun game;
};

}  // namespace

TEST_F(Competing, AChampionshipIsDrivenAndPaysOnceWhenItsDayIsOver) {
    Press("CompeteButton/Open");
    Press("Compete/Championship");
    GameDateTime::Initialize(DateTime(year, 1, 6, 16));
    GameRun::Wait(1.1f);
    EXPECT_TRUE(Player::Reads(TimeUtils::ToLowString(Seasons::GetSeasonTimeLeft()))) << "the dialog stayed open";
    Press("ChampionshipTile");
    ASSERT_TRUE(Appears("ChampionshipLeadersBoard/Window/0"));
    GameRun::Wait(0.5f);
    EXPECT_FALSE(Player::Sees("OwnRow/Car")) << "he has driven it with none yet";
    Press("ChampionshipLeadersBoard/Next");
    Press("ChampionshipCarSelection/Next");
    Press("ChampionshipCarPrepare/Start");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
    ASSERT_TRUE(CompetitionRun::Drive());
    ASSERT_TRUE(Appears("ChampionshipResult/Next"));
    GameRun::Wait(1);
    Save("championship_result");
    std::string id = Profile().ChampionshipLastID;
    EXPECT_GT(Profile().ChampionshipSave.at(id).time, 0);
    Ptr<RaceData> first = RaceController::Instance()->RaceData();
    Press("ChampionshipResult/Retry");
    ASSERT_TRUE(GameRun::Until(
        [&] { return GameRun::IsOn(ScreenType::Race) && RaceController::Instance()->RaceData() != first; }));
    EXPECT_EQ(RaceController::Instance()->RaceData()->Track->Id, first->Track->Id);
    ASSERT_TRUE(CompetitionRun::Drive());
    ASSERT_TRUE(Appears("ChampionshipResult/Next"));
    GameRun::Wait(1);
    Save("championship_again");
    Press("ChampionshipResult/Next");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));

    auto open = [] {
        if (Player::Sees("ChampionshipDialog")) return;
        Press("CompeteButton/Open");
        Press("Compete/Championship");
    };
    float& best = Profile().ChampionshipSave.at(id).best;
    best -= 1;  // driven while the server was off
    open();
    Press("ChampionshipTile");
    EXPECT_TRUE(GameRun::Until([&] { return Player::Reads(RaceTexts::ToChampionshipTime(best)); }));
    Press("ChampionshipLeadersBoard/Close");

    const int level = ConfigurationsExtensions::GetLevelCurrent(User())->index;
    UserProfileExtensions::AddResource(User(), "xp", 10'000);
    Press("ChampionshipTile");
    ASSERT_TRUE(Appears("ChampionshipLeadersBoard/Window/0"));
    auto own = ContextOf<LeaderboardRowContext>(Player::Find("ChampionshipLeadersBoard/OwnRow"));
    EXPECT_NE(own->Place.Get(), "-") << "his time is on the board";
    EXPECT_TRUE(Player::Sees("OwnRow/Car"));
    EXPECT_EQ(own->Level.Get(), std::to_string(level)) << "as in the list, where he may stand, too";
    for (int times = 0; times < 3; ++times) GameRun::Wait(0.3f), Player::Press(Key::Return);  // the third one would pay
    GameRun::Wait(0.5f);
    ASSERT_TRUE(Player::Sees("ChampionshipCarPrepare/Start"));
    GameDateTime::Initialize(DateTime(year, 1, 7, 12, 1));
    int points = Profile().GetResource("tournament_points");
    GameRun::Wait(1.5f);
    EXPECT_FALSE(Player::Sees("ChampionshipCarPrepare")) << "another run would take the place of the won one";
    Press("Map/Garage");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::GarageWithCarlist); }));
    User().RetryCurrentRace = true;  // as if the reset had come on the way back from the race
    Press("GarageWithCarlist/Back");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); })) << "and no other race begins";
    open();
    ASSERT_TRUE(Player::Sees("ChampionshipTile/Complete"));
    auto tile = ContextOf<ChampionshipItemContext>(Player::Find("ChampionshipTile"));
    EXPECT_EQ(std::to_string(tile->Config()->id), id) << "it tells of which race the result waits";
    Save("championship_complete");
    for (const char* entry : {R"({"place": 0})", R"({"place": 900, "value": 99000})"}) {
        PressTileWhileNoTimeIsKept(entry);
        EXPECT_TRUE(Profile().ChampionshipSave.contains(id)) << "the prize is gone, for " << entry;
    }
    Profile().ChampionshipSave.at(id).best /= 2;  // its upload never arrived; it counts for its own day
    Press("ChampionshipTile");
    ASSERT_TRUE(Appears("SeasonRewards/Ok"));
    GameRun::Wait(0.5f);
    Save("championship_prize");
    Press("SeasonRewards/Close");
    EXPECT_TRUE(Profile().ChampionshipSave.contains(id)) << "who doesn't take it finds it again";
    Press("ChampionshipTile");
    ASSERT_TRUE(Appears("SeasonRewards/Ok"));
    GameRun::Wait(0.5f);
    Press("SeasonRewards/Ok");
    EXPECT_EQ(Profile().GetResource("tournament_points"), points + 100) << "nobody drives a road in two seconds";
    EXPECT_FALSE(Player::Sees("ChampionshipTile/Complete"));
    EXPECT_FALSE(Profile().ChampionshipSave.contains(id));
}

TEST_F(Competing, ADuelIsPaidForDrivenAndWon) {
    Press("CompeteButton/Open");
    Press("Compete/Duels");
    ASSERT_TRUE(Appears("RivalTile"));
    GameRun::Wait(1);
    Ptr<PvpSlot> rival = Profile().PvpSlots[0];
    Press("RivalTile");
    Profile().PvpLastUpdate = {};  // the offer's minute is over
    GameRun::Wait(1.1f);
    EXPECT_EQ(Profile().PvpSlots[0], rival) << "it holds while he prepares";
    Player::Press("PvPCarPrepare/Close");
    GameRun::Wait(0.1f);
    EXPECT_TRUE(Profile().PvpSlots.empty()) << "others are looked for at once";
    ASSERT_TRUE(Appears("RivalTile"));
    GameRun::Wait(1);
    rival = Profile().PvpSlots[0];
    Press("PvPrivals/Refresh");
    GameRun::Wait(2);
    EXPECT_NE(std::exchange(rival, Profile().PvpSlots[0]), rival);
    int stake = Profile().GetResource(rival->rate.Id), points = Profile().GetResource("pvp_points");
    Press("RivalTile");
    User().Cars.push_back(CarBuilding::ToCarData(*GlobalData::Configurations->Cars[1]));
    Profile().ActiveCarModel = User().Cars[1]->Model;
    Player::Press("PvPCarPrepare/Start");
    ASSERT_TRUE(GameRun::Until([] { return PvPCarPlaceController::Instance()->IsFilled(); }));
    auto rivalsPlace = [] { return Player::Find("PvPMenuOpponentCar").Position(); };
    const Vector3 before = rivalsPlace();
    ASSERT_TRUE(GameRun::Until([] { return !SplashScreenController::Instance()->IsActive(); }));
    GameRun::Wait(1.2f);
    EXPECT_GT(Distance(before, rivalsPlace()), 5) << "he drives in, and doesn't stand there before";
    Save("duel_face_off");
    ASSERT_TRUE(GameRun::Until([] { return SplashScreenController::Instance()->IsActive(); }));
    for (int frame = 0; frame < 3; ++frame) {
        const Vector3 last = rivalsPlace();
        Loop::Advance(0.02f);
        EXPECT_GT(Distance(last, rivalsPlace()), 0.1f) << "both roll on until it is dark";
    }
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
    Save("duel_start");
    EXPECT_EQ(Profile().GetResource(rival->rate.Id), stake - rival->rate.Amount);
    ASSERT_TRUE(CompetitionRun::Drive());
    ASSERT_TRUE(Appears("RaceWin/Next"));
    GameRun::Wait(2);
    Save("duel_won");
    Press("RaceWin/Next");
    if (Appears("RaceRewardsLeague/Next")) {
        GameRun::Wait(1);
        Save("duel_rewards");
        Press("RaceRewardsLeague/Next");
    }
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_GT(Profile().GetResource("pvp_points"), points);
    EXPECT_EQ(User().Cars[0]->FinishCount, 1) << "the car that he drove has learned";
}

TEST_F(Competing, ASeasonPaysOnEveryBoardOnceItIsOver) {
    GameDateTime::Initialize(DateTime::UtcNow());
    UserProfileExtensions::SetResource(Profile(), "league_rating_points", 77);
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    GameRun::Wait(1);
    GameDateTime::Initialize(DateTime::UtcNow() + TimeSpan{14 * TimeSpan::PerDay});  // the next season
    GameRun::Wait(2);
    ASSERT_GT(SeasonBoards::CountPrizes(), 1);
    User().UpdateEndedSeason = false;  // the backend couldn't keep what was sent
    Press("CompeteButton/Open");
    Save("compete_marked");
    Press("Compete/Leaders");
    ASSERT_TRUE(Appears("LeadersBoard/Window/0"));
    EXPECT_FALSE(Player::Sees("SeasonRewards")) << "the prize is gone, for the place of an older value";
    Press("LeadersBoard/Close");
    Profile().Created = GameDateTime::UtcNow();  // to the backend he is new
    Press("Compete/Leaders");
    ASSERT_TRUE(Appears("LeadersBoard/Window/0"));
    EXPECT_FALSE(Player::Sees("SeasonRewards")) << "the prize is gone, for no place at all";
    Press("LeadersBoard/Close");
    User().UpdateEndedSeason = true;
    auto& waiting = ContextOf<CompeteContext>(Player::Find("CompeteButton"))->Waiting;
    const int before = waiting;
    Press("Compete/Leaders");
    ASSERT_TRUE(Appears("SeasonRewards"));
    GameRun::Wait(0.5f);
    Save("season_prize");
    auto tab = [](int index) { Player::Find("LeadersBoard/Tabs").Child(index).Get<Button>().Press(); };
    Player::Press(Key::Escape);
    ASSERT_TRUE(Appears("LeadersBoard/Window/0"));
    tab(0);
    ASSERT_TRUE(Appears("SeasonRewards")) << "the tab is still marked";
    GameRun::Wait(0.5f);
    TakeSeasonPrizes();
    EXPECT_EQ(waiting, before - 1) << "the hub counts each board's prize";
    ASSERT_TRUE(Appears("LeadersBoard/Window/0"));
    GameRun::Wait(0.5f);
    auto own = ContextOf<LeaderboardRowContext>(Player::Find("LeadersBoard/OwnRow"));
    EXPECT_EQ(own->Place.Get(), "-") << "he hasn't raced in this one yet";
    EXPECT_EQ(own->Value.Get(), "77") << "as in the hub";
    Save("leaders");
    List<int>& cars = Profile().SeasonRecords.CarCogSeasonParticipated;
    cars.clear();  // he left the game when he had his first one, before the hub
    tab(1);
    EXPECT_FALSE(cars.empty());
}

TEST_F(Competing, ASeasonThatEndsIsPaidAtOnceOnTheBoardThatIsOpen) {
    auto nextSeason = [] {
        GameRun::Wait(0.1f);  // the last one has begun
        UserProfileExtensions::SetResource(Profile(), "league_rating_points", 3000);
        NetworkUtils::UpdateTopPlayerSeasonRanks();  // as the hub does after each race
        GameRun::Wait(1);
        GameDateTime::Initialize(Seasons::GetSeasonEndTime() + TimeSpan{2 * TimeSpan::PerSecond});
    };
    nextSeason();
    GameRun::Wait(1);
    Press("CompeteButton/Open");
    Press("Compete/Leaders");
    ASSERT_TRUE(Appears("SeasonRewards"));
    TakeSeasonPrizes();
    ASSERT_TRUE(Appears("LeadersBoard/Window/0"));
    nextSeason();
    ASSERT_TRUE(Appears("SeasonRewards")) << "of the board that he looks at";
    GameRun::Wait(0.5f);
    Save("season_prize_at_once");
}

// From a leaderboard to the cars of others, and back.
TEST_F(Competing, TheCarsOfOthersCanBeLookedAt) {
    Profile().SeasonRecords = {};  // no prize stands before the list
    Press("CompeteButton/Open");
    UserProfileExtensions::SetResource(Profile(), "league_rating_points", 77);
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    Press("Compete/Leaders");
    ASSERT_TRUE(Appears("LeadersBoard/Window/1"));
    GameRun::Wait(0.5f);
    EXPECT_EQ(ContextOf<LeaderboardRowContext>(Player::Find("LeadersBoard/OwnRow"))->Value.Get(), "77");
    auto faces = [] {
        auto* board = Player::Find("LeadersBoard").FindInChildren<LeaderboardDialogController>();
        List<Ptr<Texture>> all;
        for (int entry = LeaderboardDialogController::Own; entry < 30; ++entry) all.push_back(board->AvatarOf(entry));
        return all;
    };
    const auto before = faces();
    for (int i = 0; i + 4 < before.Count(); ++i)
        EXPECT_EQ(std::ranges::count(before.begin() + i, before.begin() + i + 4, before[i]), 1) << "above place " << i;
    auto tab = [](int index) { Player::Find("LeadersBoard/Tabs").Child(index).Get<Button>().Press(); };
    Profile().SeasonRecords.ExperienceSeasonParticipated = {1};
    Player::Press("LeadersBoard/Window/3");
    tab(2);  // before the car is there
    ASSERT_TRUE(Appears("SeasonRewards"));
    GameRun::Wait(0.5f);
    Player::Press(Key::Escape);
    EXPECT_EQ(SeasonBoards::CountPrizes(), 0) << "he has no place there: nothing waits for him";
    Profile().SeasonRecords = {};
    tab(0);
    ASSERT_TRUE(Appears("LeadersBoard/Window/1"));
    GameRun::Wait(0.5f);
    EXPECT_EQ(faces(), before) << "everybody keeps his";
    auto shows = [] { return GameRun::Until([] { return GameRun::IsOn(ScreenType::ShowcaseLeaderboard); }); };
    auto place = []() -> std::string {
        return ContextOf<LeaderboardRowContext>(Player::Find("ShowcaseLeaderboard/Player"))->Place;
    };
    Press("LeadersBoard/Window/3");
    ASSERT_TRUE(shows());
    GameRun::Wait(1);
    Save("another_car");
    EXPECT_EQ(place(), "2");
    EXPECT_FALSE(Player::Sees("ShowcaseLeaderboard/CardSlot")) << "cards are shown of championships only";
    Press("NextCar");
    ASSERT_TRUE(shows());
    EXPECT_EQ(place(), "3");
    for (int i = 0; i < 3; ++i) Press("PrevCar");
    EXPECT_EQ(place(), "100");
    Save("last_car");
    auto cars = std::exchange(GlobalData::Configurations->Cars_dic, {});  // as if others had a later version
    Press("PrevCar");
    ASSERT_TRUE(shows());
    EXPECT_EQ(place(), "99");
    EXPECT_FALSE(CarPlaceShowcaseController::Instance()->Car()) << "one player's car under another's name";
    GlobalData::Configurations->Cars_dic = cars;
    Press("ShowcaseLeaderboard/Back");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_TRUE(Player::Sees("LeadersBoard")) << "it stayed open";
    Save("back_on_the_board");
    EXPECT_TRUE(Player::Sees("LeadersBoard/Look"));
    const CarConfig& better = *GlobalData::Configurations->Cars.back();
    User().Cars.push_back(CarBuilding::ToCarData(better));  // since his entry was sent
    Press("LeadersBoard/OwnRow/Look");
    ASSERT_TRUE(shows());
    EXPECT_TRUE(Player::Reads(LocalizationManager::Get(better.id))) << "another car than his row tells";
    Press("ShowcaseLeaderboard/Back");
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    SeasonAccounts::Follow(User());
    UserProfileExtensions::AddResource(User(), "xp", 1'000'000);
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    tab(2);
    GameRun::Wait(1);
    ASSERT_TRUE(Appears("LeadersBoard/Window/1"));
    EXPECT_FALSE(Player::Sees("LeadersBoard/Look")) << "nobody's car is told on the board of experience";
    auto points = [](const char* row) {
        std::string value = ContextOf<LeaderboardRowContext>(Player::Find(row))->Value;
        std::erase_if(value, [](char letter) { return letter < '0' || letter > '9'; });  // "1 000 371"
        return ParseInt(value);
    };
    EXPECT_GT(points("LeadersBoard/Window/1"), 1'000'000);
    EXPECT_LT(points("LeadersBoard/Window/3"), 1'000'000) << "the second's own ones";
    UserProfileExtensions::AddResource(User(), "xp", 1000);  // a card that he raises in the hub
    tab(0);
    tab(2);
    GameRun::Wait(1);
    ASSERT_TRUE(Appears("LeadersBoard/Window/1"));
    EXPECT_EQ(points("LeadersBoard/Window/1"), points("LeadersBoard/OwnRow")) << "he stands there twice";
    Save("board_without_cars");
    Press("LeadersBoard/ToMap");
    EXPECT_FALSE(Player::Sees("Compete"));

    Press("CompeteButton/Open");
    Press("Compete/Championship");
    Press("ChampionshipTile");
    ASSERT_TRUE(Appears("ChampionshipLeadersBoard/Window/1"));
    GameRun::Wait(0.5f);
    Press("ChampionshipLeadersBoard/Window/1");
    ASSERT_TRUE(shows());
    GameRun::Wait(1);
    Save("car_of_a_championship");
}

TEST_F(Competing, ACardThatRisesTakesFromTheGainsOfTheOthers) {
    for (const char* id : {"engine_DOVAVA_common", "engine_VOVAZ_rare"}) {
        Profile().CarUpgradeCards.push_back(New<CarCardData>());
        Profile().CarUpgradeCards.back()->Id = id;
        Profile().Resources[id] = 50;
    }
    Profile().Resources["silver"] = 100'000;
    auto gains = [] {
        std::string told;
        Player::Find("PvpUCardSelection/Parts").ForAll([&](SceneObject& part) {
            if (part.name == "Gain") told += part.Get<Label>().GetText() + ";";
        });
        return told;
    };
    Press("CompeteButton/Open");
    Press("Compete/Duels");
    EXPECT_TRUE(Appears("RivalTile"));
    Press("RivalTile");
    Press("PvPCarPrepare/Place");
    Press("PvpUCardSelection/Install");
    Press("CardSlot/Full/Card");
    std::string before = gains();
    Press("PvpUCardSelection/Upgrade");
    Press("CarCardInfo/Upgrade");
    Player::Wait(3);
    Press("CarCardInfo/Close");
    std::string after = gains();
    EXPECT_NE(after, before);
    Press("PvpUCardSelection/Close");
    Press("CardSlot/Full/Card");
    EXPECT_EQ(gains(), after) << "as when the list opens";
}

TEST_F(Competing, WhoLooksForAnotherCarForADuelBeginsWithHis) {
    Profile().CarUpgradeCards.push_back(New<CarCardData>());
    Profile().CarUpgradeCards.back()->Id = "engine_DOVAVA_common";
    Press("CompeteButton/Open");
    Press("Compete/Duels");
    ASSERT_TRUE(Appears("RivalTile"));
    User().Cars.push_back(CarBuilding::ToCarData(*GlobalData::Configurations->Cars.back()));  // much better
    Press("RivalTile");
    Press("PvPCarPrepare/Place");
    Press("PvpUCardSelection/Install");
    Press("PvPCarPrepare/Change");
    auto& cars = ContextOf<CompetitionCarSelectionContext>(Player::Find("PvPCarSelection"))->Cars;
    ASSERT_EQ(cars.Count(), 2);
    for (auto& car : cars) EXPECT_EQ(car->IsSelected, car->carData == User().Cars[0]);
    Press("PvPCarSelection/Next");
    EXPECT_TRUE(Player::Sees("PvPCarPrepare/Full")) << "and keeps its cards when he stays with it";
}

// For the eye: every dialog of this subsystem, in both languages, on a wide and on a high screen.
TEST_F(Competing, EveryDialogReadsInBothLanguages) {
    struct {
        int language, width, height;
        const char* name;
    } looks[] = {{LocalizationManager::English, 1280, 720, "_en"},
                 {LocalizationManager::Russian, 1200, 540, "_ru_phone"},
                 {LocalizationManager::Russian, 1024, 768, "_ru_tablet"}};
    for (const char* id : {"engine_DOVAVA_common", "engine_VOVAZ_rare"}) {
        Profile().CarUpgradeCards.push_back(New<CarCardData>());
        Profile().CarUpgradeCards.back()->Id = id;
        Profile().Resources[id] = 50;
    }
    for (auto& one : looks) {
        LocalizationManager::Initialize(one.language);
        Window::Resize(one.width, one.height);
        GameRun::Wait(0.1f);
        look = one.name;
        Save("hub");
        Press("CompeteButton/Open");
        Check("Compete", "compete");
        Press("Compete/Championship");
        Check("ChampionshipDialog", "championships");
        Press("ChampionshipTile");
        EXPECT_TRUE(Appears("ChampionshipLeadersBoard/Window/0"));
        GameRun::Wait(0.5f);
        Check("ChampionshipLeadersBoard", "championship_leaders");
        Press("ChampionshipLeadersBoard/Next");
        Check("ChampionshipCarSelection", "championship_car");
        Press("ChampionshipCarSelection/Next");
        Check("ChampionshipCarPrepare", "championship_prepare");
        Press("ChampionshipCarPrepare/Close");
        for (std::string dialog : {"ChampionshipCarSelection", "ChampionshipLeadersBoard", "ChampionshipDialog"})
            if (Player::Sees(dialog)) Press(dialog + "/Close");
        Press("Compete/Duels");
        EXPECT_TRUE(Appears("RivalTile"));
        GameRun::Wait(1);
        Check("PvPrivals", "duels");
        EXPECT_EQ(Player::Find("PvPrivals/Time/Value").Get<Label>().GetText().substr(0, 6), "00:00:");
        Press("RivalTile");
        Check("PvPCarPrepare", "duel_prepare");
        Press("PvPCarPrepare/Place");
        Check("PvpUCardSelection", "duel_card");
        EXPECT_TRUE(Player::Sees("PvpUCardSelection/Most")) << "why the rating turns red";
        Press("PvpUCardSelection/Install");
        Check("PvPCarPrepare", "duel_prepared");
        Press("PvPCarPrepare/Close");
        Press("PvPrivals/Close");
        Profile().SeasonRecords = {};  // no prize stands before the list
        Press("Compete/Leaders");
        EXPECT_TRUE(Appears("LeadersBoard/Window/0"));
        GameRun::Wait(0.5f);
        Check("LeadersBoard", "leaders");
        Press("LeadersBoard/Close");
        Press("Compete/Duels");
        Press("RivalTile");
        Press("PvPCarPrepare/Place");
        Press("PvpUCardSelection/ToMap");
        EXPECT_FALSE(Player::Sees("Compete")) << "the house leads to the hub";
    }
}
