#include "game/ui/PreferencesController.h"

#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"

namespace Game {

ENUM_VALUES(PreferencesControllerTab, None, Settings, Debug)
FIELDS(PreferencesContext, IsSettingsCurrent, IsDebugCurrent, IsDebug)
FIELDS(PreferencesController, settingsPrefab, debugPrefab, contentParent)
HANDLERS(PreferencesController, OnSettingsBtnHandler, OnDebugBtnHandler)

PreferencesContext::PreferencesContext() : IsDebug(GlobalData::IsDebug) {}

void PreferencesController::OnCreated() { OnSettingsBtnHandler(true); }
void PreferencesController::OnDisabled() {
    EventManager::DispatchEvent(EventTypeConstants::NAVIGATION_PANEL_CLOSE_CURRENT);
}

void PreferencesController::OnSettingsBtnHandler(bool on) {
    if (on) ShowPage(PreferencesControllerTab::Settings, settingsPrefab);
}
void PreferencesController::OnDebugBtnHandler(bool on) {
    if (on) ShowPage(PreferencesControllerTab::Debug, debugPrefab);
}

void PreferencesController::ShowPage(PreferencesControllerTab tab, const Ptr<Template>& page) {
    if (tab == current) return;
    current = tab;
    auto context = ContextOf<PreferencesContext>(Object());
    context->IsSettingsCurrent = tab == PreferencesControllerTab::Settings;
    context->IsDebugCurrent = tab == PreferencesControllerTab::Debug;
    if (content) content->Destroy();
    content = Instantiate(page, contentParent.Get());
}

}  // namespace Game
