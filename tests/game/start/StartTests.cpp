#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <nlohmann/json.hpp>

#include "engine/core/Caches.h"
#include "engine/core/Guard.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/draw/Window.h"
#include "engine/files/Crypto.h"
#include "engine/files/DataFolder.h"
#include "engine/files/Resources.h"
#include "engine/files/SafeFile.h"
#include "engine/scene/Loop.h"
#include "game/backend/Parameters.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/data/SecurityUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/Storage.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/race/RaceController.h"
#include "game/rules/CarUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/SeasonBoards.h"
#include "game/rules/Seasons.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/start/ApplicationManager.h"
#include "game/styling/StylingScreen.h"
#include "game/ui/ErrorDialogController.h"
#include "game/ui/SplashScreenController.h"
#include "tests/support/Backend.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"
#include "tests/support/Saves.h"

using namespace Engine;
using namespace Game;

namespace {

int Silver() { return UserProfileExtensions::GetResource(User(), "silver"); }
void Earn(int silver) { UserProfileExtensions::AddResource(User(), "silver", silver); }

int Dialogs(const std::string& name) {
    int count = 0;
    for (auto* dialog : Scenes::FindAll<DialogController>()) count += dialog->Name() == name;
    return count;
}

TEST(Start, MakesAProfileOnceAndFindsItAgain) {
    int first = 0;
    std::string created;
    {
        GameRun run;
        ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
        Ptr<UserData> fresh = ApplicationManager::CreateProfile();
        for (auto& row : GlobalData::Configurations->ResourcesDefault)
            EXPECT_EQ(UserProfileExtensions::GetResource(*fresh, row->id), row->amount) << row->id;
        EXPECT_EQ(Profile().LastGameClientVersion, GlobalData::ClientVersion);
        Earn(7);
        first = Silver();
        Loop::Quit();  // saves before it ends
    }
    GameRun again(GameRun::Data::Kept);
    ASSERT_TRUE(again.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    EXPECT_EQ(Silver(), first);
}

// A save that players of the first version have on their devices: two races driven, a crate opened.
TEST(Start, AnOlderSaveIsGoneOnWith) {
    std::filesystem::remove_all(GameRun::Folder());
    std::filesystem::create_directories(GameRun::Folder());
    std::filesystem::copy(SOURCE_FOLDER "/tests/content/Saves/two-races.save", GameRun::Folder() + "profile.save");
    GameRun run(GameRun::Data::Kept);
    ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Map); }));
    const UserData& user = User();
    EXPECT_EQ(user.UserProfileData->TutorialProgress, TutorialStage::COMPLETED);
    EXPECT_EQ(user.Cars.Count(), 1);
    EXPECT_EQ(user.UserProfileData->CarUpgradeCards.Count(), 4);
    EXPECT_EQ(Silver(), 530);
    EXPECT_EQ(UserProfileExtensions::GetResource(user, ResourceIdConstants::LEAGUE_RATING_POINTS), 118);
    EXPECT_EQ(user.UserProfileData->LastGameClientVersion, GlobalData::ClientVersion);
}

// Pictures, roads and music are read on other threads until somebody needs them.
TEST(Start, ARaceCanBeAskedForInTheFirstFrameOfTheHub) {
    std::filesystem::remove_all(GameRun::Folder());
    std::filesystem::create_directories(GameRun::Folder());
    std::filesystem::copy(SOURCE_FOLDER "/tests/content/Saves/two-races.save", GameRun::Folder() + "profile.save");
    Caches::KeepAll(false);
    Caches::ForgetUnused();
    std::string told;
    int callback = Log::AddCallback([&](auto& text, auto&, Log::Type type) {
        if (type != Log::Type::Log) told += text + "\n";
    });
    {
        GameRun run(GameRun::Data::Kept);
        while (!GameRun::IsOn(ScreenType::Map)) Loop::Advance(0.1f);
        Player::Press("Race");
        ASSERT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::Race); }));
        EXPECT_FALSE(RaceController::Instance()->BotCars().empty());
    }
    Caches::KeepAll(true);
    Log::RemoveCallback(callback);
    EXPECT_EQ(told, "");
}

TEST(Start, KeepsAnUnreadableProfileUnderAnotherName) {
    {
        GameRun run;
        run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); });
    }
    for (const char* name : {"profile.save", "profile.save.backup"})
        std::ofstream(GameRun::Folder() + name) << "damaged";
    Log::SetPrinting(false);
    GameRun again(GameRun::Data::Kept);
    EXPECT_TRUE(again.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    Log::SetPrinting(true);
    EXPECT_TRUE(std::filesystem::exists(GameRun::Folder() + "profile.save.unreadable"));
    EXPECT_TRUE(std::filesystem::exists(GameRun::Folder() + "settings"));
}

TEST(Start, WaitsForTheGameThatWasJustLeft) {
    std::filesystem::remove_all(GameRun::Folder());
    std::filesystem::create_directories(GameRun::Folder());
    DataFolder::Set(GameRun::Folder() + "elsewhere");
    ASSERT_TRUE(DataFolder::Claim());  // so that this process lets go of the usual folder
    int old = open(GameRun::Folder().c_str(), O_RDONLY | O_DIRECTORY);
    ASSERT_EQ(flock(old, LOCK_EX), 0);
    GameRun run(GameRun::Data::Kept);
    for (int i = 0; i < 10; ++i) Loop::Advance(0.1f);
    close(old);
    EXPECT_TRUE(GameRun::Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
}

TEST(Start, BeginsAgainOnceThereIsAPlaceForItsFiles) {
    GameRun run;
    DataFolder::Set("");
    setenv("FOUR_LANES_WEST_DATA", "/dev/null/folder", 1);
    Log::SetPrinting(false);
    ASSERT_TRUE(run.Until([] { return Player::Sees("Error"); }));
    Log::SetPrinting(true);
    setenv("FOUR_LANES_WEST_DATA", GameRun::Folder().c_str(), 1);
    Player::Press("Error/Ok");
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    EXPECT_TRUE(std::filesystem::exists(GameRun::Folder() + "settings"));
    EXPECT_TRUE(std::filesystem::exists(GameRun::Folder() + "profile.save"));
    unsetenv("FOUR_LANES_WEST_DATA");
}

TEST(Start, ANewCarOutlivesTheNextFault) {
    GameRun run;
    ASSERT_TRUE(GameRun::ToHub());
    Log::SetPrinting(false);
    Guard([] { throw std::runtime_error("a slip in a handler"); });
    Log::SetPrinting(true);
    run.Wait(0.1f);
    Player::Press("Error/Ok");
    EXPECT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Map); }));
}

TEST(Start, AFaultOpensOneDialogAndItsEndReloadsTheLastSave) {
    GameRun run;
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    int saved = Silver();
    Earn(1000);  // never saved
    Log::SetPrinting(false);
    Time::SetScale(0);  // as in a paused race
    Guard([] { throw std::runtime_error("a slip in a handler"); });
    run.Wait(0.5f);
    Guard([] { throw std::runtime_error("another one"); });
    run.Wait(0.5f);
    Log::SetPrinting(true);
    EXPECT_EQ(Dialogs("Error"), 1);
    Player::Press("SwitchView");
    EXPECT_TRUE(Player::Reads("a slip in a handler"));
    Player::Press("Error/Ok");
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    EXPECT_EQ(Silver(), saved);
    EXPECT_EQ(Time::Scale(), 1);
}

// Another save wouldn't help.
TEST(Start, ADamagedInstallationAsksNobodyForHisProgress) {
    auto isThere = [] { return GameRun::IsOn(ScreenType::CarClaim); };
    {
        GameRun run;
        ASSERT_TRUE(run.Until(isThere));
    }
    const auto roots = Resources::Roots();
    const std::string made = GameRun::Folder() + "made", file = made + "/wren.glb";
    std::filesystem::create_directories(made);
    std::ofstream(file) << "a modem";
    Resources::SetRoots({roots[0], made, roots[1]});
    Log::SetPrinting(false);
    {
        GameRun run(GameRun::Data::Kept);
        struct {
            const char* listed;
            bool isNamed, isOffered;
        } faults[] = {{"a model", false, false}, {"a model", true, false}, {"a modem", false, true}};
        for (auto& [listed, isNamed, isOffered] : faults) {
            std::ofstream(made + "/files") << "7 " << Md5(listed) << " wren.glb\n";
            ASSERT_TRUE(run.Until(isThere));
            Guard([] { throw std::runtime_error("a slip in a handler"); });
            ASSERT_TRUE(run.Until([] { return Player::Sees("Error/Ok"); }));
            GameRun::Wait(0.5f);
            std::string message = ContextOf<ErrorDialogContext>(Player::Find("Error"))->Message;
            EXPECT_EQ(message.find(file) != message.npos, isNamed) << message;
            EXPECT_EQ(Player::Sees("Error/Offer"), isOffered) << message;
            if (isNamed) Looks::Save("start/damaged_file");
            Player::Press("Error/Ok");
        }
        EXPECT_TRUE(run.Until(isThere));
    }
    Log::SetPrinting(true);
    Resources::SetRoots(roots);
}

TEST(Start, WhoComesBackLearnsThatTheDiskWasFull) {
    GameRun run;
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    FullDisk full(100);
    Loop::Pause(true);
    Loop::Pause(false);
    run.Wait(0.5f);
    EXPECT_EQ(Dialogs("Error"), 1);
    Loop::Quit();  // fails again, and still ends the game
    EXPECT_TRUE(Loop::Quitting());
}

TEST(Start, AChangeIsSavedWithinSecondsAndAtOnceAtEveryFifthTransition) {
    GameRun run;
    Window::Resize(160, 90);  // much quicker
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    run.Wait(3);
    auto written = [] { return std::filesystem::last_write_time(GameRun::Folder() + "profile.save"); };
    auto isWrittenAfter = [&](auto time) { return run.Until([&] { return written() != time; }, 3); };
    auto savesAtOnce = [&](bool changed) {
        auto before = written();
        for (int i = 0; changed && i < 3; ++i) SaveGame();
        Started<> shown = SplashScreenController::Instance()->ShowByType(SplashScreenType::BLACK);
        // A busy machine shall not need more frames, or the save that follows in a second would come meanwhile.
        run.Until([&] { return Tasks::FinishThreads(), shown.Done(); });
        auto after = written();
        SplashScreenController::Instance()->Hide();
        EXPECT_EQ(isWrittenAfter(after), changed);
        return after != before;
    };
    for (int i = 0; i < 5 && !savesAtOnce(true); ++i) continue;  // the start may have counted some
    EXPECT_FALSE(savesAtOnce(false));
    for (int i = 0; i < 4; ++i) EXPECT_FALSE(savesAtOnce(true));
    EXPECT_TRUE(savesAtOnce(true));
}

struct Slip {
    void Throw() { throw std::runtime_error("a slip in a listener"); }
};

TEST(Start, AFaultInAPurchaseLeavesThePlayerBothPriceAndGoodsOrNeither) {
    for (bool quits : {false, true}) {
        SCOPED_TRACE(quits ? "leaves the game at the error dialog" : "goes on");
        auto run = std::make_unique<GameRun>();
        ASSERT_TRUE(GameRun::ToHub());
        ApplicationManager::Instance()->saveSignalCount = 1;  // every overlay would save
        auto owned = [] {
            CarData& car = *User().Cars[0];
            std::string blueprint = ConfigurationsExtensions::GetStockConfiguration(car)->blueprintId;
            return std::tuple(car.Stars, Silver(), UserProfileExtensions::GetResource(User(), blueprint));
        };
        CarData& car = *User().Cars[0];
        UpgradeRules::StarStep step = UpgradeRules::GetNextStar(car).value();
        UserProfileExtensions::AddResource(User(), step.price);
        UserProfileExtensions::AddResource(User(), ConfigurationsExtensions::GetStockConfiguration(car)->blueprintId,
                                           step.blueprints);
        ASSERT_TRUE(GlobalData::SaveProfile());
        auto before = owned();

        Slip slip;
        Log::SetPrinting(false);
        EventManager::AddEventListener(ProfileResourcesChangedEvent::ID, {&slip, &Slip::Throw});
        Guard([&] { UpgradeRules::AddStar(car); });
        EventManager::RemoveEventListener(ProfileResourcesChangedEvent::ID, {&slip, &Slip::Throw});
        EXPECT_NE(owned(), before) << "half done";
        run->Wait(2);
        Log::SetPrinting(true);
        if (quits) {
            Loop::Quit();
            run.reset();
            run = std::make_unique<GameRun>(GameRun::Data::Kept);
        } else
            Player::Press("Error/Ok");
        ASSERT_TRUE(run->Until([] { return GameRun::IsOn(ScreenType::Map); }));
        EXPECT_EQ(owned(), before);
    }
}

TEST(Start, AnotherOverlayDropsTheOutdatedTransition) {
    GameRun run;
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    auto* splash = SplashScreenController::Instance();
    bool wentOn = false;
    auto transition = [&]() -> Task<> {
        co_await splash->ShowByType(SplashScreenType::DEFAULT);
        wentOn = true;
    };
    ApplicationManager::Instance()->StartTask(transition);
    EXPECT_TRUE(splash->ShowByType(SplashScreenType::BLACK).Done()) << "one is up already";
    splash->ShowByType(SplashScreenType::BLACK, true);
    run.Wait(1);
    EXPECT_FALSE(wentOn);
    EXPECT_EQ(splash->Object().ChildCount(), 1);
    splash->ShowByType(SplashScreenType::DEFAULT, true);
    splash->Hide();  // while both are up
    run.Wait(1);
    EXPECT_FALSE(splash->IsActive());
    EXPECT_EQ(splash->Object().ChildCount(), 0);
}

TEST(Start, ACoverWhoseTransitionIsGoneGoesByItself) {
    GameRun run;
    ASSERT_TRUE(GameRun::ToHub());
    auto* splash = SplashScreenController::Instance();
    Player::Press("NavigationPanel/Missions");
    run.Wait(1);
    Player::Press("QuestMissions/ToContracts");
    ASSERT_TRUE(splash->IsActive());
    Player::Find("QuestMissions").Get<DialogController>().Terminate();
    EXPECT_TRUE(run.Until([&] { return !splash->IsActive(); }, 1));

    splash->ShowByType(SplashScreenType::BLACK);  // whatever else went wrong
    Log::SetPrinting(false);
    EXPECT_TRUE(run.Until([&] { return !splash->IsActive(); }, 10));
    Log::SetPrinting(true);
    EXPECT_TRUE(GameRun::IsOn(ScreenType::Map));
}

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
                return GameRun::IsOn(ScreenType::CarClaim) && ApplicationManager::Instance()->configVersion >= wanted;
            },
            60);
    }
    Backend backend;
    GameRun run;
    Configurations document;
    int wanted = 7;
};

TEST_F(OnlineStart, TakesTheServersConfigurationAndKeepsIt) {
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(Arrives());
    EXPECT_EQ(ApplicationManager::Instance()->configVersion, 7);
    size_t asked = backend.Received().size();
    ApplicationManager::Instance()->LoadGame();
    run.Wait(1);
    ASSERT_TRUE(Arrives());
    EXPECT_EQ(backend.Received().size(), asked + 1) << "the configuration was loaded again";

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
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(run.Until([] { return Player::Sees("ErrorInternetDisabled"); }));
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
                return GameRun::IsOn(ScreenType::CarClaim) && ApplicationManager::Instance()->configVersion == 7;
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
    for (const char* id : {"league_rating_points", "xp", "tournament_points"})
        UserProfileExtensions::SetResource(Profile(), id, 10);
    ASSERT_TRUE(GlobalData::SaveProfile());
    auto boards = [&] {  // of the uploads so far
        std::vector<std::string> boards;
        for (auto& message : backend.Received())
            if (message.type == "UpdateChampionshipRequest")
                boards.push_back(nlohmann::json::parse(message.text)["id"]);
        return boards;
    };
    auto areSent = [&](size_t count) { return Backend::Play([&] { return boards().size() == count; }, 30); };
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Map); }, 60));
    ASSERT_TRUE(areSent(5));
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
    SeasonBoards::ToUpload(User());
    for (int status : {1, 0, 0, 0, 0, 1}) backend.Next("UpdateChampionshipRequest", {.status = status});
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    ASSERT_TRUE(areSent(15));
    EXPECT_TRUE(Backend::Play([&] { return accounts[0].Values.size() == 1 && User().UpdateLeaguePRank; }, 30));
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    ASSERT_TRUE(areSent(17));
    EXPECT_EQ(boards()[15], Seasons::GetLeaguePointsTopId(season - 1));
    EXPECT_EQ(boards()[16], Seasons::GetLeaguePointsTopId(season));
    EXPECT_TRUE(Backend::Play([&] { return accounts[0].Values.empty(); }));

    end(season - 2);
    NetworkUtils::UpdateTopPlayerSeasonRanks();
    EXPECT_FALSE(Backend::Play([&] { return boards().size() > 17; }, 1)) << "the server takes no more for that season";
}

TEST_F(OnlineStart, ComesBackBehindItsDialogsToWhereThePlayerWas) {
    auto dialog = [&](const std::string& name) { return run.Until([&] { return Player::Sees(name); }); };
    ApplicationManager::Instance()->LoadGame();
    ASSERT_TRUE(Arrives());
    Earn(1000);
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
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    EXPECT_EQ(Dialogs("ErrorInternetDisabled") + Dialogs("ErrorServerTimeout"), 0);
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
        EXPECT_EQ(Profile().SeriesCrowdRaces.Wins, 3);
        EXPECT_EQ(Profile().SeriesDragRaces.Wins, 0);
        EXPECT_EQ(UserProfileExtensions::GetResource(User(), ResourceIdConstants::LEAGUE_RATING_POINTS), Points);
    }

    Player::Press("Start/Race");
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Race); }, 60));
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
        return GameRun::IsOn(ScreenType::CarClaim) && ApplicationManager::Instance()->configVersion == wanted;
    });
    EXPECT_EQ(ApplicationManager::Instance()->configVersion, wanted);
    EXPECT_TRUE(GameRun::IsOn(ScreenType::CarClaim));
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
    size_t asked = backend.Received().size();
    load();
    EXPECT_EQ(backend.Received().size(), asked + 1) << "the same rules were loaded again";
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

TEST(Version, IsThreeNumbers) {
    EXPECT_EQ(ApplicationManager::ParseVersion("1.5.16"), 10516);
    EXPECT_THROW(ApplicationManager::ParseVersion("1.5"), std::exception);
    EXPECT_THROW(ApplicationManager::ParseVersion("1.x.2"), std::exception);
}

}  // namespace
