#include <fcntl.h>
#include <gtest/gtest.h>
#include <sys/file.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/core/Caches.h"
#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/draw/Window.h"
#include "engine/files/Crypto.h"
#include "engine/files/DataFolder.h"
#include "engine/files/Resources.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/Storage.h"
#include "game/race/RaceController.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/start/ApplicationManager.h"
#include "game/ui/ErrorDialogController.h"
#include "game/ui/SplashScreenController.h"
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
    ASSERT_TRUE(again.Until([] { return GameRun::IsOn(ScreenType::Map); }));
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
    EXPECT_EQ(UserProfileExtensions::GetResource(user, ResourceIdConstants::LEAGUE_RATING_POINTS), 0) << "begin anew";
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
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Map); }));
    EXPECT_EQ(Silver(), saved);
    EXPECT_EQ(Time::Scale(), 1);
}

// Another save wouldn't help.
TEST(Start, ADamagedInstallationAsksNobodyForHisProgress) {
    auto isThere = [] { return GameRun::IsOn(ScreenType::Map); };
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

TEST(Start, WhoComesBackFindsTheClockRightAndLearnsThatTheDiskWasFull) {
    GameRun run;
    ASSERT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::CarClaim); }));
    Loop::Pause(true);
    GameDateTime::Initialize(DateTime::UtcNow() + TimeSpan::FromHours(8));  // the device's clock was put back
    Loop::Pause(false);
    EXPECT_GT(GameDateTime::UtcNow(), DateTime::UtcNow() + TimeSpan::FromHours(7)) << "the game's never runs back";
    Loop::Pause(true);
    GameDateTime::Initialize(DateTime::UtcNow() - TimeSpan::FromHours(8));  // the device has slept
    Loop::Pause(false);
    EXPECT_NEAR((DateTime::UtcNow() - GameDateTime::UtcNow()).TotalMinutes(), 0, 1);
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

// After a fault nothing is saved until the game has loaded anew.
TEST(Start, WhatIsUnderwayDoesntEndALoad) {
    GameRun run;
    ASSERT_TRUE(GameRun::ToHub());
    const Ptr<UserData> before = GlobalData::UserProfile;
    auto meeting = []() -> Task<> {  // of a duel's cars: it covers itself in the end
        co_await Seconds(0.05f);
        co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT, true);
    };
    UiController::Instance()->StartTask(meeting);
    ApplicationManager::Instance()->LoadGame();
    EXPECT_TRUE(run.Until([&] { return GlobalData::UserProfile != before; }, 10));
    EXPECT_TRUE(run.Until([] { return GameRun::IsOn(ScreenType::Map); }));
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

TEST(Version, IsThreeNumbers) {
    EXPECT_EQ(ApplicationManager::ParseVersion("1.5.16"), 10516);
    EXPECT_THROW(ApplicationManager::ParseVersion("1.5"), std::exception);
    EXPECT_THROW(ApplicationManager::ParseVersion("1.x.2"), std::exception);
}

}  // namespace
