#include "game/data/GlobalSettings.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/draw/Quality.h"
#include "engine/files/JsonFile.h"

namespace Game {

FIELDS(SecretMaterial, text, key, shift)
FIELDS(KeySettings, Configuration, DebugDigest, Save, Salt)

// Other sections of the file belong to others, who read them alike.
struct SettingsFile {
    KeySettings Keys;
    bool DebugMenu = false;
    TYPE(SettingsFile)
};
FIELDS(SettingsFile, Keys, DebugMenu)

namespace GlobalSettings {

std::string PATH_DATA, PATH_SAVE_PROFILE, PATH_SAVE_PROFILE_BACKUP, PATH_SETTINGS, PATH_CONFIG_LOADED,
    PATH_CACHE_VISUAL;

void Initialize(const std::string& persistentDataFolder) {
    if (persistentDataFolder.empty() || persistentDataFolder[0] != '/')
        throw Engine::Error("the data folder needs a full path, not \"" + persistentDataFolder + "\"");
    PATH_DATA = persistentDataFolder + (persistentDataFolder.ends_with('/') ? "" : "/");
    PATH_SAVE_PROFILE = PATH_DATA + "profile.save";
    PATH_SAVE_PROFILE_BACKUP = PATH_DATA + "profile.save.backup";
    PATH_SETTINGS = PATH_DATA + "settings";
    PATH_CONFIG_LOADED = PATH_DATA + "config";
    PATH_CACHE_VISUAL = PATH_DATA + "cacheV/";
}

bool IsOwnFile(std::string_view name, bool isFolder) {
    if (isFolder) return name == "cacheV";
    if (name.ends_with(".new")) name.remove_suffix(4);  // of a write that was cut off
    // Set aside as unreadable, with a number from the second on.
    if (size_t aside = name.find(".unreadable");
        aside != name.npos && (name.starts_with("profile.save") || name.starts_with("Boards.db")))
        name = name.substr(0, aside);
    constexpr std::string_view Files[] = {
        "profile.save",  "profile.save.backup", "settings",      "config", "hashm", "Boards.db",
        "Boards.db-wal", "Boards.db-shm",       "DebugRaceData", "cacheV"};  // a link may stand in the folder's place
    return std::ranges::find(Files, name) != std::end(Files);
}

float GetScreenRatio() {
    auto [width, height] = Engine::Quality::ScreenSize();
    return static_cast<float>(width) / static_cast<float>(height);
}

static const SettingsFile& File() {
    static const SettingsFile file = Engine::ReadJsonFile<SettingsFile>("Settings");
    return file;
}

const KeySettings& Keys() { return File().Keys; }
bool HasDebugMenu() { return File().DebugMenu; }

}  // namespace GlobalSettings

}  // namespace Game
