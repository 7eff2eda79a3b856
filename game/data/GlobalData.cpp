#include "game/data/GlobalData.h"

namespace Game::GlobalData {

Ptr<UserData> UserProfile;
Ptr<Game::Configurations> Configurations;
Ptr<Game::GameSettings> GameSettings;
bool IsDebug = false;
bool ShowDebugMenu = false;

}  // namespace Game::GlobalData
