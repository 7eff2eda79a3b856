#pragma once

#include "engine/core/Log.h"
#include "game/data/Configurations.h"
#include "game/data/UserData.h"
#include "game/frame/Singleton.h"
#include "game/start/WayOut.h"
#include "game/ui/DialogController.h"

namespace Game {

struct ResponseGetParameters;

// Brings the game from process start to the first screen, and back there after an unhandled error or when the
// configuration is out of date; keeps it through pause, resume and quit; paces the saves.
class ApplicationManager : public Singleton<ApplicationManager> {
public:
    int saveSignalCount = 5;  // overlay shows with a pending save for each write
    bool showDebugMenu = false;
    int configVersion = 0;       // of the configuration that the online load took
    bool isInitialized = false;  // a game load has finished once

    void LoadGame();
    void ClaimFirstCar();
    // What a player begins with: resources by the configuration, the client's version. For every new profile.
    static Ptr<UserData> CreateProfile();
    static int ParseVersion(const std::string& version);  // throws for anything but a.b.c in numbers

    bool IsNeedSave() const { return isSaveProfile; }
    Task<> SaveAndSyncronizeShedulled();  // the periodic save: writes with every fifth call that finds a change
    Task<> SaveAndSyncronize();           // at once

    void OnCreated() override;
    void OnStart() override;
    void OnPause(bool paused) override;
    void OnQuit() override;
    void OnDestroyed() override;
    TYPE_OF(ApplicationManager, Component)

private:
    // Loading (ApplicationLoad.cpp)
    Task<> StartRoutine();
    Task<> OpenLoad();
    Task<> LoadGameRoutine();
    Task<> LoadGameRoutineOnline();
    Task<> LoadProfile(bool online);
    void FinishLoad();
    void HoldRace();                        // until the load that follows ends it
    Task<bool> TakeCurrentConfiguration();  // false: the game ends

    // Talking to the backend behind its dialogs, without limit (ApplicationVersions.cpp)
    enum class Download { Done, Retry, Quit };
    Task<Ptr<ResponseGetParameters>> AskVersions(bool withKey);  // none: the client is too old, the game ends
    void MakeCurrent(const Ptr<Configurations>& configuration);
    Task<Download> DownloadConfiguration(std::string key, int offered);
    Task<> RestoreOnline();

    // The crash path
    void CaptureLogThread(const std::string& condition, const std::string& stackTrace, Log::Type type);
    bool IsCrashShown() const { return errorDialog && errorDialog->IsOpened(); }
    void ShowCrash(const std::string& details);
    void OfferWayOut();
    Task<> ReloadAfterCrash();

    void OnSaveGame();
    void OnRaceBooked();
    Task<> SaveSoon();
    void OnClaimCar() { StartTask(SaveAndSyncronize()); }  // too dear to be lost with the next fault
    void OnRefreshDisable() { canInterrupt = false; }
    void OnRefreshEnable() { canInterrupt = true; }
    void OnSocialAccountChanged();

    int savedCount = 0;
    bool isSaveProfile = false;  // for the next overlay
    bool isChanged = false;      // since the last save that came soon after a change
    bool canInterrupt = true;
    Ref<DialogController> errorDialog;
    WayOut wayOut;
    Started<> loading, restoring, saving;
    int logCallback = 0;
};

}  // namespace Game
