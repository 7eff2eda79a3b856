#include <gmock/gmock.h>
#include <sys/resource.h>

#include <csignal>
#include <filesystem>
#include <fstream>

#include "engine/core/Errors.h"
#include "engine/files/SafeFile.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/ProfileFiles.h"

using namespace Game;
namespace fs = std::filesystem;

namespace {

// Every write beyond so many bytes fails, as on a full disk.
class FullDisk {
public:
    explicit FullDisk(rlim_t bytes) {
        std::signal(SIGXFSZ, SIG_IGN);
        getrlimit(RLIMIT_FSIZE, &before);
        rlimit limit{bytes, before.rlim_max};
        setrlimit(RLIMIT_FSIZE, &limit);
    }
    ~FullDisk() { setrlimit(RLIMIT_FSIZE, &before); }

private:
    rlimit before;
};

class Saves : public testing::Test {
protected:
    Saves() {
        std::string pattern = testing::TempDir() + "savesXXXXXX";
        folder = mkdtemp(pattern.data());
        GlobalSettings::Initialize(folder);
        GlobalData::UserProfile = New<UserData>();
        GlobalData::UserProfile->Cars.push_back(New<CarData>());
    }
    ~Saves() override {
        GlobalData::UserProfile = nullptr;
        fs::remove_all(folder);
    }
    bool Save(int wins) {
        GlobalData::UserProfile->UserProfileData->PvpWins = wins;
        return GlobalData::SaveProfile();
    }
    // -1 when there is no usable profile.
    int Load() {
        faults.clear();
        Ptr<UserData> user = ProfileFiles::Read(faults);
        return user ? user->UserProfileData->PvpWins : -1;
    }
    void Damage(const std::string& path) { std::ofstream(path) << "damaged"; }

    std::string folder, faults;
    const std::string &main = GlobalSettings::PATH_SAVE_PROFILE, &backup = GlobalSettings::PATH_SAVE_PROFILE_BACKUP;
};

}  // namespace

TEST_F(Saves, TheSaveBeforeTheLastIsTheBackup) {
    EXPECT_EQ(Load(), -1);
    EXPECT_EQ(faults, "");
    EXPECT_TRUE(Save(1) && Save(2));
    EXPECT_EQ(Load(), 2);
    fs::remove(main);
    EXPECT_EQ(Load(), 1);
    EXPECT_EQ(GlobalData::UserProfile->UserProfileData->Updated.ticks % TimeSpan::PerSecond, 0);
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

TEST_F(Saves, AByteThatFlipsIsNoticed) {
    EXPECT_TRUE(Save(1) && Save(2));
    std::string good = *ReadWhole(main);
    for (size_t at = 0; at < good.size(); at += at < 64 || at + 64 > good.size() ? 1 : 29) {
        std::string bad = good;
        bad[at] ^= 1 << at % 8;
        std::ofstream(main, std::ios::binary) << bad;
        ASSERT_EQ(Load(), 1) << "byte " << at;
    }
    for (size_t length : {size_t(0), size_t(16), good.size() / 2, good.size() - 1}) {
        std::ofstream(main, std::ios::binary) << good.substr(0, length);
        ASSERT_EQ(Load(), 1) << "cut to " << length;
    }
}

TEST_F(Saves, AWorkerThatComesLateDoesntBringBackAnOlderState) {
    std::string older = ProfileFiles::ToText(*GlobalData::UserProfile);
    int64_t number = ProfileFiles::NextNumber();
    EXPECT_TRUE(Save(7));
    ProfileFiles::Write(older, number);
    EXPECT_EQ(Load(), 7);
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

TEST_F(Saves, ClearingFollowsNoLink) {
    fs::path outside = folder + "-outside";
    fs::create_directory(outside);
    std::ofstream(outside / "file") << "mine";
    fs::create_directory_symlink(outside, folder + "/cacheV");
    GlobalData::ClearAllCarCacheData();
    fs::create_directory_symlink(outside, folder + "/other");
    GlobalData::ClearSave();
    EXPECT_TRUE(fs::exists(outside / "file"));
    fs::remove_all(outside);
    EXPECT_TRUE(fs::is_empty(folder));
}
