#pragma once

#include <functional>

#include "engine/scene/Context.h"
#include "engine/ui/DropDown.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Toggle.h"
#include "game/data/GraphicsOptions.h"
#include "game/ui/DialogController.h"

namespace Game {

class AdsCallbackEvent;

enum class SettingsDialogCategoryType { Graphics, Audio, Other, Lang, Debug };
ENUM(SettingsDialogCategoryType)

// Names of values are keys of texts: the dialog shows them in the player's language.
class SettingsDialogContext : public Context {
public:
    SettingsDialogContext();
    Property<SettingsDialogCategoryType> Category;
    Property<GraphicsSettingsType> GraphicsSettings;

    Property<std::string> AntialiasingMenu, AntialiasingTrack;  // samples
    Property<std::string> FpsConstraints;
    Property<std::string> CarLights, CarShadow, Reflections, ShaderDetails;
    Property<std::string> Exhaust{"Off"}, Skidmarks{"Off"}, Smoke{"Off"}, PostProcess{"Off"};  // or "On"
    Property<std::string> FogMenu{"False"}, FogTrack{"False"};                                 // or "True"

    Property<bool> SoundEnabled, AudioEnabled, VibrationEnabled;
    Property<std::string> Language;
    Property<bool> IsDebug;
    Property<std::string> CurrentTime, Version;
    TYPE_OF(SettingsDialogContext, Context)
};

// The player's settings, one control at a time. Every change acts at once and is written at once; closing the dialog
// keeps it. The pause of a race shows the same settings by GameSettingsController.
class SettingsDialogController : public DialogController {
public:
    Ref<ToggleGroup> categoryToggleGroup;
    Ref<ToggleGroup> graphicsToggleGroup;    // by GraphicsSettingsType
    Ref<ToggleGroup> resolutionToggleGroup;  // by ScreenResolutionSize
    Ref<DropDown> resourcesDropdown;
    Ref<InputField> amountInputField;

    void OnCategoryToggleChanged(int value);
    void OnGraphicsToggleChanged(int idx);
    void OnResolutionToggleChanged(int idx);

    void OnCarLightsModeBtnHandler() { Next(GraphicsOptions::CarLights); }
    void OnCarShadowModeBtnHandler() { Next(GraphicsOptions::CarShadow); }
    void OnReflectionsBtnHandler() { Next(GraphicsOptions::Reflections); }
    void OnShaderDetailsBtnHandler() { Next(GraphicsOptions::ShaderDetails); }
    void OnFpsBtnHandler() { Next(GraphicsOptions::FrameRate); }
    void OnAntialiasingMenuBtnHandler() { Next(GraphicsOptions::AntialiasingMenu); }
    void OnAntialiasingTrackBtnHandler() { Next(GraphicsOptions::AntialiasingTrack); }
    void OnFogTrackBtnHandler() { Next(GraphicsOptions::FogTrack); }
    void OnFogMenuBtnHandler() { Next(GraphicsOptions::FogMenu); }
    void OnExhaustBtnHandler() { Next(GraphicsOptions::Exhaust); }
    void OnSkidmarksBtnHandler() { Next(GraphicsOptions::Skidmarks); }
    void OnSmokeBtnHandler() { Next(GraphicsOptions::Smoke); }
    void OnPostProcessBtnHandler() { Next(GraphicsOptions::PostProcess); }

    void OnLanguageBtnHandler();
    Task<> OnControlsBtnHandler();  // the ways to steer
    void OnSoundBtnHandler();
    void OnMusicBtnHandler();
    void OnVibrationBtnHandler();
    void OnSaveAndSyncronizeBtnHandler();
    void OnRateMeBtnHandler();

    // For developers, in debug mode
    void OnDebugBtnHandler();  // leaves it
    void OnCleanAllCacheDataBtnHandler();
    void OnApplyResBtnHandler();
    void OnGenerateErrorBtnHandler();
    void OnShowFullLogBtnHandler();
    Task<> OnTestAdsVideoBtnHandler();

    void OnCreated() override;
    TYPE_OF(SettingsDialogController, DialogController)

private:
    void UpdateUi();
    void UpdateCurrentTime() { UpdateUi(); }
    void UpdateGraphicsPressetsUI();
    void UpdateScreenResolutionUI();
    void Next(const GraphicsOption& option) { Change(option.next); }
    void Flip(bool GameSettings::* field);
    void Change(const std::function<void(GameSettings&)>& change);
    void OnAdsAppVideoHandler(const AdsCallbackEvent& event);
    Task<> SyncAndSave();

    Ptr<SettingsDialogContext> context;
    Ptr<GameSettings> settings;  // the live ones
};

}  // namespace Game
