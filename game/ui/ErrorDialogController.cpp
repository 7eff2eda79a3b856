#include "game/ui/ErrorDialogController.h"

#include "engine/core/Errors.h"
#include "engine/input/Device.h"
#include "game/frame/Console.h"
#include "game/frame/GameErrorEvent.h"
#include "game/frame/LocalizationManager.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ErrorDialogContext, Message, TechInfo, IsAddDataVisible, Offer, IsOfferVisible, IsCopyVisible)
FIELDS(ErrorDialogController)
HANDLERS(ErrorDialogController, SwitchView, CopyErrorToBuffer, TakeOffer)

void ErrorDialogController::Initialize(const std::string& message, const std::string& techInfo) {
    context = ContextOf<ErrorDialogContext>(Object());
    context->Message = message;
    context->TechInfo = techInfo;
    ShowButtons();
}

void ErrorDialogController::ShowButtons() {
    context->IsOfferVisible = takeOffer && !context->IsAddDataVisible;
    context->IsCopyVisible = !context->IsOfferVisible;
}

void ErrorDialogController::SwitchView() {
    context->IsAddDataVisible = !context->IsAddDataVisible;
    ShowButtons();
}

void ErrorDialogController::Offer(const std::string& sentence, const std::string& button, std::function<void()> take) {
    context->Message = *context->Message + "\n" + sentence;
    context->Offer = button;
    takeOffer = std::move(take);
    ShowButtons();
}

void ErrorDialogController::TakeOffer() {
    takeOffer();
    Close(true);
}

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
