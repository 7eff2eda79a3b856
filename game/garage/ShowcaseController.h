#pragma once

#include "game/garage/CarInfoPanelController.h"
#include "game/rules/CarContextManager.h"
#include "game/ui/ScreenController.h"

namespace Game {

class ShowcaseContext : public CogIconPanelContext {
public:
    Property<bool> IsDebug;
    Property<bool> IsClaimed, IsUnlocked, IsLocked;  // one of them
    Property<std::string> DescriptionLocked;         // the league that brings it
    Property<std::string> Name, Description;         // "3/15": its blueprints
    Property<Ptr<Sprite>> BlueprintImage;
    Property<float> BlueprintProgress;
    Property<bool> HasNextStar;
    Property<int> Stars;
    TYPE_OF(ShowcaseContext, CogIconPanelContext)
};

// Shows one car alone in the hall, whoever owns it.
class ShowcaseScreen : public ScreenController {
public:
    void OnEnabled() override;
    TYPE_OF(ShowcaseScreen, ScreenController)

protected:
    Task<> Show();
    Ptr<CarData> shown;
};

// Any car of the game, with its blueprints: a touch on the car of the hub leads here.
class ShowcaseController : public ShowcaseScreen {
public:
    static Task<> Open(std::string model);
    void Initialize(const ScreenData& data) override;  // id of the model
    bool Renew(const ScreenData& data) override;
    void OnPrevCar() { Step(-1); }
    void OnNextCar() { Step(1); }
    Task<> OnClickReturn();  // to the hub, with this car
    void OnClickToDebugGetFree();
    void OnEnabled() override;
    TYPE_OF(ShowcaseController, ShowcaseScreen)

private:
    void Step(int by);
    void Fill();  // in with the car, all but the stage
    void UpdateBlueprints();
    Ptr<ShowcaseContext> context;
    List<Ptr<CarContextGlobal>> cars;
    int carIndex = 0;
};

}  // namespace Game
