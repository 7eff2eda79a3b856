#pragma once

#include "game/garage/CarInfoContext.h"
#include "game/garage/CarUpgradeInventory.h"
#include "game/garage/ShowMode.h"
#include "game/garage/UCardComboPanel.h"
#include "game/ui/ScreenController.h"

namespace Game {

class CarUpgradeCardsContext : public Context {
public:
    Property<Ptr<CarInfoContext>> Car;

    Property<int> CarListMarkerCount, InventoryMarkerCount, MarketMarkerCount;
    Property<bool> IsShowCarListMarker, IsShowInventoryMarker, IsShowMarketMarker;
    Property<bool> CanUpgradeStars;
    Property<bool> IsShowChangeCarBtn;
    Property<bool> IsDebug;
    Property<std::string> SkillHint, GearHint;
    TYPE_OF(CarUpgradeCardsContext, Context)
};

// The garage with the six card slots of the active car.
class CarUpgradeCardsController : public ScreenController {
public:
    Ref<CarUpgradeInventory> inventory;
    Ref<ShowMode> showMode;
    Ref<UCardComboPanel> comboPanel;

    static Task<> Open(std::string model = "");  // behind a cover; none: the active car
    // With the card that makes it better, and above it the dialog of a star that he can pay.
    static Task<> OpenToImprove(std::string model);
    void Initialize(const ScreenData& data) override;

    void OnPrevCar() { Step(-1); }
    void OnNextCar() { Step(1); }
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
    void OnActiveCarChanged();
    void OnCardDrag(const CarCardDragEvent& event);
    void Refresh();  // after any change of the car, the cards or the wallet
    void UpdateCarListAndInventoryMarkers();
    void UpdateFreeCrateTimer();
    void RefreshDebugInfo();

    Ptr<CarUpgradeCardsContext> context;
    Ptr<CarData> carData;
};

}  // namespace Game
