#include "game/online/OnlineSettings.h"

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/files/Resources.h"

namespace Game {

namespace {
struct OnlineFile {
    OnlineSettings Online;
    TYPE(OnlineFile)
};
}  // namespace

FIELDS(OnlineSettings, ApiVersion, UrlDebug, UrlRelease, IsRelease, StorePage)
FIELDS(OnlineFile, Online)

const OnlineSettings& OnlineSettings::Get() {
    static const OnlineSettings settings = [] {
        const auto* file = Engine::Resources::Find(Engine::ResourceKind::Data, "Settings");
        if (!file) throw Engine::ResourceError("there is no resource \"Settings\"");
        return Engine::FromJson<OnlineFile>(Engine::Resources::Read(*file)).Online;
    }();
    return settings;
}

}  // namespace Game
