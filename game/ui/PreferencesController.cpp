#include "game/ui/PreferencesController.h"

#include "game/data/GlobalData.h"

namespace Game {

ENUM_VALUES(PreferencesControllerTab, None, Settings, Debug)
FIELDS(PreferencesContext, IsSettingsCurrent, IsDebugCurrent, IsDebug)
FIELDS(PreferencesController, settingsPrefab, debugPrefab, contentParent)
HANDLERS(PreferencesController, OnSettingsBtnHandler, OnDebugBtnHandler)

PreferencesContext::PreferencesContext() : IsDebug(GlobalData::IsDebug) {}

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
