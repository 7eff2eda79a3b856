#pragma once

#include "game/garage/CarInfoContext.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/ScreenController.h"

namespace Game {

class TestdrivePrizeItemContext : public Context {
public:
    Property<Ptr<Sprite>> Image;
    Property<int> WinNeeded;
    Property<bool> IsSelected;  // the next one
    Collection<ResourceContext> Prizes;
    TYPE_OF(TestdrivePrizeItemContext, Context)
};

class TestdriveContext : public Context {
public:
    Property<Ptr<CarInfoContext>> Car;
    Collection<TestdrivePrizeItemContext> Prizes;
    Property<int> Progress;
    Property<std::string> Timer;
    Property<bool> IsRegenerating;  // no ticket is left
    Property<std::string> Tickets;
    TYPE_OF(TestdriveContext, Context)
};

// The car of the next test drive, and what winning it brings.
class TestdriveController : public ScreenController {
public:
    void Initialize(const ScreenData& data) override;
    void OnStartHandler();
    void OnClickTickets();  // how to get more
    Task<> OnClickReturn();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(TestdriveController, ScreenController)

private:
    Task<> Show();
    void FillPrizes();
    void UpdateTimer();
    Ptr<TestdriveContext> context;
};

}  // namespace Game
