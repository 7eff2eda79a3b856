#include "game/backend/Parameters.h"

#include <sys/stat.h>

#include <nlohmann/json.hpp>

#include "engine/files/Resources.h"
#include "engine/input/Device.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/online/OnlineSettings.h"
#include "game/start/ApplicationManager.h"

namespace Game {

// Games keep their copy until a higher number is offered, so each build has its own: the minute in which it was made.
// Seconds would leave the range of an int in 2038.
static std::string NumberOf(const Resources::File& configuration) {
    struct stat made{};
    if (stat(configuration.path.c_str(), &made) != 0) throw ResourceError(configuration.shown + " can't be read");
    return std::to_string(made.st_mtime / 60);
}

std::map<std::string, std::string> BackendParameters() {
    const auto* file = Resources::Find(ResourceKind::Data, GlobalSettings::PATH_CONFIG_INBUILD);
    if (!file) throw ResourceError("there is no built-in configuration");
    const std::string api = OnlineSettings::Get().ApiVersion, key = GlobalSettings::Keys().Configuration,
                      number = NumberOf(*file);
    auto document = nlohmann::json::parse(SecurityUtils::DecryptConfiguration(Resources::Read(*file), key));
    for (auto& constant : document["Constants"])
        if (constant["id"] == "configurationVersion") constant["value"] = number;
    // Older games have no models or rules for what this version brought.
    int version = ApplicationManager::ParseVersion(Device::ApplicationVersion());
    return {{"game_version", std::to_string(version)},
            {"config_version_" + api, number},
            {"config_key_" + api, key},
            {"config_" + api, SecurityUtils::EncryptConfiguration(document.dump())}};
}

}  // namespace Game
