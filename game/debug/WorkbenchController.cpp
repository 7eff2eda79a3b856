#include "game/debug/WorkbenchController.h"

#include "engine/input/Keys.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(WorkbenchToolContext, Text, Value)
HANDLERS(WorkbenchToolContext, OnClick)
FIELDS(WorkbenchContext, Tools)
FIELDS(WorkbenchController, panel)
HANDLERS(WorkbenchController, OnHide)
FIELDS(WorkbenchKey)

void WorkbenchToolContext::OnClick() {
    const WorkbenchTool* chosen = tool;
    workbench->Close(true);  // first: the tool may open what stands where it stood
    chosen->run();
}

void WorkbenchController::Switch() {
    auto* ui = UiController::Instance();
    if (auto* open = ui->AlwaysOverlayCanvas->FindInChildren<WorkbenchController>())
        open->OnHide();
    else
        ui->ShowDialog<WorkbenchController>("Workbench", *ui->AlwaysOverlayCanvas);
}

void WorkbenchController::OnStart() {
    auto context = ContextOf<WorkbenchContext>(Object());
    for (const WorkbenchTool& tool : WorkbenchTools()) {
        if (tool.works && !tool.works()) continue;
        auto row = New<WorkbenchToolContext>();
        row->Text = LocalizationManager::Get(tool.text);
        if (tool.isOn) row->Value = LocalizationManager::Get(tool.isOn() ? "on" : "off");
        row->tool = &tool;
        row->workbench = *this;
        context->Tools.Add(row);
    }
    panel->StartTask(panel->Appear());
}

void WorkbenchController::OnHide() { panel->StartTask(panel->Hide()); }

void WorkbenchKey::OnFrame() {
    if (GlobalData::IsDebug && Keys::WentDown(Key::F10)) WorkbenchController::Switch();
}

}  // namespace Game
