#include "game/ui/ErrorDialogController.h"

#include "engine/core/Errors.h"
#include "engine/input/Device.h"
#include "game/frame/Console.h"
#include "game/frame/GameErrorEvent.h"
#include "game/frame/LocalizationManager.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ErrorDialogContext, Message, TechInfo, IsAddDataVisible)
FIELDS(ErrorDialogController)
HANDLERS(ErrorDialogController, SwitchView, CopyErrorToBuffer)

void ErrorDialogController::Initialize(const std::string& message, const std::string& techInfo) {
    context = ContextOf<ErrorDialogContext>(Object());
    context->Message = message;
    context->TechInfo = techInfo;
}

void ErrorDialogController::SwitchView() { context->IsAddDataVisible = !context->IsAddDataVisible; }

void ErrorDialogController::CopyErrorToBuffer() { Device::SetClipboard(context->TechInfo); }

GameErrorEvent::GameErrorEvent(std::string message, std::string details)
    : Event(ID), text(std::move(message)), techInfo(std::move(details)) {
    if (UiController::IsInstantiated()) {
        text += UiController::Instance()->ScreenLine();
        if (techInfo.empty()) techInfo = CurrentStackTrace();
    }
    Console::Error(text + "\r\n" + techInfo);
}

}  // namespace Game
