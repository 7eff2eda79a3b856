#include <gtest/gtest.h>
#include <sys/mman.h>
#include <sys/mount.h>
#include <sys/wait.h>
#include <unistd.h>

#include <atomic>
#include <cstdlib>
#include <fstream>
#include <functional>
#include <iostream>
#include <random>

#include "engine/core/Log.h"
#include "engine/core/Time.h"
#include "engine/files/SafeFile.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Scene.h"
#include "game/data/SecurityUtils.h"
#include "game/data/SerializeExtensions.h"
#include "game/frame/SettingsManager.h"
#include "game/frame/Storage.h"
#include "game/online/NetworkManager.h"
#include "tests/support/Backend.h"
#include "tests/support/Saves.h"

// What may happen to the player's files and to the backend's replies, by program: a sample of a few seconds, or with
// WHOLE=1 in the environment every case, which takes minutes:
//     WHOLE=1 build/check/tests/tests --gtest_filter='FaultRuns.*'
using namespace Game;

namespace {

const bool isWhole = std::getenv("WHOLE") != nullptr;

void WriteFile(const std::string& path, const std::string& bytes) { std::ofstream(path, std::ios::binary) << bytes; }

// Calls with the text cut to each length and with each bit flipped; a sample takes about so many of both.
void EachDamage(const std::string& good, size_t sample, const std::function<void(const std::string& bad)>& visit) {
    size_t step = isWhole ? 1 : good.size() / sample + 1, count = 0;
    for (size_t at = 0; at < good.size() && !testing::Test::HasFatalFailure(); at += step) {
        SCOPED_TRACE("byte " + std::to_string(at));
        visit(good.substr(0, at));
        ++count;
        for (size_t bit = isWhole ? 0 : at % 8; bit < 8; bit += isWhole ? 1 : 8, ++count) {
            std::string bad = good;
            bad[at] = static_cast<char>(bad[at] ^ 1 << bit);
            visit(bad);
        }
    }
    std::cout << count << " damaged texts\n";
}

class FaultRuns : public Saves {
protected:
    FaultRuns() { Log::SetPrinting(false); }
    ~FaultRuns() override { Log::SetPrinting(true); }
};

}  // namespace

TEST_F(FaultRuns, ADamagedSaveGivesWayToItsBackup) {
    ASSERT_TRUE(Save(1) && Save(2));
    const std::string good = *ReadWhole(main);
    EachDamage(good, 100, [&](const std::string& bad) {
        WriteFile(main, bad);
        const int loaded = Load();
        if (loaded == 2)  // some saves end in a block that only fills up, and may pass with a changed one
            ASSERT_EQ(SecurityUtils::DecryptSave(bad), SecurityUtils::DecryptSave(good));
        else
            ASSERT_EQ(loaded, 1);
    });
}

TEST_F(FaultRuns, AFullDiskCostsNoSave) {
    ASSERT_TRUE(Save(1) && Save(2));
    auto size = static_cast<int>(std::filesystem::file_size(main));
    for (int room = 0; room < size - 16; room += isWhole ? 1 : 97) {  // a save may be a block shorter
        FullDisk full(room);
        ASSERT_FALSE(Save(3)) << room;
        ASSERT_EQ(Load(), 2) << room;
    }
    ASSERT_TRUE(Save(4));
    EXPECT_EQ(Load(), 4);
}

// A real small disk, where making a second name for the old file can fail too.
TEST_F(FaultRuns, ASmallDiskThatFillsUpCostsNoSave) {
    if (mount("tmpfs", folder.c_str(), "tmpfs", 0, "size=64k,nr_inodes=16") != 0) GTEST_SKIP() << "may not mount";
    int last = 0, refused = 0;
    for (int i = 1; i <= (isWhole ? 2000 : 100) && !HasFailure(); ++i) {
        // Some of the room is taken, at times all, and at times every file name.
        std::filesystem::remove(folder + "/filler");
        if (i % 3) WriteFile(folder + "/filler", std::string(i * 4096 % 73728, 'x'));
        for (int name = 0; name < 16; ++name) {
            std::string path = folder + "/name" + std::to_string(name);
            i % 5 == 0 ? WriteFile(path, "") : void(std::filesystem::remove(path));
        }
        Save(i) ? last = i : ++refused;
        EXPECT_EQ(Load(), last == 0 ? -1 : last) << i;
    }
    umount(folder.c_str());
    std::cout << refused << " saves refused\n";
    EXPECT_GT(refused, 0);
    EXPECT_GT(last, 0);
}

// Another process saves a thousand times and is killed somewhere on the way, again and again, each time going on from
// the files that the last one left.
TEST_F(FaultRuns, AKilledProcessCostsOneSaveAtMost) {
    void* shared = mmap(nullptr, sizeof(std::atomic<int>), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
    ASSERT_NE(shared, MAP_FAILED);
    auto& saved = *new (shared) std::atomic<int>(0);
    ASSERT_TRUE(Save(0));
    std::mt19937 random(7);
    int kills = isWhole ? 1000 : 30;
    for (int i = 0; i < kills && !HasFailure(); ++i) {
        int first = saved + 1;
        pid_t child = fork();
        if (child == 0) {
            for (int number = first; number < first + 1000; ++number)
                if (Save(number)) saved = number;
            _exit(0);
        }
        // The first one saves at least once, however busy the machine is.
        for (int waits = 0; i == 0 && saved == 0 && waits < 10000; ++waits) usleep(1000);
        usleep(random() % (isWhole ? 200000 : 40000));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        int last = saved, found = Load();
        EXPECT_TRUE(found == last || found == last + 1) << found << " instead of " << last;
        EXPECT_EQ(faults, "");
        saved = found;
        if (found == 0) continue;
        std::filesystem::rename(main, main + ".kept");
        int second = Load();
        std::filesystem::rename(main + ".kept", main);
        EXPECT_TRUE(second == found || second == found - 1) << "the backup has " << second << ", the save " << found;
    }
    std::cout << kills << " processes killed within " << saved << " saves\n";
    EXPECT_GT(saved, 0);
    munmap(shared, sizeof(std::atomic<int>));
}

// Whatever the settings file says, the game starts with settings that can be applied, saved and read again.
TEST_F(FaultRuns, DamagedSettingsCanBeApplied) {
    Scenes::Add("Base");
    SceneObject::Make("Settings").Add<SettingsManager>();
    GameSettings fresh;
    std::string good = SerializeExtensions::Serialize(fresh, true);
    auto check = [&](const std::string& bad) {
        WriteFile(GlobalSettings::PATH_SETTINGS, bad);
        GlobalData::LoadSettings(fresh);
        ASSERT_TRUE(GlobalData::GameSettings);
        SettingsManager::ApplyAll(*GlobalData::GameSettings);
        ASSERT_GE(GlobalData::GameSettings->TargetFrameRate, GameSettings::TARGET_FRAMERATE_MIN) << bad;
        GlobalData::SaveSettings();
        std::string saved = *ReadWhole(GlobalSettings::PATH_SETTINGS);
        GlobalData::LoadSettings(fresh);
        ASSERT_EQ(SerializeExtensions::Serialize(*GlobalData::GameSettings, true), saved);
    };
    EachDamage(good, 100, check);
    for (const char* foreign :
         {"null", "[]", "7", "\"text\"", "{}", "{\"InputMode\": 99}", "{\"InputMode\": -1}", "{\"Language\": null}",
          "{\"TargetFrameRate\": 0}", "{\"ResolutionSize\": 3}", "{\"TargetFrameRate\": 1e99}", "<xml/>", "\xff\xfe{}"})
        check(foreign);
    SettingsManager::ApplyAll({});
    GlobalData::GameSettings = nullptr;
    Loop::Reset();
}

// The cached configuration is either the one that came or none.
TEST_F(FaultRuns, ADamagedConfigurationIsNeverTakenForAnother) {
    std::string text = R"({"Constants": [{"id": "configurationVersion", "value": "7"}]})";
    const std::string& key = GlobalSettings::Keys().Configuration;
    EachDamage(SecurityUtils::EncryptConfiguration(text), 100, [&](const std::string& bad) {
        try {
            ASSERT_EQ(SecurityUtils::DecryptConfiguration(bad, key), text);
        } catch (const std::exception&) {
            // Nothing that could be used.
        }
    });
}

// A request ends with a reply or with none, and the next one is served.
TEST_F(FaultRuns, DamagedRepliesEndTheirRequestAndNoMore) {
    Backend backend;
    backend.Set("game_version", "10000");
    Scenes::Add("Base");
    Ref<NetworkManager> network = SceneObject::Make("Network").Add<NetworkManager>();
    network->urlDebug = network->urlRelease = backend.Url();
    auto ask = [&] {
        auto handler = network->Queue(New<RequestGetParameters>("1", List<std::string>{"game_version"}));
        EXPECT_TRUE(Backend::Play([&] { return handler->IsCompleted(); }));
        return handler->GetResult<ResponseGetParameters>();
    };
    std::string good = R"({"@timestamp": 1600000000, "@status": 0, "params": {"game_version": "10000"}})";
    EachDamage(good, 12, [&](const std::string& bad) {
        backend.Next("GetGameParamsRequest", {.text = bad});
        ask();
        auto next = ask();
        ASSERT_TRUE(next && next->parameters["game_version"] == "10000") << bad;
    });
    Loop::Reset();
}
