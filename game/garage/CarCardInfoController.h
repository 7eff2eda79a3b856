#pragma once

#include "game/economy/CardInfoPanel.h"
#include "game/ui/DialogController.h"

namespace Game {

// Shows an upgrade card and its next level, puts it into the active car or takes it out.
class CarCardInfoController : public DialogController {
public:
    Ref<CardInfoPanel> panel;

    void Initialize(const std::string& cardId, bool canInstall, bool byGarage);
    void InstallHandler();
    void UnistallHandler();
    void Close(bool result) override;  // not while a level is being raised
    TYPE_OF(CarCardInfoController, DialogController)

private:
    void ShowWays();
    Ptr<CarCardInfoContext> context;
    Ptr<CarCardData> cardData;
    bool canInstall = false;
};

}  // namespace Game
