#pragma once

#include "game/data/Configurations.h"
#include "game/data/UserData.h"

namespace Game {

struct GameSettings;

// What there is once in the process. Main thread only.
namespace GlobalData {
extern Ptr<UserData> UserProfile;                 // none until the start has loaded or made it
extern Ptr<Game::Configurations> Configurations;  // the current one; a new one replaces it whole
extern Ptr<Game::GameSettings> GameSettings;
extern bool IsDebug;        // debug mode unlocked
extern bool ShowDebugMenu;  // debug menu offered

// Makes the built-in configuration current, unless there is one and it isn't forced. Throws when it can't be read;
// the current one then stays.
void LoadConfigurations(bool forced);
}  // namespace GlobalData

}  // namespace Game
