#include "game/backend/Parameters.h"

#include <algorithm>
#include <cstdlib>
#include <ctime>
#include <nlohmann/json.hpp>

#include "engine/files/Crypto.h"
#include "engine/files/Database.h"
#include "engine/files/Resources.h"
#include "engine/input/Device.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/online/OnlineSettings.h"
#include "game/start/ApplicationManager.h"

namespace Game {

namespace {

// Games keep their copy until a higher number is offered, so all that follows other rules gets one, older rules too. It
// is the minute of the start (seconds would leave the range of an int in 2038), which is high enough even when this
// database is an old copy that knows nothing of later rules. Hence only a program that ended just now, with the same
// rules, goes on with its number.
int64_t NumberOf(const std::string& rules, Database& database) {
    constexpr int Minute = 60;
    const std::string digest = Md5(rules);
    const int64_t now = std::time(nullptr);
    int64_t number = now / Minute;
    database.Script("CREATE TABLE IF NOT EXISTS rules (number INTEGER, digest TEXT, ended INTEGER)");
    {
        Database::Rows last = database.Query("SELECT number, digest, ended FROM rules");
        if (last.Next()) {
            bool isSame = last.Text(1) == digest && std::abs(now - last.Int(2)) < Minute;
            number = isSame ? last.Int(0) : std::max(number, last.Int(0) + 1);
        }
    }
    Database::Step step(database);
    database.Run("DELETE FROM rules");
    database.Run("INSERT INTO rules VALUES (?, ?, 0)", number, digest);
    step.Commit();
    return number;
}

}  // namespace

void EndOffer(const std::string& databaseFile) {
    Database(databaseFile).Run("UPDATE rules SET ended = ?", static_cast<int64_t>(std::time(nullptr)));
}

std::map<std::string, std::string> BackendParameters(const std::string& databaseFile) {
    const auto* file = Resources::Find(ResourceKind::Data, GlobalSettings::PATH_CONFIG_INBUILD);
    if (!file) throw ResourceError("there is no built-in configuration");
    Database database(databaseFile);
    const std::string api = OnlineSettings::Get().ApiVersion, key = GlobalSettings::Keys().Configuration,
                      rules = SecurityUtils::DecryptConfiguration(Resources::Read(*file), key),
                      number = std::to_string(NumberOf(rules, database));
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
