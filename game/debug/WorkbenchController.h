#pragma once

#include "engine/scene/Context.h"
#include "game/debug/WorkbenchTools.h"
#include "game/ui/DialogController.h"
#include "game/ui/MapMiddlePanelAnimation.h"

namespace Game {

class WorkbenchToolContext : public Context {
public:
    Property<std::string> Text, Value;
    Property<bool> Works;
    void Look();
    void OnClick();
    TYPE_OF(WorkbenchToolContext, Context)

private:
    friend class WorkbenchController;
    const WorkbenchTool* tool = nullptr;
    Ref<DialogController> workbench;
};

class WorkbenchContext : public Context {
public:
    Collection<WorkbenchToolContext> Tools;
    TYPE_OF(WorkbenchContext, Context)
};

// All tools for who builds the game, in a drawer beside the running game. Only in debug mode: from the debug page, and
// with F10 everywhere.
class WorkbenchController : public DialogController {
public:
    Ref<MapMiddlePanelAnimation> panel;

    static void Switch();  // opens it, or closes the open one
    void OnHide();

    void OnStart() override;
    void OnFrame() override;
    TYPE_OF(WorkbenchController, DialogController)
};

// On the canvas above all others.
class WorkbenchKey : public Component {
public:
    void OnFrame() override;
    TYPE_OF(WorkbenchKey, Component)
};

}  // namespace Game
