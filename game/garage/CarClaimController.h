#pragma once

#include "game/garage/CarInfoContext.h"
#include "game/ui/ScreenController.h"

namespace Game {

class CarClaimContext : public Context {
public:
    Property<std::string> FirstText;
    Property<Ptr<CarInfoContext>> Car;
    Property<bool> IsReady;  // not while the car is being handed over
    TYPE_OF(CarClaimContext, Context)
};

// Hands over a new car: it turns into the light of the garage hall, and one press makes it the player's.
class CarClaimController : public ScreenController {
public:
    static Task<> Open(std::string model);             // behind a cover
    void Initialize(const ScreenData& data) override;  // id of the model
    Task<> OnClickClaim();
    void OnEnabled() override;
    TYPE_OF(CarClaimController, ScreenController)

private:
    Task<> Show();
    std::string model;
    Ptr<CarClaimContext> context;
};

}  // namespace Game
