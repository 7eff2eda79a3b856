#include "game/data/ProfileFiles.h"

#include <unistd.h>

#include <atomic>
#include <cstdio>
#include <mutex>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/files/SafeFile.h"
#include "game/data/FormerLooks.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/data/SerializeExtensions.h"

namespace Game::ProfileFiles {

static std::mutex lock;      // one save or load at a time
static int64_t written = 0;  // number of the newest text; older ones are refused

std::string ToText(const UserData& user) {
    UserSaveData save;
    save.UserProfileData = user.UserProfileData;
    save.Cars = New<List<Ptr<CarData>>>(user.Cars);
    save.AreSpokesSecond = true;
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
    std::string text = SecurityUtils::DecryptSave(bytes);
    auto save = SerializeExtensions::Deserialize<UserSaveData>(text);
    if (!save || !save->UserProfileData || !save->Cars) return nullptr;
    BringLooksUpToDate(*save, text);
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
static bool Exists(const std::string& path) { return access(path.c_str(), F_OK) == 0; }

static std::string FreeName(const std::string& path) {
    std::string name = path + ".unreadable";
    for (int i = 2; Exists(name); ++i) name = path + ".unreadable" + std::to_string(i);
    return name;
}

static void TellKept(const std::string& name) { Log::Error("the profile can't be used and is kept as " + name); }

// Tells where the file is from now on.
static std::string Move(const std::string& path) {
    std::string name = FreeName(path);
    if (std::rename(path.c_str(), name.c_str()) != 0) name = path;
    TellKept(name);
    return name;
}

void Write(const std::string& text, int64_t number, bool isProven) {
    std::string bytes = SecurityUtils::EncryptSave(text);
    if (!Parse(bytes)) throw FormatError("the profile could not be read again");
    std::lock_guard guard(lock);
    if (number < written) return;
    const std::string& path = GlobalSettings::PATH_SAVE_PROFILE;
    const std::string& backup = GlobalSettings::PATH_SAVE_PROFILE_BACKUP;
    std::string keptAs;  // the old file
    bool isReadable = IsReadable(path);
    if (isReadable) {
        bool hasBackup = IsReadable(backup);
        if (!hasBackup && Exists(backup)) Move(backup);
        if (isProven || !hasBackup) keptAs = backup;
    } else if (Exists(path))
        keptAs = FreeName(path);
    WriteSafely(path, bytes, keptAs);
    if (!isReadable && !keptAs.empty()) TellKept(keptAs);
    written = number;
}

// `unreadable` gets the paths of files that are there and of no use.
static Ptr<UserData> Find(std::string& faults, std::vector<std::string>& unreadable) {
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
        if (Exists(path)) unreadable.push_back(path);
    }
    return nullptr;
}

Ptr<UserData> Read(std::string& faults) {
    std::lock_guard guard(lock);
    std::vector<std::string> unreadable;
    return Find(faults, unreadable);
}

Ptr<UserData> Load(std::string& faults, std::string& kept) {
    std::lock_guard guard(lock);
    std::vector<std::string> unreadable;
    Ptr<UserData> user = Find(faults, unreadable);
    for (const std::string& path : unreadable) {
        std::string name = Move(path);
        if (kept.empty()) kept = name;
    }
    return user;
}

static std::vector<Moved> MoveAll(const std::vector<std::string>& paths) {
    std::lock_guard guard(lock);
    written = NextNumber();
    std::vector<Moved> files;
    for (const std::string& path : paths) files.push_back({path, Exists(path) ? Move(path) : ""});
    return files;
}

std::vector<Moved> SetAside() {
    return MoveAll({GlobalSettings::PATH_SAVE_PROFILE, GlobalSettings::PATH_SAVE_PROFILE_BACKUP});
}
std::vector<Moved> SetMainAside() { return MoveAll({GlobalSettings::PATH_SAVE_PROFILE}); }

void GiveBack(const std::vector<Moved>& files) {
    if (files.empty()) return;
    std::lock_guard guard(lock);
    written = NextNumber();
    for (auto& [path, name] : files) name.empty() ? std::remove(path.c_str()) : std::rename(name.c_str(), path.c_str());
}

void DropLateOnes() {
    std::lock_guard guard(lock);
    written = NextNumber();
}

bool HasBackup() {
    std::lock_guard guard(lock);
    return IsReadable(GlobalSettings::PATH_SAVE_PROFILE_BACKUP);
}

}  // namespace Game::ProfileFiles
