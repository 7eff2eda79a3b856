#pragma once

#include <string>

#include "engine/core/Type.h"

namespace Game {

// Section "Online" of "Settings", which a release replaces.
struct OnlineSettings {
    std::string ApiVersion;
    std::string UrlDebug, UrlRelease;  // of the backend
    bool IsRelease = false;
    std::string NtpServer;  // tells the time without the backend
    std::string StorePage;  // web address of the game in the platform's store
    static const OnlineSettings& Get();
    TYPE(OnlineSettings)
};

}  // namespace Game
