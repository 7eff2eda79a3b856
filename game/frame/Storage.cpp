#include "game/frame/Storage.h"

#include <algorithm>
#include <atomic>
#include <filesystem>
#include <optional>
#include <tuple>

#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/files/SafeFile.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/ProfileFiles.h"
#include "game/data/SecurityUtils.h"
#include "game/data/SerializeExtensions.h"
#include "game/frame/Console.h"
#include "game/frame/DataErrors.h"
#include "game/frame/GameDateTime.h"

namespace Game::GlobalData {

namespace fs = std::filesystem;

static std::atomic<bool> isSuspect = false;

void SuspectProfile() { isSuspect = true; }

// A profile may make the game fail soon after each load, and saves itself meanwhile. The backup of before stays until
// it has shown that it can be played.
static double loadedAt = -1000;
static bool IsProven() {
    constexpr double Probation = 20;  // real seconds
    double age = Time::Real() - loadedAt;
    return age < 0 || age > Probation;  // below zero: the clock has begun anew
}

struct TakenProfile {
    std::string text;
    int64_t number;
    bool isProven;
};

// Nothing when there is nothing to save.
static std::optional<TakenProfile> TakeProfile() {
    if (!GlobalData::UserProfile || isSuspect) return {};
    if (SecurityUtils::SavePassword().empty()) {
        Console::Error("Trying to save with NULL decryption key. Check the code.");
        return {};
    }
    Profile().Updated = GameDateTime::UtcNow().WholeSeconds();
    std::string text;
    try {
        text = ProfileFiles::ToText(User());
    } catch (const std::exception&) {
        // Logged already. The empty text is refused below, and the player is told.
    }
    return TakenProfile{text, ProfileFiles::NextNumber(), IsProven()};
}

static bool Write(const TakenProfile& taken) {
    try {
        ProfileFiles::Write(taken.text, taken.number, taken.isProven);
        return true;
    } catch (const std::exception& error) {
        Console::Error(error.what());
        return false;
    }
}

static bool Tell(bool written) {
    if (!written) ShowDataError("error_save_file", "profile");
    return written;
}

// None when there was nothing to save.
static Task<std::optional<bool>> SaveAtEndOfFrame() {
    co_await EndOfFrame();
    auto taken = TakeProfile();
    if (!taken) co_return std::nullopt;
    double start = Time::Real();
    bool written = co_await OnThread([profile = std::move(*taken)] { return Write(profile); });
    Console::Log("[Global Data] Save LOCAL profile " + ToText(Borrow(static_cast<float>(Time::Real() - start))) + "s");
    co_return written;
}

Task<bool> TrySaveProfileAsync() {
    std::optional<bool> written = co_await SaveAtEndOfFrame();
    co_return written.value_or(false);
}

Task<> SaveProfileAsync() {
    std::optional<bool> written = co_await SaveAtEndOfFrame();
    Tell(written.value_or(true));
}

bool SaveProfile() {
    auto taken = TakeProfile();
    return taken && Tell(Write(*taken));
}

Task<Ptr<UserData>> LoadProfileAsync() {
    auto [user, faults, kept] = co_await OnThread([] {
        std::string faults, kept;
        Ptr<UserData> user = ProfileFiles::Load(faults, kept);
        return std::tuple(user, faults, kept);
    });
    if (!faults.empty()) Console::Error(faults);
    if (!kept.empty()) ShowDataError(user ? "error_save_kept_backup" : "error_save_kept_new_game", kept);
    isSuspect = false;
    loadedAt = Time::Real();
    co_return user;
}

// A number that its enumeration doesn't have would end as an index somewhere, at every start anew.
template <class E>
static void Check(E value) {
    auto names = TypePointer<E>->names();
    if (std::ranges::none_of(names, [&](auto& known) { return known.value == static_cast<int64_t>(value); }))
        throw FormatError("unknown setting " + std::to_string(static_cast<int64_t>(value)));
}

static Ptr<Game::GameSettings> ReadSettings() {
    std::string text = ReadWhole(GlobalSettings::PATH_SETTINGS).value_or("");
    auto settings = SerializeExtensions::Deserialize<Game::GameSettings>(text);
    if (!settings) return nullptr;
    Check(settings->ResolutionSize);
    Check(settings->InputMode);
    Check(settings->ShaderDetails);
    Check(settings->ReflectionsMode);
    Check(settings->CarLightMode);
    Check(settings->CarShadowMode);
    return settings;
}

void LoadSettings(const Game::GameSettings& fresh) {
    GameSettings = nullptr;
    try {
        GameSettings = ReadSettings();
    } catch (const std::exception&) {
        ShowDataError("error_read_file", "settings");
    }
    if (GameSettings) {
        // A frame rate of 0 would stop the game at its first frame.
        int& rate = GameSettings->TargetFrameRate;
        rate = std::clamp(rate, Game::GameSettings::TARGET_FRAMERATE_MIN, Game::GameSettings::TARGET_FRAMERATE_MAX);
        return;
    }
    GameSettings = New<Game::GameSettings>(fresh);
    SaveSettings();
}

void SaveSettings() {
    try {
        std::string text = SerializeExtensions::Serialize(*GameSettings, true);
        WriteSafely(GlobalSettings::PATH_SETTINGS, text);
    } catch (const std::exception&) {
        ShowDataError("error_save_file", "settings");
    }
}

static void Remove(const fs::path& path) {
    bool isFolder = fs::is_directory(fs::symlink_status(path));
    std::error_code fault;
    fs::remove_all(path, fault);  // removes a link, never what it leads to
    if (fault) ShowDataError(isFolder ? "error_delete_folder" : "error_delete_file", path.filename());
}

// Only what the game itself writes: a player may have named a folder that holds other things as well.
template <class Keep>
static void Clear(Keep keep) {
    std::error_code fault;
    std::vector<fs::path> found;
    for (auto& entry : fs::directory_iterator(GlobalSettings::PATH_DATA, fault))
        if (GlobalSettings::IsOwnFile(entry.path().filename().string(), fs::is_directory(entry.symlink_status(fault))))
            found.push_back(entry.path());
    for (const fs::path& path : found)
        if (!keep(path.string())) Remove(path);
}

void ClearRunFiles() {
    ProfileFiles::SetAside();
    Clear([](const std::string& path) {
        return path == GlobalSettings::PATH_SETTINGS || path == GlobalSettings::PATH_CONFIG_LOADED ||
               path.starts_with(GlobalSettings::PATH_SAVE_PROFILE);
    });
}

void ClearSave() {
    ProfileFiles::DropLateOnes();
    Clear([](const std::string&) { return false; });
}

void ClearAllCarCacheData() { Remove(fs::path(GlobalSettings::PATH_CACHE_VISUAL).parent_path()); }

}  // namespace Game::GlobalData
