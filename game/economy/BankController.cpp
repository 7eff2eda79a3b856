#include "game/economy/BankController.h"

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/MarketOffers.h"
#include "game/rules/ProfileDialogs.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(BankContext, IsSubscriptionActive, IsVisibleButtonGetReward, SubscriptionTimer, RewardIsClaimedText, Rewards)
FIELDS(BankController)
HANDLERS(BankController, OnClickGetReward, OpenInfo)
FIELDS(VipInfoController)

void BankController::OnCreated() {
    context = ContextOf<BankContext>(Object());
    for (const ResourceItem& item : MarketOffers::GetSubscriptionReward())
        context->Rewards.Add(New<ResourceContext>(item));
    UpdateProperties();
}

void BankController::OnEnabled() {
    UpdateTimer();
    InvokeRepeating(&BankController::UpdateTimer, 1, 1);
}
void BankController::OnDisabled() { CancelInvoke(); }

void BankController::UpdateProperties() {
    context->IsSubscriptionActive = UserProfileExtensions::IsSubscriptionActive(User());
    context->IsVisibleButtonGetReward = MarketOffers::CanClaimSubscriptionReward();
    bool isClaimed = context->IsSubscriptionActive && !context->IsVisibleButtonGetReward;
    context->RewardIsClaimedText = isClaimed ? LocalizationManager::Get("subscription_reward_is_claimed") : "";
}

void BankController::UpdateTimer() {
    UpdateProperties();
    if (!context->IsSubscriptionActive) return context->SubscriptionTimer = "", void();
    TimeSpan left = Profile().Bank.SubscriptionActivated + TimeSpan::FromDays(BankConfig::SUBSCRIPTION_DAYS) -
                    GameDateTime::UtcNow();
    context->SubscriptionTimer =
        LocalizationManager::Get("subscription_rest_time") + " " + TimeUtils::ToLowString(left);
}

void BankController::OnClickGetReward() {
    if (!MarketOffers::ClaimSubscriptionReward()) return;
    List<ResourceItem> reward = MarketOffers::GetSubscriptionReward();
    if (Dialogs.ShowRewards) Dialogs.ShowRewards(reward, "");
    UserProfileExtensions::TellGoldReceived(reward, "subscription");
    UpdateProperties();
}

void BankController::OpenInfo() { UiController::Instance()->ShowDialog("VipInfo"); }

}  // namespace Game
