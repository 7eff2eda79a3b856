#pragma once

#include "game/hub/MapArenaScreenContext.h"
#include "game/rules/CarContextManager.h"
#include "game/ui/DialogController.h"
#include "game/ui/ScreenController.h"

namespace Game {

// The hub: the player's car above the bay, and the way to everything else. He can leaf through all cars of the game.
class MapArenaScreenController : public ScreenController {
public:
    Ref<SceneObject> stage;                            // what the panels leave free
    void Initialize(const ScreenData& data) override;  // the model to begin with; none: the active car
    void OnNextCar() { Step(1); }
    void OnPrevCar() { Step(-1); }
    void OnShowSelectedCar(const std::string& model);
    Task<> OnClickToClaim();
    Task<> OnClickCarUpgrade();
    void OnClickStarsUpgrade();
    Task<> OnClickCarStyling();
    void OnClickStartSelectedRace();  // at once, of the kind last chosen
    void OnClickStartRace();          // chooses one first
    void OnClickCardsInventory();
    void OnBackBtnHandler();

    void OnEnabled() override;
    void OnDisabled() override;
    void OnFrame() override;
    TYPE_OF(MapArenaScreenController, ScreenController)

private:
    Task<> Prepare();
    void ListCars();
    void Step(int by);
    void ShowCar();
    void ShowInfo();  // in the player's language
    void ShowUpgrades();

    Ptr<MapArenaScreenContext> context;
    Ref<DialogController> exitDialog;
    std::string defaultModel;
    List<Ptr<CarContextGlobal>> cars;
    int carIndex = 0;
    Ptr<CarData> player;  // the car on the stage
};

}  // namespace Game
