#pragma once

#include "engine/scene/Context.h"
#include "game/ui/DialogController.h"

namespace Game {

class ErrorDialogContext : public Context {
public:
    Property<std::string> Message;
    Property<std::string> TechInfo;
    Property<bool> IsAddDataVisible;
    TYPE_OF(ErrorDialogContext, Context)
};

class ErrorDialogController : public DialogController {
public:
    void Initialize(const std::string& message, const std::string& techInfo);
    void SwitchView();
    void CopyErrorToBuffer();
    TYPE_OF(ErrorDialogController, DialogController)

private:
    Ptr<ErrorDialogContext> context;
};

}  // namespace Game
