#include <gtest/gtest.h>

#include <algorithm>
#include <ctime>
#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/core/Guard.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/files/Resources.h"
#include "engine/files/SafeFile.h"
#include "engine/scene/Loop.h"
#include "engine/sound/AudioListener.h"
#include "game/backend/Parameters.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/Storage.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/race/RaceController.h"
#include "game/rules/CarUtils.h"
#include "game/rules/SeasonBoards.h"
#include "game/rules/Seasons.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/start/ApplicationManager.h"
#include "game/styling/StylingScreen.h"
#include "game/ui/SplashScreenController.h"
#include "tests/support/Backend.h"
#include "tests/support/GameRun.h"
#include "tests/support/Player.h"
#include "tests/support/Saves.h"

using namespace Engine;
using namespace Game;

namespace {

class OnlineStart : public testing::Test {
protected:
    void SetUp() override {
        ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
        auto* network = NetworkManager::Instance();
        network->urlDebug = network->urlRelease = backend.Url();
        network->timeoutSeconds = 20;  // a busy machine is no fault of the server
        auto shipped = Resources::Find(ResourceKind::Data, GlobalSettings::PATH_CONFIG_INBUILD);
        FromJson(SecurityUtils::DecryptConfiguration(Resources::Read(*shipped), GlobalSettings::Keys().Configuration),
                 document);
        backend.Set("game_version", std::to_string(GlobalData::ClientVersion));
        Offer(7);
        NetworkManager::Instance()->isOnline = true;
    }
    void Offer(int version) {
        for (auto& constant : document.Constants)
            if (constant->id == "configurationVersion") constant->value = std::to_string(version);
        backend.OfferConfiguration(ToJson(document), version);
    }
    bool Arrives() {
        return run.Until(
            [this] {
                return GameRun::IsOn(ScreenType::Map) && ApplicationManager::Instance()->configVersion >= wanted;
            },
            60);
    }
    int Loaded() const {  // how often a configuration was asked for
        return static_cast<int>(std::ranges::count_if(
            backend.Received(), [](auto& message) { return message.text.find("\"config_1\"") != message.text.npos; }));
    }
    static int Silver() { return Profile().GetResource("silver"); }
    Backend backend;
    GameRun run;
    Configurations document;
    int wanted = 7;
};

TEST_F(OnlineStart, TakesTheServersConfigurationAndKeepsIt) {
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(Arrives());
    EXPECT_EQ(ApplicationManager::Instance()->configVersion, 7);
    const int loaded = Loaded();
    EXPECT_GT(loaded, 0);
    ApplicationManager::Instance()->LoadGame();
    run.Wait(1);
    ASSERT_TRUE(Arrives());
    EXPECT_EQ(Loaded(), loaded) << "the configuration was loaded again";

    // Back from the background: a newer one is out, and the game loads it.
    Offer(8);
    wanted = 8;
    Loop::Pause(true);
    Loop::Pause(false);
    Loop::Pause(false);  // twice, as some systems tell it
    ASSERT_TRUE(Arrives());
}

TEST_F(OnlineStart, AsksAgainBehindItsDialogs) {
    Backend::SetNetwork(false);
    backend.Next("GetGameParamsRequest", {.status = 1, .error = "busy"});
    GlobalData::Configurations = nullptr;  // the first start
    LocalizationManager::ClearCache();
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(run.Until([] { return Player::Sees("ErrorInternetDisabled"); }));
    EXPECT_TRUE(Player::Reads("Try again")) << "no configuration has its texts yet";
    Backend::SetNetwork(true);
    Player::Press("ErrorInternetDisabled/Ok");
    ASSERT_TRUE(run.Until([] { return Player::Sees("ErrorServerTimeout"); }));
    Player::Press("ErrorServerTimeout/Ok");
    EXPECT_TRUE(Arrives());
}

// Whatever lies in the cache or comes from the server, the player gets to the game behind a dialog or two, with all
// that was earned.
TEST_F(OnlineStart, GetsPastDamagedConfigurationsAndReplies) {
    int saved = Silver();
    const std::string& cache = GlobalSettings::PATH_CONFIG_LOADED;
    std::string good = SecurityUtils::EncryptConfiguration(ToJson(document)),
                foreign = SecurityUtils::EncryptConfiguration("{}"), flipped = good;
    flipped[flipped.size() / 2] ^= 1;
    bool isAskedForHisProgress = false;
    auto arrives = [&](const std::string& what) {
        GlobalData::Configurations = nullptr;
        ApplicationManager::Instance()->configVersion = 0;
        ApplicationManager::Instance()->LoadGame();
        EXPECT_TRUE(run.Until(
            [&] {
                isAskedForHisProgress |= Player::Sees("Error/Offer");
                for (const char* dialog : {"Error", "ErrorServerTimeout"})
                    if (Player::Sees(dialog)) {
                        Player::Press(std::string(dialog) + "/Ok");
                        break;  // the other one may lie below
                    }
                return GameRun::IsOn(ScreenType::Map) && ApplicationManager::Instance()->configVersion == 7;
            },
            600))
            << what;
        EXPECT_EQ(Silver(), saved) << what;
        EXPECT_EQ(ReadWhole(cache).value_or(""), good) << what;
    };
    Log::SetPrinting(false);
    for (const std::string& text : {good.substr(0, good.size() / 2), foreign}) {
        std::ofstream(cache, std::ios::binary) << text;
        arrives("cached: " + text.substr(0, 40));
    }
    auto reply = [](const std::string& text) { return R"({"@status": 0, "params": {"config_1": ")" + text + "\"}}"; };
    struct {
        const char* asked;
        std::string text;
    } replies[] = {{"versions", "damaged"},
                   {"versions", "{}"},
                   {"versions", R"({"@timestamp": 1, "@status": 0, "params": {"game_version": "1", "config_key_1": "",
                                    "config_version_1": "abc"}})"},
                   {"configuration", "damaged"},
                   {"configuration", reply(flipped)},
                   {"configuration", reply(foreign)}};
    for (auto& [asked, text] : replies) {
        std::filesystem::remove(cache);
        if (asked == std::string("configuration")) backend.Next("GetGameParamsRequest", {});
        backend.Next("GetGameParamsRequest", {.text = text});
        arrives(asked + (": " + text.substr(0, 80)));
    }
    Log::SetPrinting(true);
    EXPECT_FALSE(isAskedForHisProgress) << "for a fault of the server";
}

TEST_F(OnlineStart, BrokenRulesAreLeftBehindWithTheirFault) {
    auto cars = std::exchange(document.Cars, {});
    Offer(8);
    Log::SetPrinting(false);
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(run.Until([] { return Player::Sees("Error"); }, 60));
    Log::SetPrinting(true);
    document.Cars = cars;
    Offer(7);
    Player::Press("Error/Ok");
    EXPECT_TRUE(Arrives());
    EXPECT_EQ(ApplicationManager::Instance()->configVersion, 7);
}

// A season's prizes are paid by the last values that the server has.
TEST_F(OnlineStart, TheHubDoesntWaitForItsUploadsAndRepeatsWhatFailed) {
    NetworkManager::Instance()->timeoutSeconds = 20;
    User().Cars = {CarUtils::GenerateCar("aurelle_wren")};
    for (const char* id : {"league_rating_points", "xp"}) UserProfileExtensions::SetResource(Profile(), id, 10);
    Profile().SeasonRecords = {};  // a new season
    ASSERT_TRUE(GlobalData::SaveProfile());
    auto boards = [&] {  // of the uploads so far
        std::vector<std::string> boards;
        for (auto& message : backend.Received())
            if (message.type == "UpdateChampionshipRequest")
                boards.push_back(nlohmann::json::parse(message.text)["id"]);
        return boards;
    };
    auto areSent = [&](size_t count) { return Backend::Play([&] { return boards().size() == count; }); };
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Map); }, 60));
    ASSERT_TRUE(areSent(3));
    std::string types = backend.Types();
    EXPECT_GT(types.find("UpdateChampionshipRequest"), types.rfind("GetGameParamsRequest"));

    int season = Seasons::GetSeasonNumber(GameDateTime::UtcNow());
    auto& accounts = Profile().SeasonRecords.Accounts;
    auto end = [&](int one) {
        accounts.insert(accounts.begin(), SeasonAccountData{.Season = one});
        for (auto& board : SeasonBoards::All()) accounts[0].Values[board.rewards] = 10;
        User().UpdateEndedSeason = true;
    };
    end(season - 1);
    for (auto& board : SeasonBoards::All()) User().*board.isChanged = true;
    for (int status : {1, 0, 0, 0, 0, 1}) backend.Next("UpdateChampionshipRequest", {.status = status});
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    ASSERT_TRUE(areSent(12));
    EXPECT_TRUE(Backend::Play([&] { return accounts[0].Values.size() == 1 && User().UpdateLeaguePRank; }));
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    ASSERT_TRUE(areSent(14));
    EXPECT_EQ(boards()[12], Seasons::GetLeaguePointsTopId(season - 1));
    EXPECT_EQ(boards()[13], Seasons::GetLeaguePointsTopId(season));
    EXPECT_TRUE(Backend::Play([&] { return accounts[0].Values.empty(); }));

    end(season - 2);
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    EXPECT_FALSE(Backend::Play([&] { return boards().size() > 14; }, 1)) << "the server takes no more for that season";
}

TEST_F(OnlineStart, OthersSeeHisNewFlagAtOnceAndWithTheNextStartWhatWasNeverSent) {
    auto isSent = [&](const std::string& text) {
        return Backend::Play([&] {
            return std::ranges::any_of(backend.Received(), [&](auto& message) {
                return message.type == "UpdateChampionshipRequest" && message.text.find(text) != message.text.npos;
            });
        });
    };
    Profile().SeasonRecords = {};  // a new season, in which his car is sent by itself
    ASSERT_TRUE(GlobalData::SaveProfile());
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(Arrives());
    ASSERT_TRUE(isSent("car_cog_season"));
    Player::Press("Tabs/Profile");
    Player::Wait(0.5f);
    Player::Press("UserProfile/Flag");
    Player::Wait(0.5f);
    Player::Find("Avatars/Grid").Children()[1]->name = "Another";
    Player::Press("Grid/Another");
    EXPECT_TRUE(isSent(R"(flag\":\")" + Profile().Flag));

    Profile().Nickname = "Annabel";  // while the server was off
    ASSERT_TRUE(GlobalData::SaveProfile());
    ApplicationManager::Instance()->LoadGame();
    EXPECT_TRUE(isSent("Annabel"));
}

TEST_F(OnlineStart, ComesBackBehindItsDialogsToWhereThePlayerWas) {
    auto dialog = [&](const std::string& name) { return run.Until([&] { return Player::Sees(name); }); };
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(Arrives());
    UserProfileExtensions::AddResource(User(), "silver", 1000);
    int earned = Silver();
    Time::SetScale(0);  // a paused race
    Backend::SetNetwork(false);
    Loop::Pause(true);
    Loop::Pause(false);
    ASSERT_TRUE(dialog("ErrorInternetDisabled"));
    Loop::Pause(true);  // away again before the dialog is answered
    Loop::Pause(false);
    Backend::SetNetwork(true);
    backend.Next("GetGameParamsRequest", {.isSilent = true});
    float patience = std::exchange(NetworkManager::Instance()->timeoutSeconds, 1.f);
    Player::Press("ErrorInternetDisabled/Ok");
    ASSERT_TRUE(dialog("ErrorServerTimeout"));
    NetworkManager::Instance()->timeoutSeconds = patience;
    Player::Press("ErrorServerTimeout/Ok");
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_FALSE(Player::Sees("ErrorInternetDisabled") || Player::Sees("ErrorServerTimeout"));
    EXPECT_TRUE(UiController::Instance()->GetCurrentScreen()->IsEnabled());
    EXPECT_EQ(Time::Scale(), 0) << "the race is still paused";
    EXPECT_EQ(Silver(), earned);

    // A screen that shows its car by itself comes back as well.
    Time::SetScale(1);
    UiController::Instance()->StartTask(StylingScreen::Open(CarUtils::GenerateCar("aurelle_wren")));
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Style); }));
    Loop::Pause(true);
    Loop::Pause(false);
    ASSERT_TRUE(run.Until([] { return SplashScreenController::Instance()->IsActive(); }));
    EXPECT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Style); }));

    backend.Set("game_version", "99999999");
    Loop::Pause(true);
    Loop::Pause(false);
    ASSERT_TRUE(dialog("ErrorClientIsOutdated"));
    Player::Press("ErrorClientIsOutdated/Ok");
    EXPECT_TRUE(run.Until([] { return Loop::Quitting(); }, 2));
}

TEST_F(OnlineStart, ARaceThatTheGameItselfEndsIsNotLost) {
    constexpr int Points = 500;
    User().Cars = {CarUtils::GenerateCar("aurelle_wren")};
    Profile().ActiveCarModel = "aurelle_wren";
    Profile().TutorialProgress = TutorialStage::COMPLETED;
    Profile().SeriesCrowdRaces.Wins = 3;
    Profile().SeriesDragRaces = {.Wins = 3, .ResetWins = true};  // lost before
    UserProfileExtensions::AddResource(User(), ResourceIdConstants::LEAGUE_RATING_POINTS, Points);
    ASSERT_TRUE(GlobalData::SaveProfile());
    ApplicationManager::Instance()->LoadGame();
    auto isInHub = [] { return GameRun::IsOn(ScreenType::Map); };
    ASSERT_TRUE(run.Until(isInHub, 60));
    for (bool isFault : {true, false}) {
        SCOPED_TRACE(isFault ? "a fault" : "a newer configuration");
        Player::Press("Start/Race");
        ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Race); }, 60));
        run.Wait(1.5f);
        RaceController::Instance()->RaceData()->Goal = {RaceGoalType::TimeLimit, {{0, 1}}};  // lost a second later
        RaceController::Instance()->SetPhase(RacePhase::Go);
        if (isFault) {
            Log::SetPrinting(false);
            Guard([] { throw std::runtime_error("a slip in a handler"); });
            run.Wait(8);
            Log::SetPrinting(true);
            Player::Press("Error/Ok");
        } else {
            Offer(8);
            Loop::Pause(true);
            Loop::Pause(false);
            ASSERT_TRUE(run.Until([] { return ApplicationManager::Instance()->configVersion == 8; }, 60));
        }
        ASSERT_TRUE(run.Until(isInHub, 60));
        EXPECT_FALSE(AudioListener::IsPaused()) << "as the race was";
        EXPECT_EQ(Profile().SeriesCrowdRaces.Wins, 3);
        EXPECT_EQ(Profile().SeriesDragRaces.Wins, 0);
        EXPECT_EQ(UserProfileExtensions::GetResource(User(), ResourceIdConstants::LEAGUE_RATING_POINTS), Points);
    }

    auto lookAwayInTheLastMoment = [&] {  // before the race opens
        const size_t answered = backend.Received().size();
        backend.Next("GetGameParamsRequest", {.delay = 1});
        Player::Press("Start/Race");
        ASSERT_TRUE(run.Until([&] { return backend.Received().size() > answered; }, 60));
        Loop::Pause(true);
        Loop::Pause(false);
    };
    Offer(9);
    lookAwayInTheLastMoment();
    bool isBuilt = false;
    auto isRenewed = [&] {
        isBuilt |= RaceController::IsInstantiated();
        return ApplicationManager::Instance()->configVersion == 9 && isInHub();
    };
    ASSERT_TRUE(run.Until(isRenewed, 60));
    EXPECT_FALSE(isBuilt) << "the race drives on below the message";
    EXPECT_EQ(Profile().SeriesCrowdRaces.Wins, 3);

    lookAwayInTheLastMoment();
    backend.Next("GetGameParamsRequest", {.status = 1});
    ASSERT_TRUE(run.Until([] { return Player::Sees("ErrorServerTimeout"); }, 60));
    run.Wait(5);
    EXPECT_FALSE(RaceController::IsInstantiated()) << "the race drives on below the message";
    Player::Press("ErrorServerTimeout/Ok");
    bool isSeenEarly = false;
    auto isInRace = [&] {
        const bool isBuilt = RaceController::IsInstantiated() && RaceController::Instance()->Phase() > RacePhase::Init;
        isSeenEarly |= !isBuilt && !SplashScreenController::Instance()->IsActive();
        return GameRun::IsOn(ScreenType::Race);
    };
    ASSERT_TRUE(run.Until(isInRace, 60));
    EXPECT_FALSE(isSeenEarly);
    backend.Set("game_version", "99999999");
    Loop::Pause(true);
    Loop::Pause(false);
    ASSERT_TRUE(run.Until([] { return Player::Sees("ErrorClientIsOutdated"); }));
    SeriesUtils::Validate();  // as the next start does
    EXPECT_EQ(Profile().SeriesCrowdRaces.Wins, 3) << "an old game";
}

TEST_F(OnlineStart, AFaultTakesTheMessageOfTheReloadAway) {
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(Arrives());
    Offer(8);
    wanted = 8;
    Loop::Pause(true);
    Loop::Pause(false);
    ASSERT_TRUE(run.Until([] { return Player::Sees("ErrorConfigIsOutdated"); }));
    Log::SetPrinting(false);
    Guard([] { throw std::runtime_error("a slip in a handler"); });
    Log::SetPrinting(true);
    run.Wait(0.1f);
    Loop::Pause(true);
    Loop::Pause(false);
    run.Wait(1);
    EXPECT_FALSE(Player::Sees("ErrorConfigIsOutdated")) << "it has no button";
    Player::Press("Error/Ok");
    EXPECT_TRUE(Arrives());
}

TEST_F(OnlineStart, PlaysOnAFullDisk) {
    FullDisk disk(0);
    ApplicationManager::Instance()->LoadGame();
    run.Until([this] {
        if (Player::Sees("Error")) Player::Press("Error/Ok");
        return GameRun::IsOn(ScreenType::Map) && ApplicationManager::Instance()->configVersion == wanted;
    });
    EXPECT_EQ(ApplicationManager::Instance()->configVersion, wanted);
    EXPECT_TRUE(GameRun::IsOn(ScreenType::Map));
}

TEST_F(OnlineStart, EndsWhenTheServerSendsAnotherConfigurationThanItOffers) {
    backend.Set("config_version_1", "8");
    ApplicationManager::Instance()->LoadGame();
    EXPECT_TRUE(run.Until([] { return Loop::Quitting(); }));
}

// What the program "backend" offers.
TEST_F(OnlineStart, OtherRulesReachWhoHasPlayedBeforeAndCanBeTakenBack) {
    const std::string players = GameRun::Folder() + "players.db";
    auto load = [&] {
        auto parameters = BackendParameters(players);
        for (auto& [name, value] : parameters) backend.Set(name, value);
        wanted = std::stoi(parameters["config_version_1"]);
        ApplicationManager::Instance()->LoadGame();
        run.Wait(1);
        ASSERT_TRUE(Arrives());
    };
    load();
    EXPECT_GE(wanted, std::time(nullptr) / 60 - 1) << "more than before the server has lost its files";
    const int loaded = Loaded();
    load();
    EXPECT_EQ(Loaded(), loaded) << "the same rules were loaded again";
    std::filesystem::copy_file(players, players + ".copy");

    const auto roots = Resources::Roots();
    const std::string made = GameRun::Folder() + "made", file = made + "/Configs/Config.txt";
    const int before = GlobalData::Configurations->Levels[1]->minExp;
    document.Levels[1]->minExp = before + 1;
    std::filesystem::create_directories(made + "/Configs");
    std::ofstream(file) << SecurityUtils::EncryptConfiguration(ToJson(document));
    for (bool isOldCopy : {false, true}) {
        Resources::SetRoots({roots[0], made, roots[1]});
        load();
        Resources::SetRoots(roots);
        EXPECT_EQ(GlobalData::Configurations->Levels[1]->minExp, before + 1);
        if (isOldCopy) std::filesystem::rename(players + ".copy", players);
        load();
        EXPECT_EQ(GlobalData::Configurations->Levels[1]->minExp, before) << isOldCopy;
    }
}

TEST_F(OnlineStart, TheProgramBackendSendsOlderGamesAwayAndNoOthers) {
    for (auto& [name, value] : BackendParameters(GameRun::Folder() + "players.db")) backend.Set(name, value);
    const int own = GlobalData::ClientVersion;
    for (int version : {own, own + 1}) {
        GlobalData::ClientVersion = version;
        ApplicationManager::Instance()->LoadGame();
        run.Wait(1);
        EXPECT_TRUE(Arrives()) << version;
    }
    GlobalData::ClientVersion = own - 1;
    ApplicationManager::Instance()->LoadGame();
    EXPECT_TRUE(run.Until([] { return Player::Sees("ErrorClientIsOutdated"); }));
}

TEST_F(OnlineStart, SendsAnOldClientToTheStoreAndEnds) {
    backend.Set("game_version", "99999999");
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(run.Until([] { return Player::Sees("ErrorClientIsOutdated"); }));
    EXPECT_FALSE(Loop::Quitting());
    Player::Press("ErrorClientIsOutdated/Ok");
    EXPECT_TRUE(run.Until([] { return Loop::Quitting(); }, 2));
}

}  // namespace
