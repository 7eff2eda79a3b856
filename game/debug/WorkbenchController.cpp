#include "game/debug/WorkbenchController.h"

#include "engine/input/Keys.h"
#include "game/data/GlobalData.h"
#include "game/frame/LocalizationManager.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(WorkbenchToolContext, Text, Value, Works)
HANDLERS(WorkbenchToolContext, OnClick)
FIELDS(WorkbenchContext, Tools)
FIELDS(WorkbenchController, panel)
HANDLERS(WorkbenchController, OnHide)
FIELDS(WorkbenchKey)

void WorkbenchToolContext::Look() {
    Works = !tool->works || tool->works();
    if (tool->isOn) Value = LocalizationManager::Get(tool->isOn() ? "on" : "off");
}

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
        auto row = New<WorkbenchToolContext>();
        row->Text = LocalizationManager::Get(tool.text);
        row->tool = &tool;
        row->workbench = *this;
        row->Look();
        context->Tools.Add(row);
    }
    panel->StartTask(panel->Appear());
}

// The game goes on beside the list, to screens where other tools can work.
void WorkbenchController::OnFrame() {
    for (auto& row : ContextOf<WorkbenchContext>(Object())->Tools) row->Look();
}

void WorkbenchController::OnHide() { panel->StartTask(panel->Hide()); }

void WorkbenchKey::OnFrame() {
    if (GlobalData::IsDebug && Keys::WentDown(Key::F10)) WorkbenchController::Switch();
}

}  // namespace Game
