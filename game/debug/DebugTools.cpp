#include "game/debug/DebugTools.h"

#include <limits>

#include "engine/core/Format.h"
#include "engine/core/Json.h"
#include "engine/core/Random.h"
#include "engine/input/Touches.h"
#include "game/data/Config.h"
#include "game/data/GlobalData.h"
#include "game/data/GlobalSettings.h"
#include "game/debug/ContentFiles.h"
#include "game/debug/DebugServerUtilsDialogController.h"
#include "game/debug/ShowFullLogController.h"
#include "game/debug/TestAds.h"
#include "game/debug/TestStore.h"
#include "game/debug/WorkbenchTools.h"
#include "game/economy/CrateCrownSlotController.h"
#include "game/economy/RecipientReservedPrizesController.h"
#include "game/frame/CacheManager.h"
#include "game/frame/EventManager.h"
#include "game/frame/HashMD5.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"
#include "game/frame/Storage.h"
#include "game/online/AdsAlertController.h"
#include "game/online/OutsideServices.h"
#include "game/online/ZORVNotificationManager.h"
#include "game/race/RaceController.h"
#include "game/race/RaceStarter.h"
#include "game/race/StartLightsDialog.h"
#include "game/rules/RaceBooking.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/ReservedPrizes.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/MenuDialogs.h"
#include "game/ui/UiController.h"

namespace Game::DebugTools {

// Who leaves has no key any more to end what he has switched on.
static void EndTools() {
    for (const WorkbenchTool& tool : WorkbenchTools())
        if (tool.isOn && tool.isOn()) tool.run();
    SettingsManager::Instance()->SetDebugLog(false);
}

static void SetMode(bool on) {
    GlobalData::IsDebug = on;
    TestStore::Switch(on);
    TestAds::Switch(on);
    if (!on) EndTools();
    SaveGame();
    EventManager::DispatchEvent(EventTypeConstants::DEBUG_MODE_CHANGED);
}

bool EnterMode(const std::string& code) {
    if (HashMD5::Md5Sum(code) != GlobalSettings::Keys().DebugDigest) return false;
    SetMode(true);
    return true;
}

void LeaveMode() {
    if (GlobalData::IsDebug) SetMode(false);
}

void ListResources(DropDown& resources, InputField& amount) {
    resources.Clear();
    for (auto& resource : GlobalData::Configurations->Resources)
        resources.Add(New<ValueOption<std::string>>(resource->id, resource->id));
    resources.SelectQuietly(0);
    amount.SetTextQuietly("1");
}

void AddResource(const std::string& id, int amount) {
    Console::Info(Format("<color=#dddddd>Added resource: <color=#DAA520><b>\"{0}\"</b></color> in the amount of "
                         "<color=#DAA520><b>{1}</b></color></color>",
                         id, amount),
                  ConsoleChannelType::Resources);
    UserProfileExtensions::AddResource(User(), id, amount);
    SaveGame();
}

void RemoveResource(const std::string& id, int amount) {
    UserProfileExtensions::RemoveResource(User(), id, amount);
    SaveGame();
}

void ShowFullLog() { UiController::Instance()->ShowDialog<ShowFullLogController>("ShowFullLog")->Initialize(); }

void EndRace(bool isWon) {
    Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
    Ptr<RaceData> race = RaceGenerators::GenerateDebugRace("", car, {});
    race->Origin = RaceOrigin::Arena;
    RaceBooking::Book(*race, {.isWon = isWon, .isFinished = isWon});
    if (isWon) ReservedPrizes::Add(Profile(), {{"lucky_chip", 1}});
    if (auto* hub = UiController::Instance()->Object().FindInChildren<RecipientReservedPrizesController>())
        hub->CheckReservedPrizes();
}

void SendNotifications() {
    auto send = [](const char* title, const char* message, const char* icon) {
        OutsideServices::Notifications->Schedule({.id = Random::Range(0, std::numeric_limits<int>::max()),
                                                  .delay = TimeSpan::FromSeconds(5),
                                                  .title = title,
                                                  .message = message,
                                                  .smallIcon = icon});
    };
    send("Custom notification", "Message\nСообщение...", "bell");
    send("Notification", "Notification with app icon\nСообщение...", "star");
    send("Simple notification", "Customize icon and color\nСообщение...", "bell");
    ZORVNotificationManager::CancelAll();
    send("New Notification", "Это сообщение создано после очистка всех остальных", "message");
}

static Task<> JumpTheLights(Hold<StartLightsDialog> lights) {
    while (RaceRun::Current()->Phase() != RacePhase::Steady) co_await NextFrame();
    EventManager::DispatchEvent(EventTypeConstants::START_LIGHTS_FALSE_START);  // the car is off
    lights->Close(false);
}

void FalseStart() {
    auto* lights = Scenes::FindFirst<StartLightsDialog>();
    if (lights) lights->StartTask(JumpTheLights(*lights));
}

// The touch that asked for it would send it away at once.
static Task<> HintAfterTouch() {
    co_await Until([] { return Touches::Count() == 0; });
    ResourcesManager::InstantiatePrefab(UiController::Instance()->Object(), "Ui/Tutorial/RaceTutorial1");
}

void ShowHint() { UiController::Instance()->StartTask(HintAfterTouch()); }

void StartDuel() { RaceStarter::Start(RaceGenerators::GenerateDuelRace, SplashScreenType::RACE); }

void ShowCrownCrates() {
    auto* slot = UiController::Instance()->Object().FindInChildren<CrateCrownSlotController>();
    if (slot) slot->StartTask(slot->CrownCrateAnimation(0, GlobalData::Configurations->League.back()->ratingMin));
}

void SaveReplay() {
    auto* race = RaceController::Instance();
    const TrackData& track = *race->RaceData()->Track;
    ContentFiles::Save(ResourcesManager::ToPath(Config::REPLAYS_URI, track.Scene, track.Road, "recorded"),
                       ToJson(race->RaceActionRecords));
    MenuDialogs::Tell("debug_done");
}

void ShowServerId() {
    auto info = RaceMemberInfo::GeneratePlayer();
    UiController::Instance()
        ->ShowDialog<DebugServerUtilsDialogController>("DebugServerUtils")
        ->Initialize(Profile().IdRelease, info);
}

Task<> ShowAd(AdsType type) {
    auto dialog = UiController::Instance()->ShowDialog<AdsAlertController>("Alerts/AdsAlert");
    dialog->Initialize(type);
    co_await dialog->Wait();
    MenuDialogs::Tell(dialog->Result ? "debug_ad_seen" : "debug_ad_none");
}

void ClearCaches() {
    GlobalData::ClearAllCarCacheData();
    CacheManager::Clear();
    MenuDialogs::Tell("debug_done");
}

}  // namespace Game::DebugTools
