#include "game/hub/SettingsDialogController.h"

#include <algorithm>
#include <array>

#include "engine/core/Errors.h"
#include "engine/core/Format.h"
#include "engine/core/TextTools.h"
#include "engine/input/Device.h"
#include "game/data/GlobalData.h"
#include "game/debug/DebugTools.h"
#include "game/frame/Console.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/SettingsManager.h"
#include "game/start/ApplicationManager.h"
#include "game/ui/GameSettingsController.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

ENUM_VALUES(SettingsDialogCategoryType, Graphics, Audio, Other, Lang, Debug)
FIELDS(SettingsDialogContext, Category, GraphicsSettings, AntialiasingMenu, AntialiasingTrack, FpsConstraints,
       CarLights, CarShadow, Reflections, ShaderDetails, Exhaust, Skidmarks, Smoke, PostProcess, FogMenu, FogTrack,
       SoundEnabled, AudioEnabled, VibrationEnabled, Language, IsDebug, CurrentTime, Version)
FIELDS(SettingsDialogController, categoryToggleGroup, graphicsToggleGroup, resolutionToggleGroup, resourcesDropdown,
       amountInputField)
HANDLERS(SettingsDialogController, OnCategoryToggleChanged, OnGraphicsToggleChanged, OnResolutionToggleChanged,
         OnCarLightsModeBtnHandler, OnCarShadowModeBtnHandler, OnReflectionsBtnHandler, OnShaderDetailsBtnHandler,
         OnFpsBtnHandler, OnAntialiasingMenuBtnHandler, OnAntialiasingTrackBtnHandler, OnFogTrackBtnHandler,
         OnFogMenuBtnHandler, OnExhaustBtnHandler, OnSkidmarksBtnHandler, OnSmokeBtnHandler, OnPostProcessBtnHandler,
         OnLanguageBtnHandler, OnControlsBtnHandler, OnSoundBtnHandler, OnMusicBtnHandler, OnVibrationBtnHandler,
         OnSaveAndSyncronizeBtnHandler, OnRateMeBtnHandler, OnDebugBtnHandler, OnCleanAllCacheDataBtnHandler,
         OnApplyResBtnHandler, OnGenerateErrorBtnHandler, OnShowFullLogBtnHandler, OnTestAdsVideoBtnHandler)

namespace {

// By GraphicsSettingsType. Not those that a new install starts with.
constexpr std::array GRAPHICS_PRESSETS = {
    GraphicsPresset{.ShaderDetails = ShaderDetailsType::Simple, .SmokeEnabled = false, .Water = false},
    GraphicsPresset{.AntialiasingMenu = 2, .Water = false, .TargetFrameRate = GameSettings::TARGET_FRAMERATE_MAX},
    GraphicsPresset{.AntialiasingMenu = 2,
                    .AntialiasingTrack = 2,
                    .CarLightMode = CarLightSettingsMode::High,
                    .Water = false,
                    .TargetFrameRate = GameSettings::TARGET_FRAMERATE_MAX},
};

// By the order of the tree: the group itself knows them only once they have come to life.
void Choose(const ToggleGroup& group, int index) {
    auto toggles = group.Object().FindAll<Toggle>(true);
    toggles.at(static_cast<size_t>(std::clamp(index, 0, static_cast<int>(toggles.size()) - 1)))->SetOn(true);
}

}  // namespace

SettingsDialogContext::SettingsDialogContext() : IsDebug(GlobalData::IsDebug) {}

void SettingsDialogController::OnCreated() {
    context = ContextOf<SettingsDialogContext>(Object());
    settings = GlobalData::GameSettings;
    Choose(*categoryToggleGroup, 0);
    UpdateScreenResolutionUI();
    UpdateGraphicsPressetsUI();
    DebugTools::ListResources(*resourcesDropdown, *amountInputField);
    UpdateUi();
    Listen(EventManager::Instance(), EventTypeConstants::DEBUG_MODE_CHANGED, &SettingsDialogController::UpdateUi);
    Listen(EventManager::Instance(), AdsCallbackEvent::ID, &SettingsDialogController::OnAdsAppVideoHandler);
    InvokeRepeating(&SettingsDialogController::UpdateCurrentTime, 0, 1);
}

// ------------------------------------------------------------------------------------------------ what is shown

void SettingsDialogController::UpdateUi() {
    context->AntialiasingMenu = GraphicsOptions::AntialiasingMenu.text(*settings);
    context->AntialiasingTrack = GraphicsOptions::AntialiasingTrack.text(*settings);
    context->CarLights = GraphicsOptions::CarLights.text(*settings);
    context->CarShadow = GraphicsOptions::CarShadow.text(*settings);
    context->Exhaust = GraphicsOptions::Exhaust.text(*settings);
    context->Skidmarks = GraphicsOptions::Skidmarks.text(*settings);
    context->Smoke = GraphicsOptions::Smoke.text(*settings);
    context->FogMenu = GraphicsOptions::FogMenu.text(*settings);
    context->FogTrack = GraphicsOptions::FogTrack.text(*settings);
    context->FpsConstraints = GraphicsOptions::FrameRate.text(*settings);
    context->ShaderDetails = GraphicsOptions::ShaderDetails.text(*settings);
    context->Reflections = GraphicsOptions::Reflections.text(*settings);
    context->PostProcess = GraphicsOptions::PostProcess.text(*settings);
    context->Version = "v" + Device::ApplicationVersion();
    context->SoundEnabled = !settings->MuteSounds;
    context->AudioEnabled = !settings->MuteAudio;
    context->VibrationEnabled = settings->Vibration;
    context->Language = LanguageHelper::NameOf(LocalizationManager::CurrentLanguage());
    context->IsDebug = GlobalData::IsDebug;
    context->CurrentTime = Format("{0:HH:mm:ss}", GameDateTime::NowTimeZone());
}

void SettingsDialogController::UpdateGraphicsPressetsUI() {
    auto found = std::ranges::find(GRAPHICS_PRESSETS, settings->ToGraphicsPresset());
    context->GraphicsSettings = static_cast<GraphicsSettingsType>(found - GRAPHICS_PRESSETS.begin());
    Choose(*graphicsToggleGroup, static_cast<int>(*context->GraphicsSettings));
}

void SettingsDialogController::UpdateScreenResolutionUI() {
    Choose(*resolutionToggleGroup, static_cast<int>(settings->ResolutionSize));
}

void SettingsDialogController::OnCategoryToggleChanged(int value) {
    context->Category = static_cast<SettingsDialogCategoryType>(value);
}

// ----------------------------------------------------------------------------------------------------- graphics

void SettingsDialogController::OnGraphicsToggleChanged(int idx) {
    // Custom is nothing to choose: back to the one that holds.
    if (static_cast<GraphicsSettingsType>(idx) != GraphicsSettingsType::Custom)
        SettingsManager::Change(
            [&](GameSettings& live) { live.FromGraphicsPresset(GRAPHICS_PRESSETS.at(static_cast<size_t>(idx))); });
    UpdateGraphicsPressetsUI();
    UpdateUi();
}

void SettingsDialogController::OnResolutionToggleChanged(int idx) {
    Change([idx](GameSettings& live) { live.ResolutionSize = static_cast<ScreenResolutionSize>(idx); });
}

void SettingsDialogController::Change(const std::function<void(GameSettings&)>& change) {
    SettingsManager::Change(change);
    UpdateGraphicsPressetsUI();
    UpdateUi();
}

// ------------------------------------------------------------------------------------- sound, language and others

void SettingsDialogController::Flip(bool GameSettings::* field) {
    Change([field](GameSettings& live) { live.*field = !(live.*field); });
}

void SettingsDialogController::OnSoundBtnHandler() { Flip(&GameSettings::MuteSounds); }
void SettingsDialogController::OnMusicBtnHandler() { Flip(&GameSettings::MuteAudio); }
void SettingsDialogController::OnVibrationBtnHandler() { Flip(&GameSettings::Vibration); }

void SettingsDialogController::OnLanguageBtnHandler() {
    auto& all = LocalizationManager::SupportedLanguages;
    auto current = std::ranges::find(all, LocalizationManager::CurrentLanguage());
    int next = all[static_cast<size_t>(current - all.begin() + 1) % all.size()];
    Change([next](GameSettings& live) { live.Language = next; });
}

// The panel of the preferences changes the same settings. Whoever leaves its list without a choice comes back here.
Task<> SettingsDialogController::OnControlsBtnHandler() {
    auto dialog = UiController::Instance()->ShowDialog("Preferences");
    auto panel = ContextOf<GameSettingsContext>(dialog->Object().FindInChildren<GameSettingsController>()->Object());
    panel->IsShowInputDialog = true;
    const CarInputMode before = settings->InputMode;
    co_await Until([&] { return !dialog->IsOpened() || !panel->IsShowInputDialog; });
    if (settings->InputMode == before) dialog->Close(true);
    co_await dialog->Wait();
    UpdateScreenResolutionUI();
    UpdateGraphicsPressetsUI();
    UpdateUi();
}

void SettingsDialogController::OnSaveAndSyncronizeBtnHandler() { StartTask(SyncAndSave()); }

Task<> SettingsDialogController::SyncAndSave() {
    auto* splash = SplashScreenController::Instance();
    co_await splash->ShowByType(SplashScreenType::DEFAULT);
    co_await ApplicationManager::Instance()->SaveAndSyncronize();
    splash->Hide();
}

void SettingsDialogController::OnRateMeBtnHandler() { UiController::Instance()->ShowDialog("RateMe"); }

// -------------------------------------------------------------------------------------------------- for developers

void SettingsDialogController::OnDebugBtnHandler() {
    if (GlobalData::IsDebug) {
        DebugTools::LeaveMode();
        Choose(*categoryToggleGroup, 0);  // its own page is gone
        OnCategoryToggleChanged(0);
    }
    UpdateUi();
}

void SettingsDialogController::OnCleanAllCacheDataBtnHandler() { DebugTools::ClearCaches(); }
void SettingsDialogController::OnApplyResBtnHandler() {
    if (!amountInputField->text.empty())
        DebugTools::AddResource(resourcesDropdown->Value<std::string>(), ParseInt(amountInputField->text));
}
void SettingsDialogController::OnShowFullLogBtnHandler() { DebugTools::ShowFullLog(); }
Task<> SettingsDialogController::OnTestAdsVideoBtnHandler() { return DebugTools::ShowAd(AdsType::RewardedVideo); }

void SettingsDialogController::OnAdsAppVideoHandler(const AdsCallbackEvent& event) {
    Console::Info("<color=#dddddd>Ads request result: <b>" + EnumToText(event.AdsCallbackEventType) + "</b></color>");
}

void SettingsDialogController::OnGenerateErrorBtnHandler() {
    Console::Error("Now will be caused by errors");
    Ref<SceneObject>()->SetActive(false);  // there is none: the error takes the way of every unexpected one
}

}  // namespace Game
