#pragma once

#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "game/ui/DialogController.h"

namespace Game {

enum class PreferencesControllerTab { None = 0, Settings = 1, Debug = 9 };
ENUM(PreferencesControllerTab)

class PreferencesContext : public Context {
public:
    PreferencesContext();
    Property<bool> IsSettingsCurrent, IsDebugCurrent;
    Property<bool> IsDebug;
    TYPE_OF(PreferencesContext, Context)
};

// The settings outside of a race, one page at a time.
class PreferencesController : public DialogController {
public:
    Ptr<Template> settingsPrefab, debugPrefab;
    Ref<SceneObject> contentParent;

    void OnSettingsBtnHandler() { ShowPage(PreferencesControllerTab::Settings, settingsPrefab); }
    void OnDebugBtnHandler() { ShowPage(PreferencesControllerTab::Debug, debugPrefab); }

    void OnCreated() override { OnSettingsBtnHandler(); }
    TYPE_OF(PreferencesController, DialogController)

private:
    void ShowPage(PreferencesControllerTab tab, const Ptr<Template>& page);
    PreferencesControllerTab current = PreferencesControllerTab::None;
    Ref<SceneObject> content;
};

}  // namespace Game
