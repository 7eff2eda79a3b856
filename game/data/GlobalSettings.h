#pragma once

#include <string>
#include <string_view>

#include "engine/core/Type.h"

// Where the game keeps its files, and the values of "Settings" that a release replaces.
namespace Game {

// Made into a password only when it is needed (SecurityUtils::Change).
struct SecretMaterial {
    std::string text;
    std::string key;
    int16_t shift = 0;
    TYPE(SecretMaterial)
};

struct KeySettings {
    std::string Configuration;  // password of the built-in configuration
    std::string DebugDigest;    // MD5 of what unlocks the debug mode
    SecretMaterial Save;        // a save can only be read with the values that wrote it
    SecretMaterial Salt;
    TYPE(KeySettings)
};

namespace GlobalSettings {

void Initialize(const std::string& persistentDataFolder);

// Whether the game writes a file (or folder) of this name there; only such may be removed. Who keeps a new file in the
// data folder adds its name to the list.
bool IsOwnFile(std::string_view name, bool isFolder);

extern std::string PATH_DATA;  // ends with a separator, like PATH_CACHE_VISUAL
extern std::string PATH_SAVE_PROFILE;
extern std::string PATH_SAVE_PROFILE_BACKUP;
extern std::string PATH_SETTINGS;
extern std::string PATH_CONFIG_LOADED;  // the downloaded configuration
extern std::string PATH_CACHE_VISUAL;   // pictures of cars and of their vinyls
inline constexpr const char* PATH_CONFIG_INBUILD = "Configs/Config";

inline constexpr int SCREEN_WIDTH_DEFAULT = 1000;
inline constexpr int SCREEN_HEIGHT_DEFAULT = 563;
inline constexpr float SCREEN_RATIO_DEFAULT = 1.776199f;
inline constexpr int CHANGE_TIME_ZONE_INTERVAL = 20;

float GetScreenRatio();  // width to height

const KeySettings& Keys();  // read once, from any thread
bool HasDebugMenu();        // for whoever builds the game

}  // namespace GlobalSettings

}  // namespace Game
