#pragma once

#include <functional>

#include "engine/scene/Template.h"
#include "game/economy/CarCardInfoContext.h"
#include "game/economy/CardContainers.h"

namespace Game {

// All about one upgrade card of the player, and its next level.
class CardInfoPanel : public Component {
public:
    Ref<CardPartContainer> cardObject;     // none where the card itself stands elsewhere
    Ptr<Template> cuTemplate, xpTemplate;  // icons that fly: the price, the experience
    Ref<SceneObject> cuStart, cuEnd, xpStart, xpEnd;
    float cuTime = 0.5f, xpTime = 0.5f, pause = 0.3f;  // game seconds
    int EXP_ALIQUOT = 10;                              // experience for one icon

    void Initialize(const Ptr<CarCardData>& card);  // none: nothing is chosen
    void UpgradeLevel();
    bool IsUpgrading() const { return animate; }
    std::function<void()> OnUpgraded;  // the card has its new level; icons still fly

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CardInfoPanel, Component)

private:
    Task<> UpgradeCard();
    Task<> AnimateExp(int amount);
    void UpdateDialog();
    void OnResourcesChanged();
    Ptr<CarCardInfoContext> context;
    Ptr<CarCardData> cardData;
    bool animate = false;
};

}  // namespace Game
