#pragma once

#include "game/garage/CarInfoContext.h"
#include "game/ui/ScreenController.h"

namespace Game {

class CarClaimContext : public Context {
public:
    Property<std::string> FirstText, LastText;
    Property<Ptr<CarInfoContext>> Car;
    Property<bool> IsReady;   // a touch leads on
    Property<bool> HasFacts;  // beside the car; without them it has the whole stage
    Property<float> FactsOpacity;
    Property<bool> IsTold;  // whose the car is now
    TYPE_OF(CarClaimContext, Context)
};

// A new car is the player's as soon as this opens. Then it drives into the light of the hall.
class CarClaimController : public ScreenController {
public:
    static Task<> Open(std::string model);             // behind a cover
    void Initialize(const ScreenData& data) override;  // id of the model
    Task<> OnClickLeave();
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(CarClaimController, ScreenController)

private:
    Task<> Show();
    Task<> FadeFacts();
    std::string model;
    Ptr<CarClaimContext> context;
    bool isClosing = false;
};

}  // namespace Game
