#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <limits>
#include <set>
#include <thread>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/SafeFile.h"
#include "engine/scene/Loop.h"
#include "game/data/HashManager.h"
#include "game/data/SecurityUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameErrorEvent.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/Storage.h"
#include "game/rules/VinylRules.h"
#include "tests/support/Saves.h"

using namespace Game;
namespace fs = std::filesystem;

static void Damage(const std::string& path) { std::ofstream(path) << "damaged"; }

TEST_F(Saves, TheSaveBeforeTheLastIsTheBackup) {
    EXPECT_EQ(Load(), -1);
    EXPECT_EQ(faults, "");
    EXPECT_TRUE(Save(1) && Save(2));
    EXPECT_EQ(Load(), 2);
    fs::remove(main);
    EXPECT_EQ(Load(), 1);
    EXPECT_EQ(Profile().Updated.ticks % TimeSpan::PerSecond, 0);
}

TEST_F(Saves, FailedSavesAndADamagedFileNeverCostTheLastGoodProfile) {
    EXPECT_TRUE(Save(1) && Save(2));
    Damage(main);
    {
        FullDisk full(100);
        EXPECT_FALSE(Save(3));
        EXPECT_FALSE(Save(4));
    }
    EXPECT_EQ(Load(), 1);
    EXPECT_EQ(faults, "[Global Data] load profile failed");
    EXPECT_TRUE(Save(5));
    EXPECT_EQ(Load(), 5);
    fs::remove(main);
    EXPECT_EQ(Load(), 1);  // the damaged file didn't become the backup
    for (auto& entry : fs::directory_iterator(folder)) EXPECT_NE(entry.path().extension(), ".new");
}

namespace {
struct Player {
    Player() { EventManager::AddEventListener(GameErrorEvent::ID, {this, &Player::Read}); }
    ~Player() { EventManager::RemoveEventListener(GameErrorEvent::ID, {this, &Player::Read}); }
    void Read(const GameErrorEvent& event) { text = event.text, ++messages; }
    std::string text;
    int messages = 0;
};
}  // namespace

// It may belong to another user, or come from a later version: only the game can't read it.
TEST_F(Saves, WhatCannotBeReadIsKeptAndThePlayerLearnsIt) {
    struct {
        bool isMainDamaged, isBackupDamaged;
        int found;
        const char* told;
    } cases[] = {{false, false, 2, ""},
                 {false, true, 2, ""},
                 {true, false, 1, "error_save_kept_backup"},
                 {true, true, -1, "error_save_kept_new_game"}};
    Log::SetPrinting(false);
    for (auto& [isMainDamaged, isBackupDamaged, found, told] : cases) {
        SCOPED_TRACE(told);
        ASSERT_TRUE(Save(1) && Save(2));
        if (isMainDamaged) Damage(main);
        if (isBackupDamaged) Damage(backup);
        Player player;
        Loop::Reset();
        Started<Ptr<UserData>> load = Tasks::StartFree(GlobalData::LoadProfileAsync());
        while (!load.Done()) Loop::Advance(0.001f);
        Ptr<UserData> user = load.operator co_await().await_resume();
        EXPECT_EQ(user ? user->UserProfileData->PvpWins : -1, found);
        EXPECT_EQ(player.text, isMainDamaged ? LocalizationManager::Get(told, main + ".unreadable") : "");
        Loop::Advance(30);
        ASSERT_TRUE(Save(3) && Save(4));
        EXPECT_EQ(Load(), 4);
        if (isMainDamaged) EXPECT_EQ(ReadWhole(main + ".unreadable"), "damaged");
        if (isBackupDamaged) EXPECT_EQ(ReadWhole(backup + ".unreadable"), "damaged");
        GlobalData::ClearSave();
    }
    Log::SetPrinting(true);
}

// Until 1.5.17 they lay aside while the car wore a ready-made set or none.
TEST_F(Saves, OwnVinylsOfAnOlderSaveAreBackOnTheCar) {
    CarData& car = *User().Cars[0];
    auto set = VinylRules::ReadPack("flames");
    ASSERT_EQ(set.size(), 2u);
    set[0]->Y = -276, set[1]->Y = 276;
    for (auto& vinyl : set) vinyl->Scale = 0.41f;
    auto changed = CarData();
    VinylRules::Wear(changed, set);
    changed.Vinyls[0]->X += 1;
    auto stripes = CarData();
    VinylRules::Wear(stripes, VinylRules::ReadPack("stripes"));
    for (auto& vinyl : stripes.Vinyls) vinyl->ColorId = "solid_white";
    auto rally = CarData();
    VinylRules::Wear(rally, VinylRules::ReadPack("rally"));
    for (auto& vinyl : rally.Vinyls)
        if (vinyl->Y != 0) vinyl->Y = vinyl->Y < 0 ? -282 : 282, vinyl->Scale = 0.155f;
    struct {
        const char* what;
        List<Ptr<VinylItem>> worn;
        std::string aside, found;
    } const cases[] = {{"a set", set, R"({"Id":"star"},{"Id":"moon"})", "star"},
                       {"a set whose colour was another one", stripes.Vinyls, R"({"Id":"star"})", "star"},
                       {"a set that lay higher on the doors", rally.Vinyls, R"({"Id":"star"})", "star"},
                       {"none", {}, R"({"Id":"star"})", "star"},
                       {"a set that he has changed", changed.Vinyls, R"({"Id":"star"})", set[0]->Id},
                       {"a set, and had none before", set, "", set[0]->Id}};
    for (auto& [what, worn, aside, found] : cases) {
        SCOPED_TRACE(what);
        VinylRules::Wear(car, worn);
        std::string text = ProfileFiles::ToText(User());
        text.insert(text.find("\"StanceId\""), "\"OwnVinyls\":[" + aside + "],");
        std::ofstream(main) << SecurityUtils::EncryptSave(text);
        Ptr<UserData> user = ProfileFiles::Read(faults);
        ASSERT_TRUE(user) << faults;
        EXPECT_EQ(user->Cars[0]->Vinyls[0]->Id, found);
    }
}

// Until 1.5.17 the first paint of a rim was that of its spokes.
TEST_F(Saves, CarsOfAnOlderSaveKeepTheLookOfTheirRims) {
    User().Cars[0]->Materials = {
        New<MaterialData>(MaterialType::rim, PaintType::Undefined, List<std::string>{"Red", "Black"})};
    std::string text = ProfileFiles::ToText(User());
    auto found = [&] {
        std::ofstream(main) << SecurityUtils::EncryptSave(text);
        return ProfileFiles::Read(faults)->Cars[0]->Materials[0]->Paints;
    };
    EXPECT_THAT(found(), testing::ElementsAre("Red", "Black"));
    const std::string today = ",\"AreSpokesSecond\":true";
    text.erase(text.find(today), today.size());
    EXPECT_THAT(found(), testing::ElementsAre("Black", "Red"));
}

TEST_F(Saves, ASaveThatBecomesUnreadableWhileTheGameRunsIsKeptToo) {
    ASSERT_TRUE(Save(1));
    Damage(main);
    Log::SetPrinting(false);
    ASSERT_TRUE(Save(2));
    Log::SetPrinting(true);
    EXPECT_EQ(Load(), 2);
    EXPECT_EQ(ReadWhole(main + ".unreadable"), "damaged");
}

TEST_F(Saves, AProfileThatCouldNotBeReadAgainReplacesNothing) {
    Player player;
    EXPECT_TRUE(Save(1));
    ProfileData& profile = Profile();
    profile.LeagueMarket.Updated = DateTime() - TimeSpan::FromDays(1);
    EXPECT_FALSE(Save(2));
    profile.LeagueMarket.Updated = {};
    profile.ChampionshipSave["daily"].time = std::numeric_limits<float>::quiet_NaN();
    EXPECT_FALSE(Save(3));
    EXPECT_EQ(Load(), 1);
    EXPECT_EQ(player.messages, 2);
}

TEST_F(Saves, AWorkerThatComesLateDoesntBringBackAnOlderState) {
    std::string older = ProfileFiles::ToText(User());
    int64_t number = ProfileFiles::NextNumber();
    EXPECT_TRUE(Save(7));
    ProfileFiles::Write(older, number);
    EXPECT_EQ(Load(), 7);
}

TEST_F(Saves, AWorkerThatComesLateDoesntBringBackAGameThatWasGivenUp) {
    std::string older = ProfileFiles::ToText(User());
    int64_t number = ProfileFiles::NextNumber();
    GlobalData::ClearSave();
    ProfileFiles::Write(older, number);
    EXPECT_TRUE(fs::is_empty(folder)) << "it would become the new game's backup";
}

TEST_F(Saves, AStartWithoutAUsableProfileKeepsWhatMayBeRescued) {
    EXPECT_TRUE(Save(1) && Save(2));
    Damage(main);
    Damage(backup);
    std::ofstream(GlobalSettings::PATH_SETTINGS) << "{}";
    fs::create_directories(GlobalSettings::PATH_CACHE_VISUAL + "inner");
    EXPECT_EQ(Load(), -1);
    GlobalData::ClearRunFiles();
    GlobalData::ClearRunFiles();
    std::vector<std::string> names;
    for (auto& entry : fs::directory_iterator(folder)) names.push_back(entry.path().filename());
    EXPECT_THAT(names,
                testing::UnorderedElementsAre("profile.save.unreadable", "profile.save.backup.unreadable", "settings"));
    GlobalData::ClearSave();
    EXPECT_TRUE(fs::is_empty(folder));
}

// Somebody names the folder with all his documents as the one for the game's data.
TEST_F(Saves, ThePlayersOwnFilesSurviveBothWaysToStartAnew) {
    const std::set<std::string> own = {"letter.txt", "profile.savest", "profile.save.old", "config/inner",
                                       "photos/one"};
    for (auto& name : own) {
        fs::create_directories(fs::path(folder + "/" + name).parent_path());
        std::ofstream(folder + "/" + name) << "mine";
    }
    EXPECT_TRUE(Save(1) && Save(2));
    for (const char* name : {"hashm.new", "Boards.db", "Boards.db-wal", "Boards.db.unreadable", "DebugRaceData"})
        std::ofstream(GlobalSettings::PATH_DATA + name) << "the game's own";
    fs::create_directories(GlobalSettings::PATH_CACHE_VISUAL);
    GlobalData::ClearRunFiles();
    GlobalData::ClearSave();
    std::set<std::string> left;
    for (auto& entry : fs::recursive_directory_iterator(folder))
        if (entry.is_regular_file()) left.insert(fs::relative(entry.path(), folder));
    EXPECT_EQ(left, own);
    EXPECT_FALSE(fs::exists(GlobalSettings::PATH_CACHE_VISUAL));
    fs::remove_all(folder);
}

TEST_F(Saves, ClearingFollowsNoLink) {
    fs::path outside = folder + "-outside";
    fs::create_directory(outside);
    std::ofstream(outside / "file") << "mine";
    fs::create_directory_symlink(outside, folder + "/cacheV");
    GlobalData::ClearAllCarCacheData();
    EXPECT_TRUE(fs::is_empty(folder));
    fs::create_directory_symlink(outside, folder + "/cacheV");
    GlobalData::ClearSave();
    EXPECT_TRUE(fs::exists(outside / "file"));
    fs::remove_all(outside);
    EXPECT_TRUE(fs::is_empty(folder));
}

TEST_F(Saves, ProfilesChangedDuringTheirSavesAreKeptAsTheyWere) {
    Loop::Reset();
    auto& resources = Profile().Resources;
    std::vector<Started<>> saves;
    for (int i = 1; i <= 60; ++i) {
        resources["gold"] = resources["silver"] = i;  // always together
        saves.push_back(Tasks::StartFree(GlobalData::SaveProfileAsync()));
        Loop::Advance(0.001f);
    }
    auto done = [](auto& save) { return save.Done(); };
    while (!std::all_of(saves.begin(), saves.end(), done)) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        Loop::Advance(0.001f);
    }
    EXPECT_EQ(ProfileFiles::Read(faults)->UserProfileData->Resources["gold"], 60);
    for (auto& path : {main, backup}) {
        Ptr<UserData> user = ProfileFiles::Read(faults);
        ASSERT_TRUE(user);
        auto& saved = user->UserProfileData->Resources;
        EXPECT_EQ(saved["gold"], saved["silver"]);
        EXPECT_GT(saved["gold"], 0);
        fs::remove(path);
    }
    EXPECT_EQ(faults, "");
}

TEST_F(Saves, SettingsSurviveADamagedFileAsFreshOnes) {
    GameSettings fresh;
    fresh.FromGraphicsPresset(GameSettingsConstants::STARTING_GRAPHICS_PRESSETS[0]);
    GlobalData::LoadSettings(fresh);
    EXPECT_EQ(GlobalData::GameSettings->ShaderDetails, ShaderDetailsType::Simple);
    GlobalData::GameSettings->LastMobileAuthState = false;
    GlobalData::GameSettings->InputMode = CarInputMode::ButtonsFull;
    GlobalData::SaveSettings();
    GlobalData::LoadSettings({});
    EXPECT_EQ(GlobalData::GameSettings->LastMobileAuthState, false);
    EXPECT_EQ(GlobalData::GameSettings->InputMode, CarInputMode::ButtonsFull);
    EXPECT_EQ(GlobalData::GameSettings->ToGraphicsPresset(), fresh.ToGraphicsPresset());
    for (const char* text : {"", "{\"Vibration\": tru"}) {
        std::ofstream(GlobalSettings::PATH_SETTINGS) << text;
        GlobalData::LoadSettings({});
        EXPECT_EQ(GlobalData::GameSettings->InputMode, CarInputMode::TouchFull);
        EXPECT_THAT(*ReadWhole(GlobalSettings::PATH_SETTINGS),
                    testing::HasSubstr("\n  \"LastMobileAuthState\": null,"));
    }
    GlobalData::GameSettings = nullptr;
}

TEST_F(Saves, DigestsAreRememberedAcrossRuns) {
    HashManager().SetHash("car", "12ab");
    HashManager next;
    EXPECT_TRUE(next.EqualsHash("car", "12ab"));
    EXPECT_FALSE(next.EqualsHash("car", "12AB") || next.EqualsHash("other", "") || next.GetHash("other"));
}
