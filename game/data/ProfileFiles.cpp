#include "game/data/ProfileFiles.h"

#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <mutex>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/SafeFile.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/data/SerializeExtensions.h"

namespace Game::ProfileFiles {

static std::mutex lock;  // one save or load at a time

std::string ToText(const UserData& user) {
    UserSaveData save;
    save.UserProfileData = user.UserProfileData;
    save.Cars = New<List<Ptr<CarData>>>(user.Cars);
    return SerializeExtensions::Serialize(save);
}

int64_t NextNumber() {
    static std::atomic<int64_t> last = 0;
    return ++last;
}

// No rule expects an empty entry, so one would end in a fault at every start.
static void DropEmptyEntries(UserSaveData& save) {
    auto drop = [](auto&... lists) { (std::erase(lists, nullptr), ...); };
    ProfileData& profile = *save.UserProfileData;
    drop(*save.Cars, profile.CarUpgradeCards, profile.Boosters, profile.Contracts, profile.MissionsSponsored,
         profile.SeriesTournaments, profile.PvpSlots, profile.TimeTasks, profile.TimeSlotsTasks, profile.CrateSlots,
         profile.CrateStaticSlots, profile.SeriesCarRewards, profile.CarTunings, profile.Achievements,
         profile.LeagueMarket.Items, profile.Bank.SpecialOffers, profile.CrateQuest.Quests);
    for (auto& car : *save.Cars) drop(car->ExternalParts, car->Materials, car->Skills, car->Vinyls);
}

// None when a part is missing.
static Ptr<UserSaveData> Parse(const std::string& bytes) {
    auto save = SerializeExtensions::Deserialize<UserSaveData>(SecurityUtils::DecryptSave(bytes));
    if (!save || !save->UserProfileData || !save->Cars) return nullptr;
    DropEmptyEntries(*save);
    return save;
}

// None also when there is no such file.
static Ptr<UserSaveData> ReadFile(const std::string& path) {
    std::optional<std::string> bytes = ReadWhole(path);
    return bytes ? Parse(*bytes) : nullptr;
}

static bool IsReadable(const std::string& path) {
    try {
        return ReadFile(path) != nullptr;
    } catch (const std::exception&) {
        return false;
    }
}

void Write(const std::string& text, int64_t number, bool isProven) {
    std::string bytes = SecurityUtils::EncryptSave(text);
    if (!Parse(bytes)) throw FormatError("the profile could not be read again");
    std::lock_guard guard(lock);
    static int64_t written = 0;
    if (number < written) return;
    const std::string& path = GlobalSettings::PATH_SAVE_PROFILE;
    const std::string& backup = GlobalSettings::PATH_SAVE_PROFILE_BACKUP;
    bool becomesBackup = IsReadable(path) && (isProven || !IsReadable(backup));
    WriteSafely(path, bytes, becomesBackup ? backup : "");
    written = number;
}

Ptr<UserData> Read(std::string& faults) {
    std::lock_guard guard(lock);
    struct {
        const std::string& path;
        const char* fault;
    } files[] = {{GlobalSettings::PATH_SAVE_PROFILE, "[Global Data] load profile failed"},
                 {GlobalSettings::PATH_SAVE_PROFILE_BACKUP, "[Global Data] load profile backup failed"}};
    for (auto& [path, fault] : files) {
        try {
            if (Ptr<UserSaveData> save = ReadFile(path)) {
                auto user = New<UserData>();
                user->UserProfileData = save->UserProfileData;
                user->Cars = *save->Cars;
                return user;
            }
        } catch (const std::exception&) {
            faults += fault;
        }
    }
    return nullptr;
}

static void SetAside(const std::string& path) {
    if (access(path.c_str(), F_OK) != 0) return;
    std::string aside = path + ".unreadable";
    for (int i = 2; access(aside.c_str(), F_OK) == 0; ++i) aside = path + ".unreadable" + std::to_string(i);
    bool moved = std::rename(path.c_str(), aside.c_str()) == 0;
    Log::Error("the profile can't be used and is kept as " + (moved ? aside : path));
}

void SetAside() {
    std::lock_guard guard(lock);
    SetAside(GlobalSettings::PATH_SAVE_PROFILE);
    SetAside(GlobalSettings::PATH_SAVE_PROFILE_BACKUP);
}

void SetMainAside() {
    std::lock_guard guard(lock);
    SetAside(GlobalSettings::PATH_SAVE_PROFILE);
}

bool HasBackup() {
    std::lock_guard guard(lock);
    return IsReadable(GlobalSettings::PATH_SAVE_PROFILE_BACKUP);
}

}  // namespace Game::ProfileFiles
