#include "engine/core/Errors.h"
#include "engine/core/Time.h"
#include "engine/files/DataFolder.h"
#include "engine/input/Device.h"
#include "engine/scene/Loop.h"
#include "game/car/RaceRun.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/GameTime.h"
#include "game/frame/LoadingProgressBarController.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/LogAppEvents.h"
#include "game/frame/SettingsManager.h"
#include "game/frame/Storage.h"
#include "game/online/FacebookManager.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkManager.h"
#include "game/online/ZORVNotificationManager.h"
#include "game/rules/CarContextManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/SeasonAccounts.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/ShedulledUpdates.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/start/ApplicationManager.h"
#include "game/start/UserShedulledUpdatesManager.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

// From process start to the first screen.
namespace Game {

namespace {
void Progress(int percent) { EventManager::DispatchEvent(LoadingProgressEvent(percent)); }
}  // namespace

int ApplicationManager::ParseVersion(const std::string& version) {
    int parts[3] = {};
    std::string_view rest = version;
    for (int& part : parts) {
        auto dot = rest.find('.');
        FromText(*TypePointer<int>, &part, rest.substr(0, dot));
        rest = dot == rest.npos ? std::string_view() : rest.substr(dot + 1);
    }
    return parts[0] * 10000 + parts[1] * 100 + parts[2];
}

Task<> ApplicationManager::StartRoutine() {
    ZORVNotificationManager::CancelAll();
    GlobalSettings::Initialize(DataFolder::Path());
    GlobalData::ClientVersion = ParseVersion(Device::ApplicationVersion());
    GlobalData::LoadSettings(SettingsManager::FreshSettings());
    SettingsManager::ApplyAll(*GlobalData::GameSettings);
    co_await Until([] { return SplashScreenController::IsInstantiated(); });
    SplashScreenController::Instance()->workBelow = [this] {
        return IsNeedSave() ? StartTask(SaveAndSyncronizeShedulled()) : Started<>();
    };
    // Whoever leaves the game and starts it at once meets the old one, which still saves.
    constexpr double Patience = 3;
    double latest = Time::Real() + Patience;
    co_await Until([latest] { return DataFolder::Claim() || Time::Real() > latest; });
    if (!DataFolder::Claim()) {
        auto dialog = UiController::Instance()->ShowErrorDialog(LocalizationManager::Get("error_second_game"));
        co_await dialog->Wait();
        Loop::Quit();
        co_return;
    }

    double start = Time::Real();
    SplashScreenController::Instance()->ShowGameLoad();
    Progress(15);
    GlobalData::ShowDebugMenu = showDebugMenu || GlobalSettings::HasDebugMenu();
    auto* network = NetworkManager::Instance();
    network->isOnline |= !network->IsLocal();
    GameSocialAccountUtils::AuthenticateOnLoad([](bool) {
        if (IsInstantiated()) Instance()->LoadGame();
    });
    Console::Log("[ApplicationManager] " + ToText(Borrow(static_cast<float>(Time::Real() - start))));
}

void ApplicationManager::LoadGame() {
    GameTime::ResetTimeDefaults();  // a paused race may have ended here
    wayOut.OnLoad();
    loading.Stop();
    restoring.Stop();
    loading = NetworkManager::Instance()->isOnline ? StartTask(LoadGameRoutineOnline()) : StartTask(LoadGameRoutine());
}

Task<> ApplicationManager::OpenLoad() {
    auto* splash = SplashScreenController::Instance();
    auto* ui = UiController::Instance();
    ui->StopAllTasks();  // what is underway would end this load by a cover of its own
    if (!splash->IsActive()) co_await splash->ShowByType(SplashScreenType::GAME_LOAD, true);
    if (CarContextManager::IsInstantiated()) CarContextManager::Instance()->ClearCars();
    ui->StopAllTasks();  // also what has begun meanwhile
    ui->CloseAllScreens();
    co_await UiController::UnloadScenes();
}

Task<> ApplicationManager::LoadGameRoutine() {
    co_await OpenLoad();
    Progress(100);
    try {
        Console::Info("Load config from <color=#228822><b>RESOURCES FOLDER</b></color>...");
        GlobalData::LoadConfigurations(true);
    } catch (const std::exception& error) {
        Console::Error(error.what());
        GlobalData::Configurations = nullptr;
    }
    if (!GlobalData::Configurations) {
        LogAppErrorEvent event;
        event.Parameters["Message"] = "error_parsing_data";
        event.Parameters["TechInfo"] = "config";
        EventManager::DispatchEvent(event);
        auto dialog =
            UiController::Instance()->ShowErrorDialog(LocalizationManager::Get("error_parsing_data", "config"));
        co_await dialog->Wait();
        Loop::Quit();
        co_return;
    }
    co_await LoadProfile(false);
    FinishLoad();
}

Task<> ApplicationManager::LoadGameRoutineOnline() {
    co_await OpenLoad();
    Progress(15);
    if (!co_await TakeCurrentConfiguration()) co_return;
    Progress(80);
    co_await LoadProfile(true);
    FinishLoad();
    SeasonAccounts::Renew(User());  // he may have another name since the server last heard of him
}

Ptr<UserData> ApplicationManager::CreateProfile() {
    auto user = New<UserData>();
    user->UserProfileData->Created = GameDateTime::UtcNow().WholeSeconds();
    user->UserProfileData->LastGameClientVersion = GlobalData::ClientVersion;
    for (auto& row : GlobalData::Configurations->ResourcesDefault)
        UserProfileExtensions::AddResource(*user->UserProfileData, row->id, row->amount);
    return user;
}

Task<> ApplicationManager::LoadProfile(bool online) {
    Ptr<UserData> user = co_await GlobalData::LoadProfileAsync();
    wayOut.OnProfile(!user);
    if (!user) {
        GlobalData::ClearRunFiles();
        user = CreateProfile();
        EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::CreateAccount));
        EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::NewSave));
    }
    GlobalData::UserProfile = user;
    if (online)
        user->UserProfileData->IsClockBehind = false;  // it is the backend's
    else if (!isInitialized)
        ShedulledUpdates::StartClock();  // before the save, which tells the time
    GameSocialAccountUtils::UpdateSocialAccounts(*user->UserProfileData);
    if (online) {
        if (!user->UserProfileData->SocialAccounts.FacebookId.empty()) FacebookManager::UserRequestLogin();
        Progress(100);
    }
    co_await GlobalData::SaveProfileAsync();
}

// At once: below a dialog or an overlay it would run on without its driver, and be lost.
void ApplicationManager::HoldRace() {
    if (RaceRun* race = RaceRun::Current()) race->Pause();
}

void ApplicationManager::FinishLoad() {
    UserShedulledUpdatesManager::Instance()->StartUpdating();
    if (isInitialized) SeriesUtils::GiveBack();  // what was underway, the game itself has ended
    SeriesUtils::End();
    SeriesUtils::Validate();  // who left the game in a race has lost it
    if (User().Cars.empty())
        ClaimFirstCar();
    else
        UiController::Instance()->ShowScreen(ScreenType::Map);
    isInitialized = true;
}

void ApplicationManager::ClaimFirstCar() {
    Ptr<CarConfig> first = ConfigurationsExtensions::GetFirstCarConfig(GlobalData::Configurations->Cars);
    UiController::Instance()->ShowScreen(ScreenType::CarClaim, first->id, false);
}

}  // namespace Game
