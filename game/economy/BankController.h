#pragma once

#include "engine/scene/Context.h"
#include "game/ui/DialogController.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

class BankContext : public Context {
public:
    Property<bool> IsSubscriptionActive, IsVisibleButtonGetReward;
    Property<std::string> SubscriptionTimer, RewardIsClaimedText;  // empty without the VIP status
    Collection<ResourceContext> Rewards;                           // of each day
    TYPE_OF(BankContext, Context)
};

// The VIP status: how long it lasts, and its reward of the day.
class BankController : public Component {
public:
    void OnClickGetReward();
    void OpenInfo();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(BankController, Component)

private:
    void UpdateProperties();
    void UpdateTimer();
    Ptr<BankContext> context;
};

// What the VIP status brings.
class VipInfoController : public DialogController {
public:
    TYPE_OF(VipInfoController, DialogController)
};

}  // namespace Game
