#pragma once

#include "game/garage/CarInfoContext.h"
#include "game/garage/CarInfoPanelController.h"
#include "game/garage/CarListPanel.h"
#include "game/garage/ShowMode.h"
#include "game/garage/TechInfoPanel.h"
#include "game/garage/TuningPrizesPanelController.h"
#include "game/garage/UCardComboPanel.h"
#include "game/ui/ScreenController.h"

namespace Game {

class ProfileResourcesChangedEvent;

class GarageScreenContext : public Context {
public:
    Property<Ptr<CarInfoContext>> Car;
    Property<bool> IsClaimedCar;
    Property<bool> IsOtherCarActive;             // than on entry
    Property<bool> CanImprove, CanDrive;         // one of them for a car of the player
    Property<std::string> DriveText;             // on the button of the latter
    Property<bool> CanClaim, CanBuy;             // one of them for any other
    Property<bool> CanPay;                       // what it costs
    Property<std::string> BlueprintDescription;  // "24/40"
    Property<float> BlueprintProgress;
    Property<bool> ShowBlueprintsMarker;      // a star waits
    Property<std::string> BlueprintInfoText;  // which league a car that is not his belongs to
    Property<int> UpgradeMarkerCount, CarListMarkerCount;
    Property<bool> IsShowUpgradeMarker, IsShowCarListMarker, IsShowChangeCarBtn;
    Property<std::string> PriceAmountText;
    Property<Ptr<Sprite>> PriceImage;
    TYPE_OF(GarageScreenContext, Context)
};

// The garage: one car of the game at a time, what it can do, and all that can be done with it. With the strip of cars
// it is the screen GarageWithCarlist.
class GarageScreenController : public ScreenController {
public:
    Ref<CarInfoPanelController> infoPanel;
    Ref<TechInfoPanel> techInfoPanel;
    Ref<UCardComboPanel> comboPanel;
    Ref<ShowMode> showMode;
    Ref<TuningPrizesPanelController> tuningPanel;
    Ref<CarListPanel> carList;      // none: without the strip
    bool debugShowLevelUp = false;  // a touch on the car celebrates its star

    static Task<> Open(std::string model = "", ScreenType type = ScreenType::Garage);  // none: the active car
    void Initialize(const ScreenData& data) override;                                  // id of the model
    bool Renew(const ScreenData& data) override;
    void UpdateSelectedCar(const std::string& model);

    void OnClickPrevCar() { Step(-1); }
    void OnClickNextCar() { Step(1); }
    Task<> OnClickReturn();
    Task<> OnClickClose();      // the car that was active on entry is so again
    Task<> OnClickCarSelect();  // drives this one
    Task<> OnClickImprove();    // the star that waits for this one, then the cards
    Task<> OnClickCarUpgrade();
    Task<> OnClickCarStyling();
    void OnClickStarsUpgrade();
    void OnClickCarlist();
    void OnClickStage();  // a touch on the car
    Task<> OnClickBuyNewCar();
    Task<> OnClickToClaim();

    void OnEnabled() override;
    TYPE_OF(GarageScreenController, ScreenController)

private:
    Task<> Display();
    void CreateCarList();
    void Step(int by);
    void Show(int index);
    void ApplyCarData();
    void OnTechUpdated();
    void OnRankUpdated();
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    void ShowFigures();
    void UpdateBottomButtons();
    Task<> ToMap(bool closesWindows);

    Ptr<GarageScreenContext> context;
    List<Ptr<CarContextGlobal>> cars;  // its own: a sort replaces the manager's
    int carIndex = 0;
    Ptr<CarData> player;  // the car on the stage
    std::string carModel, startActiveCarModel;
};

}  // namespace Game
