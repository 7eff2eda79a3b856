#include <filesystem>
#include <fstream>
#include <sstream>

#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/files/SafeFile.h"
#include "engine/scene/Loop.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SecurityUtils.h"
#include "game/data/TextTools.h"
#include "game/data/UserShedulledUpdatesManager.h"
#include "game/frame/ApplicationManager.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LoadingProgressBarController.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkManager.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

// What the online start and the online resume ask of the backend. Every failure shows its dialog and asks again, as
// often as it takes: there is no offline fallback.
namespace Game {

namespace {

void Tell(const std::string& what, double since) {
    Console::Log("[ApplicationManager] " + what + ToText(Borrow(static_cast<float>(Time::Real() - since))),
                 ConsoleChannelType::Network);
}

std::string Parameter(const ResponseGetParameters& reply, const std::string& pattern) {
    auto found = reply.parameters.find(NetworkManager::Instance()->ParameterName(pattern));
    return found == reply.parameters.end() ? "" : found->second;
}
int Number(const ResponseGetParameters& reply, const std::string& pattern) {
    int number = 0;
    FromText(*TypePointer<int>, &number, Parameter(reply, pattern));
    return number;
}

int VersionOf(const Configurations& configuration) {
    auto found = configuration.Constants_dic.find("configurationVersion");
    if (found == configuration.Constants_dic.end()) throw FormatError("the configuration has no version");
    return ParseInt(found->second);
}

// On a worker: none for whatever is wrong with the file, a missing version too.
Ptr<Configurations> ReadConfiguration(const std::string& path, const std::string& key) {
    try {
        std::ifstream file(path, std::ios::binary);
        std::ostringstream text;
        text << file.rdbuf();
        Ptr<Configurations> configuration = Configurations::Load(SecurityUtils::DecryptConfiguration(text.str(), key));
        VersionOf(*configuration);
        return configuration;
    } catch (const std::exception&) {
        return nullptr;
    }
}

}  // namespace

Task<> ApplicationManager::ShowOverlayDialog(std::string name) {
    auto* ui = UiController::Instance();
    auto dialog = ui->ShowDialog(name, *ui->AlwaysOverlayCanvas);
    co_await dialog->Wait();
}

Task<Ptr<ResponseGetParameters>> ApplicationManager::Ask(List<std::string> parameters) {
    auto* network = NetworkManager::Instance();
    Ptr<RequestHandler> handler = network->Queue(New<RequestGetParameters>(network->apiVersion, parameters));
    co_await handler->WaitInCoroutine();
    Ptr<ResponseGetParameters> reply = handler->GetResult<ResponseGetParameters>();
    if (reply && reply->status != 0) {
        Console::Log("[ApplicationManager] Server returned error " + reply->error, ConsoleChannelType::Network);
        reply = nullptr;
    }
    if (!reply) co_await ShowOverlayDialog("ErrorServerTimeout");
    co_return reply;
}

Task<Ptr<ResponseGetParameters>> ApplicationManager::AskVersions(bool withKey) {
    List<std::string> parameters = {"config_version_{0}", "game_version"};
    if (withKey) parameters.push_back("config_key_{0}");
    double start = Time::Real();
    Ptr<ResponseGetParameters> reply;
    while (!reply) {
        while (!NetworkManager::Instance()->CheckNetworkHardwareConnection())
            co_await ShowOverlayDialog("ErrorInternetDisabled");
        Tell("CheckConnections ", start);
        start = Time::Real();
        reply = co_await Ask(parameters);
        Tell("Checking client and configuration version ", start);
    }
    GameDateTime::Initialize(reply->timestamp);
    int wanted = Number(*reply, "game_version");
    if (GlobalData::ClientVersion >= wanted) co_return reply;

    Console::Log("[ApplicationManager] Client is outdated (" + std::to_string(GlobalData::ClientVersion) +
                     "), new version " + std::to_string(wanted) + " ",
                 ConsoleChannelType::Network);
    co_await ShowOverlayDialog("ErrorClientIsOutdated");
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
        auto work = [path = GlobalSettings::PATH_CONFIG_LOADED, key] { return ReadConfiguration(path, key); };
        Ptr<Configurations> cached = co_await OnThread(work);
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
    double start = Time::Real();
    List<std::string> parameters = {"config_{0}"};
    Ptr<ResponseGetParameters> reply = co_await Ask(parameters);
    Tell("Received new config ", start);
    if (!reply) co_return Download::Retry;
    std::string text = Parameter(*reply, "config_{0}");
    // Read before it replaces the old file: a text that can't be read goes to the crash path and leaves no trace.
    Ptr<Configurations> configuration = Configurations::Load(SecurityUtils::DecryptConfiguration(text, key));
    VersionOf(*configuration);
    WriteSafely(GlobalSettings::PATH_CONFIG_LOADED, text);
    MakeCurrent(configuration);
    if (configVersion == offered) co_return Download::Done;
    Console::Log("[ApplicationManager] Server config received version mismatch");
    Loop::Quit();
    co_return Download::Quit;
}

Task<> ApplicationManager::RestoreOnline() {
    Started<> shown = SplashScreenController::Instance()->ShowByType(SplashScreenType::DEFAULT);
    co_await shown;
    Ref<ScreenController> screen = UiController::Instance()->GetCurrentScreen();
    if (screen) screen->SetEnabled(false);
    Ptr<ResponseGetParameters> reply = co_await AskVersions(false);
    if (!reply) co_return;
    if (configVersion >= Number(*reply, "config_version_{0}")) {
        UserShedulledUpdatesManager::Instance()->StartUpdating();
        if (screen) screen->SetEnabled(true);  // it hides the overlay
        co_return;
    }
    ResetTimeDefaults();  // the bar below moves in game time
    Started<> covered = SplashScreenController::Instance()->ShowByType(SplashScreenType::GAME_LOAD, true);
    co_await covered;
    auto* ui = UiController::Instance();
    auto dialog = ui->ShowDialog("ErrorConfigIsOutdated", *ui->AlwaysOverlayCanvas);
    Ref<LoadingProgressBarController> bar =
        SplashScreenController::Instance()->Current()->Object().FindInChildren<LoadingProgressBarController>();
    EventManager::DispatchEvent(LoadingProgressEvent(100));
    co_await Until([&] { return !bar || bar->progress >= 1; });
    dialog->Close(false);
    LoadGame();
}

}  // namespace Game
