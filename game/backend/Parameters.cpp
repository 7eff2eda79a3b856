#include "game/backend/Parameters.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <nlohmann/json.hpp>

#include "engine/core/Log.h"
#include "engine/files/Crypto.h"
#include "engine/files/Database.h"
#include "engine/files/Resources.h"
#include "engine/files/SafeFile.h"
#include "engine/input/Device.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/online/OnlineSettings.h"
#include "game/start/ApplicationManager.h"

namespace Game {

namespace {

// Games keep their copy until a higher number is offered, so all that follows other rules gets one, older rules too. It
// is the minute of the start: seconds would leave the range of an int in 2038. The same rules keep theirs, or whoever
// comes back to his running game would load them again, out of his race. But the database may be an old copy that knows
// nothing of what was offered since; then the file beside it, which isn't copied along, names another number.
int64_t NumberOf(const std::string& rules, const std::string& databaseFile) {
    constexpr int Minute = 60;
    const std::string digest = Md5(rules), besideFile = databaseFile + "-rules";
    const int64_t beside = std::atoll(ReadWhole(besideFile).value_or("").c_str());
    int64_t number = std::max(std::time(nullptr) / Minute, beside + 1);
    Database database(databaseFile);
    // Older programs, which can be started on this file again, write all three.
    database.Script("CREATE TABLE IF NOT EXISTS rules (number INTEGER, digest TEXT, ended INTEGER)");
    {
        Database::Rows last = database.Query("SELECT number, digest FROM rules");
        if (last.Next()) {
            if (last.Text(1) == digest && last.Int(0) == beside) return beside;
            number = std::max(number, last.Int(0) + 1);
        }
    }
    try {
        Database::Step step(database);
        database.Run("DELETE FROM rules");
        database.Run("INSERT INTO rules VALUES (?, ?, 0)", number, digest);
        step.Commit();
        WriteSafely(besideFile, std::to_string(number));
    } catch (const Error& fault) {  // on a full disk players can still read
        Log::Warning(fault.what());
    }
    return number;
}

}  // namespace

std::map<std::string, std::string> BackendParameters(const std::string& databaseFile) {
    const auto* file = Resources::Find(ResourceKind::Data, GlobalSettings::PATH_CONFIG_INBUILD);
    if (!file) throw ResourceError("there is no built-in configuration");
    const std::string api = OnlineSettings::Get().ApiVersion, key = GlobalSettings::Keys().Configuration,
                      rules = SecurityUtils::DecryptConfiguration(Resources::Read(*file), key),
                      number = std::to_string(NumberOf(rules, databaseFile));
    auto document = nlohmann::json::parse(rules);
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
