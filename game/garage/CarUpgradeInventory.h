#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "game/garage/CardPartContainers.h"
#include "game/garage/TechInfoPanel.h"

namespace Game {

class CarUpgradeInventoryContext : public Context {
public:
    Property<std::string> InventoryTitle, InventoryHint;  // the hint tells why the list is empty
    Property<bool> IsShowBtnUpgradeCard;                  // a card is chosen
    Property<std::string> CardTitle, CardLevel;
    Property<int> CardRarityIndex;
    Property<bool> IsCardReadyToUpgrade;
    Property<std::string> CardPrice;  // of its next level
    Property<Ptr<Sprite>> CardPriceIcon;
    Property<bool> IsShowInventoryInstallButton, IsShowInventoryUnintallButton;

    Property<std::string> SlotNextText, SlotNextPrice;  // the price is empty when it is free
    Property<Ptr<Sprite>> SlotNextIcon;
    Property<bool> ShowSlotUpgrade1Button;
    Property<std::string> SlotAllText;  // what installing costs, also again, when the slot has to rise for the card
    Property<bool> IsSlotTooLow, SlotCanUpgradeAll;  // for the card; he can pay for that
    TYPE_OF(CarUpgradeInventoryContext, Context)
};

// The card slots of the active car. A slot opens the list of the cards that fit; the chosen one shows what it would
// change before it is installed.
class CarUpgradeInventory : public Component {
public:
    enum class State { Closed, Open, Closing };  // a slot that is pressed while it closes brings it back
    List<Ref<CardPartSlotContainer>> slots;
    Ref<SceneObject> inventoryParent, marketInventoryItem;
    Ptr<Template> inventoryCard;
    Ref<CanvasGroup> inventory, bgInventory;                   // the list; the first one carries the context
    Ref<CanvasGroup> switchCar, btnShowModeCanvasGroup, tabs;  // there while it is closed
    Ref<ScrollView> scroller;
    Ref<TechInfoPanel> techInfoPanel;
    Ref<RectTransform> room;      // for the car
    float inventoryHeight = 200;  // what the list takes from the room, canvas units
    float speedAlpha = 3.5f;      // of the list's fade, a second

    State GetState() const { return state; }
    void ShowInventory();
    void CloseInventory();
    void Reset();                         // ends a fade at once
    void Refresh();                       // after any change of the car, the cards or the wallet
    void Offer(const CarCardData& card);  // opens the list of its slot where that card can be seen
    void OnCardDrag(const CarCardDragEvent& event);
    void OnDropInSlot(CardPartInventoryContainer& item, int slotIndex);
    void OnClickInstall();                     // or removes, when it is in the slot
    void OnClickUpgradeSlot(bool upgradeMax);  // by one level, or as far as the chosen card needs to be installed
    void OnClickUpgrade();

    void OnCreated() override;
    void OnDisabled() override;
    TYPE_OF(CarUpgradeInventory, Component)

private:
    static CarData& Car();
    static bool NoteListed(CarCardData& card);  // false when it was before
    void OnClickSlot(CardPartSlotContainer& slot);
    void SelectSlot(Ref<CardPartSlotContainer> slot);
    Task<> ShowPanel();
    Task<> HidePanel();
    void SetState(State to);
    void SetPanel(float alpha);
    void CreateInventory();
    void AfterInventoryShow();  // lists anew, and chooses the card in the slot or one for it
    void OnCardSelect(Ref<CardPartInventoryContainer> item);
    void RefreshSelectedButtons();
    void ShowCardPrice(const CarCardData& card);
    void UpdateSelectedSlotInfo(const CarCardData& card);
    void ShowChangedParams(const Ptr<CarCardData>& card);  // none: the car as it is

    Ptr<CarUpgradeInventoryContext> context;
    State state = State::Closed;
    float usualRoom = 0;  // below the car, while the list is closed
    List<Ref<CardPartInventoryContainer>> inventoryItems;
    Ref<CardPartSlotContainer> selectedSlot;
    Ref<CardPartInventoryContainer> selectedCard;
};

}  // namespace Game
