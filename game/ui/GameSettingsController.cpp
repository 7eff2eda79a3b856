#include "game/ui/GameSettingsController.h"

#include <array>

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/SettingsManager.h"

namespace Game {

FIELDS(GameSettingsContext, IsDebug, IsShowInputDialog, InputModeText, SoundsEnabled, MusicEnalbed, IsVibrate,
       IsMinResolution, IsMidResolution, IsMaxResolution, Is30Fps, IsCarHightQuaility, IsCarShadowHigh,
       IsCarLightsProjectional, IsPostProcessing, IsAntialiasing, IsAntialiasingRace, IsFogEnabled, IsFogRaceEnabled,
       IsSkidmarksEnabled, IsSmokeEnabled, Language, IsEnglish, IsRussian)
FIELDS(GameSettingsController, inputBgActive)
HANDLERS(GameSettingsController, OnSoundBtnHandler, OnMusicBtnHandler, OnVibrateBtnHandler, OnFpsBtnHandler,
         OnCarQualityBtnHandler, OnCarShadowBtnHandler, OnCarLightsModeBtnHandler, OnAntialiasingMenuBtnHandler,
         OnAntialiasingRaceBtnHandler, OnFogMenuBtnHandler, OnFogRaceBtnHandler, OnSkidmarksBtnHandler,
         OnSmokeBtnHandler, OnPostProcessingBtnHandler, OnResolutionToggleChanged, OnSelectLanguage,
         OnClickSelectInputMode, OnClickCloseInputDialog, OnTouchInputBtnHandler, OnTouchSteer_ButtonsNDBtnHandler,
         OnTouchSteer_SwipeOneNDBtnHandler, OnButtonsInputBtnHandler, OnAccSwipeInputBtnHandler,
         OnAccButtonsInputBtnHandler, OnJoystickSteer_SwipeOneNDBtnHandler, OnJoystickSteer_ButtonsNDBtnHandler)
FIELDS(GameSettingsRaceController, settingsPrefab, contentParent)

void GameSettingsRaceController::OnCreated() { Instantiate(settingsPrefab, contentParent.Get()); }

GameSettingsContext::GameSettingsContext() : IsDebug(GlobalData::IsDebug) {
    IsEnglish.Then([this](bool value) {
        if (value) IsRussian = false;
    });
    IsRussian.Then([this](bool value) {
        if (value) IsEnglish = false;
    });
}

void GameSettingsController::OnCreated() {
    context = ContextOf<GameSettingsContext>(Object());
    settings = GlobalData::GameSettings;
    UpdateContext();
    InvalidateInputBtns();
    context->Language = LanguageHelper::NameOf(settings->Language);
    UpdateLocalizationContext();
}

void GameSettingsController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::LOCALIZATION_CHANGED,
           &GameSettingsController::LocalizationChanged);
    Listen(EventManager::Instance(), EventTypeConstants::DEBUG_MODE_CHANGED,
           &GameSettingsController::OnDebugModeChanged);
}

void GameSettingsController::OnDebugModeChanged() { context->IsDebug = GlobalData::IsDebug; }

// ----------------------------------------------------------------------------------------------------- switches

void GameSettingsController::UpdateContext() {
    context->SoundsEnabled = !settings->MuteSounds;
    context->MusicEnalbed = !settings->MuteAudio;
    context->IsVibrate = settings->Vibration;
    context->IsMinResolution = settings->ResolutionSize == ScreenResolutionSize::DEFAULT_50;
    context->IsMidResolution = settings->ResolutionSize == ScreenResolutionSize::DEFAULT_70;
    context->IsMaxResolution = settings->ResolutionSize == ScreenResolutionSize::DEFAULT;
    context->Is30Fps = settings->TargetFrameRate == GameSettings::TARGET_FRAMERATE_MIN;
    context->IsCarHightQuaility = settings->ShaderDetails == ShaderDetailsType::Best;
    context->IsCarShadowHigh = settings->CarShadowMode == CarShadowSettingsMode::Best;
    context->IsCarLightsProjectional = settings->CarLightMode == CarLightSettingsMode::High;
    context->IsAntialiasing = settings->AntialiasingMenu == 2;
    context->IsAntialiasingRace = settings->AntialiasingTrack == 2;
    context->IsFogEnabled = settings->FogMenuEnabled;
    context->IsFogRaceEnabled = settings->FogTrackEnabled;
    context->IsSkidmarksEnabled = settings->SkidmarksEnabled;
    context->IsSmokeEnabled = settings->SmokeEnabled;
    context->IsPostProcessing = settings->PostProcess;
}

template <class Owner, class T>
void GameSettingsController::Set(T Owner::* field, T value) {
    SettingsManager::Change([&](GameSettings& live) { live.*field = value; });
    UpdateContext();
}

void GameSettingsController::OnFpsBtnHandler(bool state) {
    Set(&GameSettings::TargetFrameRate,
        state ? GameSettings::TARGET_FRAMERATE_MIN : GameSettings::TARGET_FRAMERATE_MAX);
}
void GameSettingsController::OnCarShadowBtnHandler(bool state) {
    Set(&GameSettings::CarShadowMode, state ? CarShadowSettingsMode::Best : CarShadowSettingsMode::Simple);
}
void GameSettingsController::OnCarLightsModeBtnHandler(bool state) {
    Set(&GameSettings::CarLightMode, state ? CarLightSettingsMode::High : CarLightSettingsMode::Low);
}
void GameSettingsController::OnAntialiasingMenuBtnHandler(bool state) {
    Set(&GameSettings::AntialiasingMenu, static_cast<uint8_t>(state ? 2 : 0));
}
void GameSettingsController::OnAntialiasingRaceBtnHandler(bool state) {
    Set(&GameSettings::AntialiasingTrack, static_cast<uint8_t>(state ? 2 : 0));
}
void GameSettingsController::OnCarQualityBtnHandler(bool state) {
    Set(&GameSettings::ShaderDetails, state ? ShaderDetailsType::Best : ShaderDetailsType::Simple);
}
void GameSettingsController::OnResolutionToggleChanged(int idx) {
    Set(&GameSettings::ResolutionSize, static_cast<ScreenResolutionSize>(idx));
}

// ----------------------------------------------------------------------------------------------------- language

void GameSettingsController::OnSelectLanguage(int systemLanguage) {
    Set(&GameSettings::Language, systemLanguage);
    LocalizationChanged();  // nobody is told when a device's unknown language was shown in this one already
}

void GameSettingsController::LocalizationChanged() {
    context->Language = LanguageHelper::NameOf(settings->Language);
    UpdateLocalizationContext();
    InvalidateInputBtns();
}

void GameSettingsController::UpdateLocalizationContext() {
    if (settings->Language == LocalizationManager::Russian) context->IsRussian = true;
    if (settings->Language == LocalizationManager::English) context->IsEnglish = true;
}

// --------------------------------------------------------------------------------------------------- input modes

void GameSettingsController::SwitchInput(CarInputMode mode) {
    Set(&GameSettings::InputMode, mode);
    InvalidateInputBtns();
    context->IsShowInputDialog = false;
}

void GameSettingsController::InvalidateInputBtns() {
    static constexpr std::array<const char*, 8> titles = {// by CarInputMode
                                                          "car_control_touch_title",
                                                          "car_control_buttons_title",
                                                          "3",
                                                          "car_control_buttons_title",
                                                          "car_control_accel_touch_title",
                                                          "car_control_accel_buttons_title",
                                                          "car_control_joy_title",
                                                          "8"};
    auto mode = static_cast<size_t>(settings->InputMode);
    for (size_t i = 0; i < inputBgActive.size(); ++i) inputBgActive[i]->SetActive(i == mode);
    context->InputModeText = LocalizationManager::Get(mode < titles.size() ? titles[mode] : "");
}

}  // namespace Game
