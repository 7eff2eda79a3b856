#include "game/ui/ErrorDialogController.h"

#include "engine/input/Device.h"
#include "game/frame/LocalizationManager.h"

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

void ErrorDialogController::Add(const std::string& sentence) { context->Message = *context->Message + "\n" + sentence; }

void ErrorDialogController::Offer(const std::string& sentence, const std::string& button, std::function<void()> take) {
    Add(sentence);
    context->Offer = button;
    takeOffer = std::move(take);
    ShowButtons();
}

void ErrorDialogController::TakeOffer() {
    takeOffer();
    Close(true);
}

void ErrorDialogController::CopyErrorToBuffer() { Device::SetClipboard(context->TechInfo); }

}  // namespace Game
