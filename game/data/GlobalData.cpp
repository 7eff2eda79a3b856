#include "game/data/GlobalData.h"

#include "engine/core/Errors.h"
#include "engine/files/Resources.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"

namespace Game::GlobalData {

Ptr<UserData> UserProfile;
Ptr<Game::Configurations> Configurations;
Ptr<Game::GameSettings> GameSettings;
int ClientVersion = 0;
bool IsDebug = false;
bool ShowDebugMenu = false;

void LoadConfigurations(bool forced) {
    if (Configurations && !forced) return;
    const auto* file = Resources::Find(ResourceKind::Data, GlobalSettings::PATH_CONFIG_INBUILD);
    if (!file) throw ResourceError("there is no built-in configuration");
    Configurations = Game::Configurations::Load(
        SecurityUtils::DecryptConfiguration(Resources::Read(*file), GlobalSettings::Keys().Configuration));
}

}  // namespace Game::GlobalData
