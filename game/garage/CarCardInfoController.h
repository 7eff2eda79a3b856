#pragma once

#include "engine/scene/Template.h"
#include "game/economy/CardContainers.h"
#include "game/garage/CarCardInfoContext.h"
#include "game/ui/DialogController.h"

namespace Game {

class ProfileResourcesChangedEvent;

// Shows an upgrade card, raises its level, puts it into the active car or takes it out.
class CarCardInfoController : public DialogController {
public:
    Ref<CardPartContainer> cardObject;
    Ptr<Template> cuTemplate, xpTemplate;  // icons that fly: the price, the experience
    Ref<SceneObject> cuStart, cuEnd, xpStart, xpEnd;
    float cuTime = 0.5f, xpTime = 0.5f, pause = 0.3f;
    int EXP_ALIQUOT = 10;  // experience for one icon

    void Initialize(const std::string& cardId, bool canInstall, bool byGarage);
    void UpgradeLevel();
    void InstallHandler();
    void UnistallHandler();
    void Close(bool result) override;  // not while a level is being raised

    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CarCardInfoController, DialogController)

private:
    Task<> UpgradeCard();
    Task<> ExperienceAnimation(int amount);
    void Refresh();
    void OnResourcesChanged();
    Ptr<CarCardInfoContext> context;
    Ptr<CarCardData> cardData;
    bool canInstall = false, animate = false;
};

}  // namespace Game
