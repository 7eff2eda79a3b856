#include <optional>

#include "engine/core/Errors.h"
#include "engine/core/TextTools.h"
#include "engine/files/SafeFile.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LoadingProgressBarController.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkManager.h"
#include "game/online/NetworkUtils.h"
#include "game/race/RaceStarter.h"
#include "game/rules/SeriesUtils.h"
#include "game/start/ApplicationManager.h"
#include "game/start/UserShedulledUpdatesManager.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

// What the online start and the online resume ask of the backend. Every failure shows its dialog and asks again, as
// often as it takes: there is no offline fallback.
namespace Game {

namespace {

Ptr<Request> RequestFor(const List<std::string>& parameters) {
    return New<RequestGetParameters>(NetworkManager::Instance()->apiVersion, parameters);
}
const std::string& Parameter(const ResponseGetParameters& reply, const std::string& pattern) {
    std::string name = NetworkManager::Instance()->ParameterName(pattern);
    auto found = reply.parameters.find(name);
    if (found == reply.parameters.end()) throw FormatError("the backend didn't send \"" + name + "\"");
    return found->second;
}
int Number(const ResponseGetParameters& reply, const std::string& pattern) {
    return ParseInt(Parameter(reply, pattern));
}

int VersionOf(const Configurations& configuration) {
    auto found = configuration.Constants_dic.find("configurationVersion");
    if (found == configuration.Constants_dic.end()) throw FormatError("the configuration has no version");
    return ParseInt(found->second);
}

// On a worker: none for whatever is wrong with the file, a missing version too.
Ptr<Configurations> ReadConfiguration(const std::string& path, const std::string& key) {
    try {
        std::string text = ReadWhole(path).value_or("");
        Ptr<Configurations> configuration = Configurations::Load(SecurityUtils::DecryptConfiguration(text, key));
        VersionOf(*configuration);
        return configuration;
    } catch (const std::exception&) {
        return nullptr;
    }
}

}  // namespace

Task<Ptr<ResponseGetParameters>> ApplicationManager::AskVersions(bool withKey) {
    List<std::string> parameters = {"config_version_{0}", "game_version"};
    if (withKey) parameters.push_back("config_key_{0}");
    Ptr<ResponseGetParameters> reply = co_await NetworkUtils::Ask<ResponseGetParameters>(
        RequestFor(parameters), "Checking client and configuration version ", "ApplicationManager");
    GameDateTime::Initialize(reply->timestamp);
    int wanted = Number(*reply, "game_version");
    if (GlobalData::ClientVersion >= wanted) co_return reply;

    Console::Log("[ApplicationManager] Client is outdated (" + std::to_string(GlobalData::ClientVersion) +
                     "), new version " + std::to_string(wanted) + " ",
                 ConsoleChannelType::Network);
    // Who comes back in a race hasn't left it.
    if (isInitialized) SeriesUtils::GiveBack();
    co_await NetworkUtils::ShowError("ErrorClientIsOutdated");
    GameSocialAccountUtils::OpenGameStorePage();
    Loop::Quit();
    co_return nullptr;
}

Task<bool> ApplicationManager::TakeCurrentConfiguration() {
    for (;;) {
        Ptr<ResponseGetParameters> reply = co_await AskVersions(true);
        if (!reply) co_return false;
        EventManager::DispatchEvent(LoadingProgressEvent(30));
        std::string key = Parameter(*reply, "config_key_{0}");
        int offered = Number(*reply, "config_version_{0}");
        Ptr<Configurations> cached = co_await OnThread(
            [path = GlobalSettings::PATH_CONFIG_LOADED, key] { return ReadConfiguration(path, key); });
        if (cached && VersionOf(*cached) >= offered) {
            MakeCurrent(cached);
            co_return true;
        }
        Download result = co_await DownloadConfiguration(key, offered);
        if (result != Download::Retry) co_return result == Download::Done;
    }
}

// The old one serves until then: what runs beside a load needs one.
void ApplicationManager::MakeCurrent(const Ptr<Configurations>& configuration) {
    GlobalData::Configurations = configuration;
    configVersion = VersionOf(*configuration);
}

Task<ApplicationManager::Download> ApplicationManager::DownloadConfiguration(std::string key, int offered) {
    Ptr<Request> request = RequestFor({"config_{0}"});
    Ptr<ResponseGetParameters> reply =
        co_await NetworkUtils::AskOnce<ResponseGetParameters>(request, "Received new config ", "ApplicationManager");
    if (!reply) co_return Download::Retry;
    std::string text = Parameter(*reply, "config_{0}");
    // Read before it replaces the old file: a text that can't be read goes to the crash path and leaves no trace.
    Ptr<Configurations> configuration = Configurations::Load(SecurityUtils::DecryptConfiguration(text, key));
    VersionOf(*configuration);
    try {
        WriteSafely(GlobalSettings::PATH_CONFIG_LOADED, text);
    } catch (const std::exception& error) {
        Console::Error(error.what());  // on a full disk the next start loads it again
    }
    MakeCurrent(configuration);
    if (configVersion == offered) co_return Download::Done;
    Console::Log("[ApplicationManager] Server config received version mismatch");
    Loop::Quit();
    co_return Download::Quit;
}

Task<> ApplicationManager::RestoreOnline() {
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    Ref<ScreenController> screen = UiController::Instance()->GetCurrentScreen();
    if (screen) screen->SetEnabled(false);
    std::optional<RaceStarter::Hold> hold(std::in_place);  // newer rules end a race that is on its way
    Ptr<ResponseGetParameters> reply = co_await AskVersions(false);
    if (!reply) co_return;
    if (configVersion >= Number(*reply, "config_version_{0}")) {
        hold.reset();
        UserShedulledUpdatesManager::Instance()->StartUpdating();
        co_await Until([] { return !RaceStarter::IsRunning(); });  // nobody shall see a race being built
        if (screen) screen->SetEnabled(true);
        // One that is still being set up hides it at its end; it may have been opened meanwhile.
        screen = UiController::Instance()->GetCurrentScreen();
        if (!screen || screen->IsInit()) SplashScreenController::Instance()->Hide();
        co_return;
    }
    HoldRace();
    co_await SplashScreenController::Instance()->ShowByType(SplashScreenType::GAME_LOAD, true);
    Started<bool> message = StartTask(NetworkUtils::ShowError("ErrorConfigIsOutdated"));
    Ref<LoadingProgressBarController> bar =
        SplashScreenController::Instance()->Current()->Object().FindInChildren<LoadingProgressBarController>();
    EventManager::DispatchEvent(LoadingProgressEvent(100));
    co_await Until([&] { return !bar || bar->progress >= 1; });
    message.Stop();
    LoadGame();
}

}  // namespace Game
