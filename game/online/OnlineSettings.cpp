#include "game/online/OnlineSettings.h"

#include "engine/files/JsonFile.h"

namespace Game {

namespace {
struct OnlineFile {
    OnlineSettings Online;
    TYPE(OnlineFile)
};
}  // namespace

FIELDS(OnlineSettings, ApiVersion, UrlDebug, UrlRelease, IsRelease, NtpServer, StorePage)
FIELDS(OnlineFile, Online)

const OnlineSettings& OnlineSettings::Get() {
    static const OnlineSettings settings = Engine::ReadJsonFile<OnlineFile>("Settings").Online;
    return settings;
}

}  // namespace Game
