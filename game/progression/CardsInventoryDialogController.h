#pragma once

#include "engine/scene/Context.h"
#include "engine/scene/Template.h"
#include "game/data/CarData.h"
#include "game/economy/CardInfoPanel.h"
#include "game/ui/DialogController.h"
#include "game/ui/ScrollItems.h"

namespace Game {

class ProfileResourcesChangedEvent;

class CardsInventoryContext : public Context {
public:
    Property<std::string> PlayerExp, PlayerLvl;
    Property<float> PlayerProgress;
    Property<bool> IsEmpty;  // the player has no cards yet
    TYPE_OF(CardsInventoryContext, Context)
};

// The cards of one kind, below their title.
class CardsInventoryBlock : public Component {
public:
    Ref<Label> title;
    Ref<SceneObject> cards;
    TYPE_OF(CardsInventoryBlock, Component)
};

// All upgrade cards of the player: first those that are ready for their next level, then part by part.
class CardsInventoryDialogController : public DialogController {
public:
    Ref<CardInfoPanel> infoPanel;
    Ref<SceneObject> blocks;
    Ptr<Template> block, itemTemplate;  // of CardsInventoryBlock, of SelectableItemContainer
    int cardsPerFrame = 6;

    void Choose(const std::string& card) { selectedUpgradedCard = card; }  // before it is shown
    void UpdateInventory();
    void SelectCard(SelectableItemContainer& item);
    void OnClickPlayerLevel();

    void OnCreated() override;
    void OnEnabled() override;
    void OnStart() override { UpdateInventory(); }
    TYPE_OF(CardsInventoryDialogController, DialogController)

private:
    void OnResourcesChanged(const ProfileResourcesChangedEvent& event);
    void UpdatePlayer();
    Task<> RefreshInventory();
    void ShowCard(const Ptr<CarCardData>& card, SceneObject& object, bool canBeFirst);
    Ptr<CardsInventoryContext> context;
    std::string selectedUpgradedCard;  // id of the last one chosen
    bool isOpenedAtChosen = false;     // the list has scrolled to it, once
};

}  // namespace Game
