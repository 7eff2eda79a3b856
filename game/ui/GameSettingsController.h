#pragma once

#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "game/data/GameSettings.h"
#include "game/ui/DialogController.h"

namespace Game {

class GameSettingsContext : public Context {
public:
    GameSettingsContext();
    Property<bool> IsDebug, IsShowInputDialog;
    Property<std::string> InputModeText;
    Property<bool> SoundsEnabled, MusicEnalbed, IsVibrate;
    Property<bool> IsMinResolution, IsMidResolution, IsMaxResolution;
    Property<bool> Is30Fps, IsCarHightQuaility, IsCarShadowHigh, IsCarLightsProjectional, IsPostProcessing;
    Property<bool> IsAntialiasing, IsAntialiasingRace, IsFogEnabled, IsFogRaceEnabled;
    Property<bool> IsSkidmarksEnabled, IsSmokeEnabled;
    Property<std::string> Language;
    Property<bool> IsEnglish, IsRussian;  // one switches the other off
    TYPE_OF(GameSettingsContext, Context)
};

// The settings as switches: a panel that stands in other dialogs. Each switch hands over its new state; it acts and is
// written at once. The hub's settings are the SettingsDialogController.
class GameSettingsController : public Component {
public:
    std::vector<Ref<SceneObject>> inputBgActive;  // marks of the input modes, by CarInputMode

    void OnSoundBtnHandler(bool state) { Set(&GameSettings::MuteSounds, !state); }
    void OnMusicBtnHandler(bool state) { Set(&GameSettings::MuteAudio, !state); }
    void OnVibrateBtnHandler(bool state) { Set(&GameSettings::Vibration, state); }
    void OnFpsBtnHandler(bool state);
    void OnCarQualityBtnHandler(bool state);
    void OnCarShadowBtnHandler(bool state);
    void OnCarLightsModeBtnHandler(bool state);
    void OnAntialiasingMenuBtnHandler(bool state);
    void OnAntialiasingRaceBtnHandler(bool state);
    void OnFogMenuBtnHandler(bool state) { Set(&GameSettings::FogMenuEnabled, state); }
    void OnFogRaceBtnHandler(bool state) { Set(&GameSettings::FogTrackEnabled, state); }
    void OnSkidmarksBtnHandler(bool state) { Set(&GameSettings::SkidmarksEnabled, state); }
    void OnSmokeBtnHandler(bool state) { Set(&GameSettings::SmokeEnabled, state); }
    void OnPostProcessingBtnHandler(bool state) { Set(&GameSettings::PostProcess, state); }
    void OnResolutionToggleChanged(int idx);
    void OnSelectLanguage(int systemLanguage);

    void OnClickSelectInputMode() { context->IsShowInputDialog = true; }
    void OnClickCloseInputDialog() { context->IsShowInputDialog = false; }
    void OnTouchInputBtnHandler() { SwitchInput(CarInputMode::TouchFull); }
    void OnTouchSteer_ButtonsNDBtnHandler() { SwitchInput(CarInputMode::ButtonsFull2); }
    void OnTouchSteer_SwipeOneNDBtnHandler() { SwitchInput(CarInputMode::TouchSteer_SwipeOneND); }
    void OnButtonsInputBtnHandler() { SwitchInput(CarInputMode::ButtonsFull); }
    void OnAccSwipeInputBtnHandler() { SwitchInput(CarInputMode::AccelSteer_SwipeOneND); }
    void OnAccButtonsInputBtnHandler() { SwitchInput(CarInputMode::AccelSteer_ButtonsND); }
    void OnJoystickSteer_SwipeOneNDBtnHandler() { SwitchInput(CarInputMode::JoystickSteer_SwipeOneND); }
    void OnJoystickSteer_ButtonsNDBtnHandler() { SwitchInput(CarInputMode::JoystickSteer_ButtonsND); }

    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(GameSettingsController, Component)

private:
    template <class Owner, class T>
    void Set(T Owner::* field, T value);
    void UpdateContext();
    void UpdateLocalizationContext();
    void SwitchInput(CarInputMode mode);
    void InvalidateInputBtns();
    void LocalizationChanged();
    void OnDebugModeChanged();

    Ptr<GameSettingsContext> context;
    Ptr<GameSettings> settings;  // the live ones
};

// The panel as a dialog of its own, for the pause of a race.
class GameSettingsRaceController : public DialogController {
public:
    Ptr<Template> settingsPrefab;
    Ref<SceneObject> contentParent;
    void OnCreated() override;
    TYPE_OF(GameSettingsRaceController, DialogController)
};

}  // namespace Game
