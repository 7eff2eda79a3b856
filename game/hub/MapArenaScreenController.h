#pragma once

#include "game/hub/MapArenaScreenContext.h"
#include "game/rules/CarContextManager.h"
#include "game/ui/DialogController.h"
#include "game/ui/ScreenController.h"

namespace Game {

class ProfileResourcesChangedEvent;

// The hub: the player's car above the bay, and the way to everything else. He can leaf through all cars of the game.
class MapArenaScreenController : public ScreenController {
public:
    Ref<SceneObject> stage;                            // what the panels leave free
    void Initialize(const ScreenData& data) override;  // the model to begin with; none: the active car
    bool Renew(const ScreenData& data) override;       // another model
    void SetDefaultCar(const std::string& model) { defaultModel = model; }
    void OnNextCar() { Step(1); }
    void OnPrevCar() { Step(-1); }
    void OnShowSelectedCar(const std::string& model);
    void LookAt(const std::string& model);  // until the active car is told anew; races are still for that one
    Task<> OnClickToClaim();
    Task<> OnClickCarUpgrade();
    Task<> OnClickIntermediateGarage();         // the car on the stage, by itself
    Task<> OnClickGoToCarUpgradeWithCarlist();  // with all others beside it
    Task<> OnClickToShowcase();
    void OnClickStarsUpgrade();
    Task<> OnClickCarStyling();
    void OnClickStartSelectedRace();  // at once, of the kind last chosen
    Task<> OnClickAutorace();         // the same, but the car drives by itself
    void OnClickStartRace();          // chooses one first
    void OnClickCardsInventory();
    void OnBackBtnHandler();

    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(MapArenaScreenController, ScreenController)

private:
    void OnResourcesUpdated(const ProfileResourcesChangedEvent& event);
    Task<> Prepare();
    void ListCars();
    void Step(int by);
    void OnActiveCarChanged();
    Task<> SwitchCar();
    void ShowCar();
    void ShowInfo();  // in the player's language
    void ShowUpgrades();
    void ShowMarkers();

    Ptr<MapArenaScreenContext> context;
    Ref<DialogController> exitDialog;
    std::string defaultModel;
    std::string needActivatedCarModel;  // asked for while the screen was being prepared
    bool isPreparing = false;
    List<Ptr<CarContextGlobal>> cars;
    int carIndex = 0;
    bool isLooking = false;  // at a car that doesn't race, until the event that tells of it is heard
    Ptr<CarData> player;     // the car on the stage
};

}  // namespace Game
