#pragma once

#include "game/garage/CarInfoContext.h"
#include "game/ui/ScreenController.h"

namespace Game {

class CarClaimContext : public Context {
public:
    Property<std::string> FirstText, LastText;
    Property<Ptr<CarInfoContext>> Car;
    Property<bool> IsReady;    // to be claimed
    Property<bool> IsClaimed;  // a touch leads on
    Property<float> FactsOpacity;
    Property<bool> IsTold;  // whose the car is now
    TYPE_OF(CarClaimContext, Context)
};

// Hands over a new car. One press makes it the player's; then it drives into the light of the hall.
class CarClaimController : public ScreenController {
public:
    static Task<> Open(std::string model);             // behind a cover
    void Initialize(const ScreenData& data) override;  // id of the model
    bool Renew(const ScreenData& data) override;
    void OnClickClaim();
    Task<> OnClickLeave();
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(CarClaimController, ScreenController)

private:
    Task<> Show();
    Task<> Celebrate();
    Task<> FadeFacts();
    std::string model;
    Ptr<CarClaimContext> context;
    bool isClosing = false;
};

}  // namespace Game
