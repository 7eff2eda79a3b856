#pragma once

#include "engine/scene/Context.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "game/Game.h"

namespace Game {

class PreferencesDebugContext : public Context {
public:
    PreferencesDebugContext();
    Property<bool> IsDebug, IsLogger;
    Property<std::string> CurrentTime, Version;
    // What the ad networks hold ready. Nobody tells yet.
    Property<bool> HasFyberCacheInterstitial, HasChartboostCacheInterstitial, HasFyberCacheRewardedVideo;
    Property<std::string> FyberCacheInterstitialTimestamp, FyberCacheRewardedVideoTimestamp;
    TYPE_OF(PreferencesDebugContext, Context)
};

// The page for developers in the profile and in the preferences. A code opens the debug mode, and with it all the rest.
class PreferencesDebugController : public Component {
public:
    Ref<DropDown> resourcesDropdown;
    Ref<InputField> amountInputField;
    Ref<InputField> sensivityInputField, accelNullZoneInputField;  // of steering by tilt
    Ref<InputField> multInputField;                                // sensitivity of the joystick
    Ref<Label> adsText, matchmakingText;

    void OnEnterPasswordBtnHandler(const std::string& code);
    void OnDisableDebugBtnHandler();
    void OnWorkbenchBtnHandler();

    void OnEnableDisableLoggerBtnHandler(bool on);
    void OnShowFullLogBtnHandler();
    void OnGenerateErrorBtnHandler();
    void OnCleanAllCacheDataBtnHandler();

    void OnAddResBtnHandler();
    void OnRemoveResBtnHandler();
    void OnSaveJoysticks();
    void OnChangeMatchmaking();  // by the backend or on this device

    void OnRestartTimeTasks();
    void OnRefreshEventLuckyChips();      // the board is covered again, with a chip to open it
    void OnRegenerateSeriesBtnHandler();  // no series has any wins
    void OnGenerateNickname();            // three into the log
    void OnIntegrationTestEventSend();

    void OnSwitchOnOffAds();  // as for a player who has bought something
    void OnRemovePurchasesCountHandler();
    Task<> OnShowInterstitialsAdBtnHandler();
    Task<> OnShowRewardVideoAdBtnHandler();
    void OnCacheFyberInterstitialBtnHandler();
    void OnCacheFyberRewardedVideoBtnHandler();
    void OnCacheChartboostInterstitialBtnHandler();
    void OnShowAdsAnalyzerBtnHandler();
    void OnRateMeBtnHandler();
    void OnClickVibrate();
    void OnOpenDateTimeSettingsBtnHandler();
    void OnOpenWiFiSettingsBtnHandler();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(PreferencesDebugController, Component)

private:
    void OnDebugModeChanged();
    void UpdateCurrentTime();
    void ShowSwitches();
    Ptr<PreferencesDebugContext> context;
};

}  // namespace Game
