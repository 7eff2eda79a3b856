#pragma once

#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "engine/ui/InputField.h"
#include "engine/ui/Label.h"
#include "game/ui/DialogController.h"

namespace Game {

class UserProfileContext : public Context {
    TYPE_OF(UserProfileContext, Context)
};

// The player's own page, and one for developers.
class UserProfileController : public DialogController {
public:
    Ref<CanvasGroup> settingsTab, debugTab;
    Ptr<Template> debugPrefab;     // made when its tab is chosen
    Ref<SceneObject> debugParent;  // where
    Ref<SceneObject> settingsTabButton, debugTabButton;

    void OnSettingsTabHandler() { ShowTab(settingsTab); }
    void OnDebugTabHandler();

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(UserProfileController, DialogController)

private:
    void ShowTab(Ref<CanvasGroup> tab);
    Ref<CanvasGroup> currentTab;
};

// Who the player is, and what can be done with the profile.
class UserProfileTabController : public Component {
public:
    Ref<Label> levelText, versionText, timeZoneText;
    Ref<Image> flagImage;
    Ref<SceneObject> flagMarker;  // while he still has the first one
    Ref<InputField> codeField;

    Task<> OnFlagBtnHandler();
    void OnSettingsBtnHandler();
    Task<> OnTimeZoneBtnHandler();  // the change, or why it has to wait
    void OnCodeEntered(const std::string& code);
    Task<> OnRestoreBtnHandler();  // purchases that were paid for and didn't arrive
    void OnTutorialBtnHandler();
    void OnTourBtnHandler();  // once the first race is over
    Task<> OnSaveBtnHandler();
    Task<> OnClearSaveBtnHandler();  // starts anew; ends the game

    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(UserProfileTabController, Component)

private:
    void UpdateLevel();
    void UpdateFlag();
    void UpdateTimeZone();
};

}  // namespace Game
