#pragma once

#include "game/data/Configurations.h"
#include "game/data/GameSettings.h"
#include "game/data/UserData.h"

namespace Game {

// What there is once in the process. Main thread only.
namespace GlobalData {
extern Ptr<UserData> UserProfile;                 // none until the start has loaded or made it
extern Ptr<Game::Configurations> Configurations;  // the current one; a new one replaces it whole
extern Ptr<Game::GameSettings> GameSettings;
extern int ClientVersion;   // a * 10000 + b * 100 + c of the running client a.b.c; set at the start
extern bool IsDebug;        // debug mode unlocked
extern bool ShowDebugMenu;  // debug menu offered

// Makes the built-in configuration current, unless there is one and it isn't forced. Throws when it can't be read;
// the current one then stays.
void LoadConfigurations(bool forced);
}  // namespace GlobalData

// The player and his progress. There is one in the process.
inline UserData& User() { return *GlobalData::UserProfile; }
inline ProfileData& Profile() { return *GlobalData::UserProfile->UserProfileData; }

}  // namespace Game
