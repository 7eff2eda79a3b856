#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

// Base of every dialog. The usual order: open it, initialise it through its own operation, wait, read Result:
//
//     auto dialog = UiController::Instance()->ShowDialog<MessageDialogController>("Message");
//     dialog->Initialize(text);
//     co_await dialog->Wait();
//     if (dialog->Result) ...
class DialogController : public Component {
public:
    virtual void Close(bool result);
    void Terminate() { Close(false); }

    bool IsOpened() const { return isOpened && IsAlive(); }
    // Over when the dialog is closed. One that dies with its screen counts as closed with result false.
    Task<> Wait();

    bool Result = false;

    TYPE_OF(DialogController, Component)

private:
    bool isOpened = true;
};

}  // namespace Game
