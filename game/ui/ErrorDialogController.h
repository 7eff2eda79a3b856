#pragma once

#include <functional>

#include "engine/scene/Context.h"
#include "game/ui/DialogController.h"

namespace Game {

class ErrorDialogContext : public Context {
public:
    Property<std::string> Message;
    Property<std::string> TechInfo;
    Property<bool> IsAddDataVisible;
    Property<std::string> Offer;  // a button in the place of "Copy", which comes back with the details
    Property<bool> IsOfferVisible, IsCopyVisible;
    TYPE_OF(ErrorDialogContext, Context)
};

class ErrorDialogController : public DialogController {
public:
    void Initialize(const std::string& message, const std::string& techInfo);
    void Add(const std::string& sentence);
    // One more way to close it, with a sentence about it.
    void Offer(const std::string& sentence, const std::string& button, std::function<void()> take);
    void TakeOffer();
    void SwitchView();
    void CopyErrorToBuffer();
    TYPE_OF(ErrorDialogController, DialogController)

private:
    void ShowButtons();
    Ptr<ErrorDialogContext> context;
    std::function<void()> takeOffer;
};

}  // namespace Game
