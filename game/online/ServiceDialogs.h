#pragma once

#include "engine/core/DateTime.h"
#include "engine/scene/Context.h"
#include "game/ui/DialogController.h"

namespace Game {

// The device's clock is wrong, and so no connection is safe: sends the player to its settings and closes when he is
// back.
class SSLErrorController : public DialogController {
public:
    void OnOkHandler();
    void OnPause(bool paused) override;
    TYPE_OF(SSLErrorController, DialogController)

private:
    bool isWaiting = false;
};

class SyncronizationDialogContext : public Context {
public:
    Property<std::string> LeftText, RightText;
    TYPE_OF(SyncronizationDialogContext, Context)
};

// Two states of the player's progress: true takes the server's.
class SyncronizationDialogController : public DialogController {
public:
    void Initialize(const std::string& serverDevice, DateTime serverDate, DateTime localDate);
    TYPE_OF(SyncronizationDialogController, DialogController)
};

}  // namespace Game
