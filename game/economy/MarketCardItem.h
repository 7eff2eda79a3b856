#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "game/data/ProfileEconomy.h"
#include "game/economy/CardGenericContainer.h"

namespace Game {

class ProfileResourcesChangedEvent;

// One thing that the market sells. A press opens the confirmation.
class MarketCardItem : public Component {
public:
    Ref<Label> title, amount, priceText, priceOldText, alert;
    Ref<Image> priceImage;
    Ref<CardGenericContainer> cardObject;
    Ref<SceneObject> soldOut, amountGO, freeGo, priceGo, locked;

    void Init(const Ptr<MarketItem>& offer);
    Task<> OnClick();
    void OnEnabled() override;
    TYPE_OF(MarketCardItem, Component)

private:
    void OnResourcesChanged(const ProfileResourcesChangedEvent& event);
    void UpdateState();
    Ptr<MarketItem> item;
};

// The offers of the day.
class MarketCardsController : public Component {
public:
    Ref<SceneObject> itemParent, newMarker;
    Ptr<Template> itemTemplate;  // of MarketCardItem
    Ref<Label> timer;

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(MarketCardsController, Component)

private:
    void Show();
    void UpdateTimer();
};

class MarketBoosters : public Component {
public:
    Ref<SceneObject> parentContent;
    Ptr<Template> itemTemplate;  // of MarketCardItem
    void OnCreated() override;
    TYPE_OF(MarketBoosters, Component)
};

}  // namespace Game
