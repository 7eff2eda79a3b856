#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/ScrollView.h"
#include "game/garage/CarInfoContext.h"
#include "game/garage/CardPartContainers.h"
#include "game/garage/ShowMode.h"
#include "game/garage/TechInfoPanel.h"
#include "game/garage/UCardComboPanel.h"
#include "game/ui/ScreenController.h"

namespace Game {

class CarUpgradeCardsContext : public Context {
public:
    Property<Ptr<CarInfoContext>> Car;

    Property<std::string> InventoryTitle, InventoryHint;  // the hint tells why the list is empty
    Property<bool> IsShowBtnUpgradeCard;                  // a card is chosen
    Property<std::string> CardTitle, CardLevel;
    Property<int> CardRarityIndex;
    Property<bool> IsCardReadyToUpgrade;
    Property<bool> IsShowInventoryInstallButton, IsShowInventoryUnintallButton;

    Property<std::string> SlotNextText, SlotNextPrice;  // the price is empty when it is free
    Property<Ptr<Sprite>> SlotNextIcon;
    Property<bool> ShowSlotUpgrade1Button;
    Property<std::string> SlotAllText;  // what installing costs, when the slot has to rise for the card
    Property<bool> SlotCanUpgradeAll;

    Property<int> CarListMarkerCount, InventoryMarkerCount, MarketMarkerCount;
    Property<bool> IsShowCarListMarker, IsShowInventoryMarker, IsShowMarketMarker;
    Property<bool> IsShowChangeCarBtn;
    Property<bool> IsDebug;
    Property<std::string> SkillHint, GearHint;
    TYPE_OF(CarUpgradeCardsContext, Context)
};

// The garage with the six card slots of the active car. A slot opens the list of the cards that fit; the chosen one
// shows what it would change before it is installed.
class CarUpgradeCardsController : public ScreenController {
public:
    List<Ref<CardPartSlotContainer>> slots;
    Ref<SceneObject> inventoryParent, marketInventoryItem;
    Ptr<Template> inventoryCard;
    Ref<CanvasGroup> inventory, bgInventory;                   // open while it takes touches
    Ref<CanvasGroup> switchCar, btnShowModeCanvasGroup, tabs;  // there while it is closed
    Ref<ShowMode> showMode;
    Ref<ScrollView> scroller;
    Ref<TechInfoPanel> techInfoPanel;
    Ref<UCardComboPanel> comboPanel;
    Ref<RectTransform> room;      // for the car
    float inventoryHeight = 200;  // what the list takes from the room, canvas units
    float speedAlpha = 3.5f;      // of the list's fade, a second

    static Task<> Open(std::string model = "");  // behind a cover; none: the active car
    void Initialize(const ScreenData& data) override;

    void OnPrevCar() { Step(-1); }
    void OnNextCar() { Step(1); }
    void ShowInventory();
    void CloseInventory();
    void OnClickInstall();                     // or removes, when it is in the slot
    void OnClickUpgradeSlot(bool upgradeMax);  // by one level, or as far as the chosen card needs to be installed
    void OnClickUpgrade();
    void OnDropInSlot(CardPartInventoryContainer& item, int slotIndex);
    void MarketButton();
    void OnClickCardsInventory();
    void OnClickCarListExtended();
    void OnClickStarsUpgrade();
    Task<> OnMapHandler();
    Task<> OnClickReturn();                     // to the garage
    Task<> OnClickReturnToGarageWithCarlist();  // with all cars beside this one

    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CarUpgradeCardsController, ScreenController)

private:
    Task<> Display();
    void DisplayCar();
    void Step(int by);
    Task<> UpdateScreenWithNewCar(Ptr<CarData> car);
    void Listen(void (*change)(const std::string& event, const EventHandler& listener));
    void OnActiveCarChanged();
    void OnCardDrag(const CarCardDragEvent& event);
    void Refresh();  // after any change of the car, the cards or the wallet
    void UpdateCarListAndInventoryMarkers();
    void UpdateFreeCrateTimer();
    void RefreshDebugInfo();

    // The list of cards.
    void OnClickSlot(CardPartSlotContainer& slot);
    void SelectSlot(Ref<CardPartSlotContainer> slot);
    Task<> ShowPanel();
    Task<> HidePanel();
    void SetPanel(float alpha);
    void CreateInventory();
    void AfterInventoryShow();
    void ListNewCards();
    void OnCardSelect(Ref<CardPartInventoryContainer> item);
    void RefreshSelectedButtons();
    void UpdateSelectedSlotInfo(const CarCardData& card);
    void ShowChangedParams(const Ptr<CarCardData>& card);  // none: the car as it is

    Ptr<CarUpgradeCardsContext> context;
    Ptr<CarData> carData;
    float usualRoom = 0;  // below the car, while the list is closed
    List<Ref<CardPartInventoryContainer>> inventoryItems;
    Ref<CardPartSlotContainer> selectedSlot;
    Ref<CardPartInventoryContainer> selectedCard;
};

}  // namespace Game
