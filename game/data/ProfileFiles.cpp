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

// None when a part is missing.
static Ptr<UserSaveData> Parse(const std::string& bytes) {
    auto save = SerializeExtensions::Deserialize<UserSaveData>(SecurityUtils::DecryptSave(bytes));
    return save && save->UserProfileData && save->Cars ? save : nullptr;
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

void Write(const std::string& text, int64_t number) {
    std::string bytes = SecurityUtils::EncryptSave(text);
    if (!Parse(bytes)) throw FormatError("the profile could not be read again");
    std::lock_guard guard(lock);
    static int64_t written = 0;
    if (number < written) return;
    const std::string& path = GlobalSettings::PATH_SAVE_PROFILE;
    WriteSafely(path, bytes, IsReadable(path) ? GlobalSettings::PATH_SAVE_PROFILE_BACKUP : "");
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

void SetAside() {
    std::lock_guard guard(lock);
    for (const std::string& path : {GlobalSettings::PATH_SAVE_PROFILE, GlobalSettings::PATH_SAVE_PROFILE_BACKUP}) {
        if (access(path.c_str(), F_OK) != 0) continue;
        std::string aside = path + ".unreadable";
        for (int i = 2; access(aside.c_str(), F_OK) == 0; ++i) aside = path + ".unreadable" + std::to_string(i);
        bool moved = std::rename(path.c_str(), aside.c_str()) == 0;
        Log::Error("the profile can't be read and is kept as " + (moved ? aside : path));
    }
}

}  // namespace Game::ProfileFiles
