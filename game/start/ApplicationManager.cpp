#include "game/start/ApplicationManager.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/Errors.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LoadingProgressBarController.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/Storage.h"
#include "game/online/GameSocialAccountUtils.h"
#include "game/online/NetworkManager.h"
#include "game/online/ZORVNotificationManager.h"
#include "game/rules/ClaimRules.h"
#include "game/start/ContentFolder.h"
#include "game/start/RulesDialogs.h"
#include "game/start/UserShedulledUpdatesManager.h"
#include "game/ui/ErrorDialogController.h"
#include "game/ui/KeyButton.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ApplicationManager, saveSignalCount, showDebugMenu)

void ApplicationManager::OnCreated() {
    Singleton::OnCreated();
    AnswerRules();
    logCallback = Log::AddCallback(
        [this](auto& condition, auto& stackTrace, Log::Type type) { CaptureLogThread(condition, stackTrace, type); });
}

void ApplicationManager::OnDestroyed() {
    Log::RemoveCallback(logCallback);
    Singleton::OnDestroyed();
}

void ApplicationManager::OnStart() {
    Listen(EventManager::Instance(), EventTypeConstants::SAVE_GAME, &ApplicationManager::OnSaveGame);
    Listen(EventManager::Instance(), EventTypeConstants::RACE_BOOKED, &ApplicationManager::OnRaceBooked);
    Listen(EventManager::Instance(), ClaimCarEvent::ID, &ApplicationManager::OnClaimCar);
    Listen(EventManager::Instance(), EventTypeConstants::REFRESH_DISABLE, &ApplicationManager::OnRefreshDisable);
    Listen(EventManager::Instance(), EventTypeConstants::REFRESH_ENABLE, &ApplicationManager::OnRefreshEnable);
    Listen(EventManager::Instance(), EventTypeConstants::SOCIAL_ACCOUNT_CHANGED,
           &ApplicationManager::OnSocialAccountChanged);
    StartTask(StartRoutine());
}

void ApplicationManager::OnSocialAccountChanged() {
    if (GlobalData::UserProfile) GameSocialAccountUtils::UpdateSocialAccounts(Profile());
}

// --------------------------------------------------------------------------------------------- pause, resume, quit

// Whoever wakes up the device by a key means no button, least of all that of the race's pause.
static Task<> WakeUp() {
    constexpr float Drowsy = 1;  // the system may tell of that key a little later
    KeyButton::Silence silence;
    co_await RealSeconds(Drowsy);
}

void ApplicationManager::OnPause(bool paused) {
    Console::Log(std::string("[ApplicationManager] app pause ") + (paused ? "True" : "False"));
    if (!paused) StartTask(WakeUp());
    if (!isInitialized) return;
    auto* network = NetworkManager::Instance();
    if (paused) {
        ZORVNotificationManager::SendAll();
        GlobalData::SaveProfile();
        if (network->isOnline) network->CleanPendingRequests();
        return;
    }
    if (network->isOnline && !canInterrupt) return;
    ZORVNotificationManager::CancelAll();
    if (network->isOnline) {
        // One resume at a time, and none beside a load or before one, which checks the same things.
        if (loading.Done() && restoring.Done() && !IsCrashShown()) restoring = StartTask(RestoreOnline());
        return;
    }
    GameDateTime::Initialize(std::max(DateTime::UtcNow(), GameDateTime::UtcNow()));  // it never runs back
    UserShedulledUpdatesManager::Instance()->StartUpdating();
}

void ApplicationManager::OnQuit() {
    if (!isInitialized) return;
    ZORVNotificationManager::SendAll();
    GlobalData::SaveProfile();
}

// ------------------------------------------------------------------------------------------------------- saves

void ApplicationManager::OnSaveGame() {
    isSaveProfile = isChanged = true;
    if (saving.Done()) saving = StartTask(SaveSoon());
}

// Many a player closes the game in the second after the finish.
void ApplicationManager::OnRaceBooked() { StartTask(GlobalData::TrySaveProfileAsync()); }

// So that a fault, a kill or a power cut costs a second, not the last races. A full disk is no reason to interrupt a
// race: the player is told at the next overlay or pause.
Task<> ApplicationManager::SaveSoon() {
    constexpr float Delay = 1;
    while (isChanged) {
        co_await RealSeconds(Delay);
        isChanged = false;
        co_await GlobalData::TrySaveProfileAsync();
    }
}

Task<> ApplicationManager::SaveAndSyncronizeShedulled() {
    if (!isSaveProfile) co_return;
    isSaveProfile = false;
    if (++savedCount < saveSignalCount) co_return;
    co_await GlobalData::SaveProfileAsync();
    savedCount = 0;
}

Task<> ApplicationManager::SaveAndSyncronize() {
    isSaveProfile = false;  // before the profile is read, so that a change made meanwhile is saved next time
    co_await GlobalData::SaveProfileAsync();
}

// -------------------------------------------------------------------------------------------------- the crash path

// On the thread that logged: only what is safe there. The dialog and the reload follow on the main thread.
void ApplicationManager::CaptureLogThread(const std::string& condition, const std::string& stackTrace, Log::Type type) {
    std::string details = condition + "\n" + stackTrace;
    if (type == Log::Type::Error) Console::Error("Not critical ERROR:" + details);
    if (type != Log::Type::Exception) return;
    GlobalData::SuspectProfile();  // here, since a save may come before the dialog
    Console::Error("Unhandled EXCEPTION:" + details);
    CallOnMainThread([details] {
        if (IsInstantiated()) Instance()->ShowCrash(details);
    });
}

void ApplicationManager::ShowCrash(const std::string& details) {
    if (IsCrashShown() || !UiController::IsInstantiated()) return;
    errorDialog = UiController::Instance()->ShowErrorDialog(LocalizationManager::Get("error_unknown"), details).Body();
    StopAllTasks();
    HoldRace();
    wayOut.OnFault();
    OfferWayOut();
    // Broken rules of a server would bring the fault back at every start, also after it has better ones.
    std::error_code ignored;
    std::filesystem::remove(GlobalSettings::PATH_CONFIG_LOADED, ignored);
    EventManager::DispatchEvent(LoadingProgressEvent(15));
    StartTask(ReloadAfterCrash());
}

void ApplicationManager::OfferWayOut() {
    bool isBackup = wayOut.Offered() == WayOut::Kind::Backup;
    if (wayOut.Offered() == WayOut::Kind::None) return;
    auto& dialog = errorDialog->Object().Get<ErrorDialogController>();
    // Nobody shall give up his progress for a fault of the installation.
    if (std::string damaged = DamagedFile(FilesBy::Contents); !damaged.empty())
        return dialog.Add(LocalizationManager::Get("error_damaged_file", damaged));
    dialog.Offer(LocalizationManager::Get(isBackup ? "error_again_backup" : "error_again_new_game"),
                 LocalizationManager::Get(isBackup ? "error_take_backup" : "error_take_new_game"),
                 [this] { wayOut.Take(); });
}

Task<> ApplicationManager::ReloadAfterCrash() {
    co_await errorDialog->Wait();
    if (GlobalData::GameSettings)
        LoadGame();
    else
        co_await StartRoutine();  // it had not come far: there was no place for the game's files, for example
}

}  // namespace Game
