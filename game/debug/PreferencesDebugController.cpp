#include "game/debug/PreferencesDebugController.h"

#include <stdexcept>

#include "engine/core/Format.h"
#include "engine/core/TextTools.h"
#include "engine/input/Device.h"
#include "game/data/GlobalData.h"
#include "game/debug/DebugTools.h"
#include "game/debug/WorkbenchController.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LogAppEvents.h"
#include "game/frame/SettingsManager.h"
#include "game/frame/Storage.h"
#include "game/online/NetworkManager.h"
#include "game/online/OutsideServices.h"
#include "game/rules/NicknameGenerator.h"
#include "game/rules/ProgressionRules.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/MenuDialogs.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(PreferencesDebugContext, IsDebug, IsLogger, CurrentTime, Version, HasFyberCacheInterstitial,
       HasChartboostCacheInterstitial, HasFyberCacheRewardedVideo, FyberCacheInterstitialTimestamp,
       FyberCacheRewardedVideoTimestamp)
FIELDS(PreferencesDebugController, resourcesDropdown, amountInputField, sensivityInputField, accelNullZoneInputField,
       multInputField, adsText, matchmakingText)
HANDLERS(PreferencesDebugController, OnEnterPasswordBtnHandler, OnDisableDebugBtnHandler, OnWorkbenchBtnHandler,
         OnEnableDisableLoggerBtnHandler, OnShowFullLogBtnHandler, OnGenerateErrorBtnHandler,
         OnCleanAllCacheDataBtnHandler, OnAddResBtnHandler, OnRemoveResBtnHandler, OnSaveJoysticks, OnChangeMatchmaking,
         OnRestartTimeTasks, OnRefreshEventLuckyChips, OnRegenerateSeriesBtnHandler, OnGenerateNickname,
         OnIntegrationTestEventSend, OnOpenDateTimeSettingsBtnHandler, OnOpenWiFiSettingsBtnHandler, OnSwitchOnOffAds,
         OnRemovePurchasesCountHandler, OnShowInterstitialsAdBtnHandler, OnShowRewardVideoAdBtnHandler,
         OnCacheFyberInterstitialBtnHandler, OnCacheFyberRewardedVideoBtnHandler,
         OnCacheChartboostInterstitialBtnHandler, OnShowAdsAnalyzerBtnHandler, OnRateMeBtnHandler, OnClickVibrate)

PreferencesDebugContext::PreferencesDebugContext() : IsDebug(GlobalData::IsDebug) {}

void PreferencesDebugController::OnCreated() {
    context = ContextOf<PreferencesDebugContext>(Object());
    context->IsLogger = SettingsManager::Instance()->DebugLog;
    DebugTools::ListResources(*resourcesDropdown, *amountInputField);
    const GameSettings& settings = *GlobalData::GameSettings;
    sensivityInputField->SetTextQuietly(Format("{0}", settings.AccelerometerInputSensivity));
    accelNullZoneInputField->SetTextQuietly(Format("{0}", settings.AccelerometerInputUNullZone));
    multInputField->SetTextQuietly(Format("{0}", settings.JoystickInputSensivity));
    ShowSwitches();
}

void PreferencesDebugController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::DEBUG_MODE_CHANGED,
           &PreferencesDebugController::OnDebugModeChanged);
    InvokeRepeating(&PreferencesDebugController::UpdateCurrentTime, 0, 1);
}

void PreferencesDebugController::OnDisabled() { CancelInvoke(); }

void PreferencesDebugController::OnDebugModeChanged() {
    context->IsDebug = GlobalData::IsDebug;
    context->IsLogger = SettingsManager::Instance()->DebugLog;
}

void PreferencesDebugController::UpdateCurrentTime() {
    context->Version = "v" + Device::ApplicationVersion();
    context->CurrentTime = Format("{0:MM/dd/yyyy  HH:mm:ss}", GameDateTime::NowTimeZone());
}

void PreferencesDebugController::ShowSwitches() {
    adsText->SetText(Profile().PurchasesAmount > 0 ? "SwitchAds ON" : "SwitchAds OFF");
    matchmakingText->SetText(NetworkManager::Instance()->isOnlineMatchmaking ? "online" : "offline");
}

// -------------------------------------------------------------------------------------------- debug mode and its log

void PreferencesDebugController::OnEnterPasswordBtnHandler(const std::string& code) { DebugTools::EnterMode(code); }
void PreferencesDebugController::OnDisableDebugBtnHandler() { DebugTools::LeaveMode(); }
void PreferencesDebugController::OnWorkbenchBtnHandler() { WorkbenchController::Switch(); }

void PreferencesDebugController::OnEnableDisableLoggerBtnHandler(bool on) {
    SettingsManager::Instance()->SetDebugLog(on);
    context->IsLogger = on;
}

void PreferencesDebugController::OnShowFullLogBtnHandler() { DebugTools::ShowFullLog(); }
void PreferencesDebugController::OnGenerateErrorBtnHandler() {
    throw std::runtime_error("Debug ERROR! Now will be caused by errors");  // takes the way of every unexpected one
}
void PreferencesDebugController::OnCleanAllCacheDataBtnHandler() { DebugTools::ClearCaches(); }

// --------------------------------------------------------------------------------------------- profile and settings

void PreferencesDebugController::OnAddResBtnHandler() {
    if (!amountInputField->text.empty())
        DebugTools::AddResource(resourcesDropdown->Value<std::string>(), ParseInt(amountInputField->text));
}
void PreferencesDebugController::OnRemoveResBtnHandler() {
    if (!amountInputField->text.empty())
        DebugTools::RemoveResource(resourcesDropdown->Value<std::string>(), ParseInt(amountInputField->text));
}

void PreferencesDebugController::OnSaveJoysticks() {
    GameSettings& settings = *GlobalData::GameSettings;
    settings.AccelerometerInputSensivity = ParseFloatOr(sensivityInputField->text, 0);
    settings.AccelerometerInputUNullZone = ParseFloatOr(accelNullZoneInputField->text, 0);
    settings.JoystickInputSensivity = ParseFloatOr(multInputField->text, 0);
    GlobalData::SaveSettings();
    SaveGame();
}

void PreferencesDebugController::OnChangeMatchmaking() {
    bool& online = NetworkManager::Instance()->isOnlineMatchmaking;
    online = !online;
    ShowSwitches();
}

void PreferencesDebugController::OnRestartTimeTasks() {
    for (auto& task : Profile().TimeTasks) {
        auto config =
            First(GlobalData::Configurations->TimeTasks, [&](auto& one) { return one.resource == task->ResourceId; });
        if (config) ProgressionRules::Restart(*task, *config);
    }
    SaveGame();
    MenuDialogs::Tell("debug_done");
}

void PreferencesDebugController::OnRefreshEventLuckyChips() {
    Profile().EventLuckyChipsProgress.clear();
    UserProfileExtensions::AddResource(User(), "lucky_chip", 1);
    SaveGame();
    MenuDialogs::Tell("debug_done");
}

void PreferencesDebugController::OnRegenerateSeriesBtnHandler() {
    SeriesUtils::ResetAll();
    MenuDialogs::Tell("debug_done");
}

void PreferencesDebugController::OnGenerateNickname() {
    auto name = [] { return NicknameGenerator::GenerateNickname(); };
    Console::Info(Format("{0}, {1}, {2}", name(), name(), name()));
}

void PreferencesDebugController::OnIntegrationTestEventSend() {
    EventManager::DispatchEvent(LogAppBasicEvent(LogAppEventType::TestEvent));
}

// ------------------------------------------------------------------------------------------- store, ads and the device

void PreferencesDebugController::OnSwitchOnOffAds() {
    Profile().PurchasesAmount = Profile().PurchasesAmount > 0 ? 0 : 1;
    SaveGame();
    ShowSwitches();
}

void PreferencesDebugController::OnRemovePurchasesCountHandler() {
    Profile().PurchasesAmount = 0;
    Profile().Bank.SpecialOffers.clear();
    ShowSwitches();
    MenuDialogs::Tell("debug_done");
}

Task<> PreferencesDebugController::OnShowInterstitialsAdBtnHandler() {
    return DebugTools::ShowAd(AdsType::Interstitial);
}
Task<> PreferencesDebugController::OnShowRewardVideoAdBtnHandler() {
    return DebugTools::ShowAd(AdsType::RewardedVideo);
}
// What the networks answer stands in the log.
void PreferencesDebugController::OnCacheFyberInterstitialBtnHandler() {
    OutsideServices::OfferWall->ToCacheAd(AdsType::Interstitial);
}
void PreferencesDebugController::OnCacheFyberRewardedVideoBtnHandler() {
    OutsideServices::OfferWall->ToCacheAd(AdsType::RewardedVideo);
}
void PreferencesDebugController::OnCacheChartboostInterstitialBtnHandler() {
    OutsideServices::Interstitials->ToCacheAd(AdsType::Interstitial);
}
void PreferencesDebugController::OnShowAdsAnalyzerBtnHandler() { OutsideServices::OfferWall->OpenTestScreen(); }
void PreferencesDebugController::OnRateMeBtnHandler() { UiController::Instance()->ShowDialog("RateMe"); }
void PreferencesDebugController::OnClickVibrate() {
    if (!Device::Vibrate()) MenuDialogs::Tell("debug_no_vibration");
}

static void OpenDeviceSettings(const char* page) {
    if (Device::OpenSettings(page)) return;
    Console::Error(Format("This device has no settings page {0}", page));
    MenuDialogs::Tell("debug_no_settings");
}
void PreferencesDebugController::OnOpenDateTimeSettingsBtnHandler() {
    OpenDeviceSettings("android.settings.DATE_SETTINGS");
}
void PreferencesDebugController::OnOpenWiFiSettingsBtnHandler() {
    OpenDeviceSettings("android.settings.WIFI_SETTINGS");
}

}  // namespace Game
