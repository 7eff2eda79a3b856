#include "game/start/RulesDialogs.h"

#include "game/car/RaceRun.h"
#include "game/economy/CardInfoPanel.h"
#include "game/economy/CrateOpeningDialogController.h"
#include "game/economy/DialogUtils.h"
#include "game/economy/RecipientReservedPrizesController.h"
#include "game/economy/RewardsController.h"
#include "game/garage/CarClaimController.h"
#include "game/garage/CarLevelUpScreenController.h"
#include "game/progression/LevelUpUserController.h"
#include "game/rules/ProfileDialogs.h"
#include "game/ui/SplashScreenController.h"
#include "game/ui/UiController.h"

namespace Game {

// A store may take its time. Who races by then would see no road, and be led away from it to a new car: he hears of it
// in the hub, after all else.
static bool IsRacing() {
    RaceRun* race = RaceRun::Current();
    bool isCovered = SplashScreenController::IsInstantiated() && SplashScreenController::Instance()->IsActive();
    if (isCovered || !race) return isCovered;  // on the way there, too
    // Behind the line the result comes. It would open over this window.
    return !race->IsDecided() || !UiController::Instance()->FindInChildren<DialogController>();
}
// What has just made a car better is still shown: a card's experience, a new star, and the level that they bring.
static bool IsCelebrating() {
    auto* ui = UiController::Instance();
    auto* card = ui->FindInChildren<CardInfoPanel>();
    return (card && card->IsUpgrading()) || SplashScreenController::Instance()->IsActive() ||
           ui->FindInChildren<CarLevelUpScreenController>() || ui->FindInChildren<LevelUpUserController>();
}
static Task<> ShowRewards(List<ResourceItem> prizes, std::string reason) {
    if (!reason.empty()) {     // he didn't ask for them: what he did comes first
        co_await NextFrame();  // which begins with the same press
        co_await Until([] { return !IsCelebrating(); });
    }
    if (IsRacing()) co_await Until([] { return !IsRacing() && RecipientReservedPrizesController::IsAllTold(); });
    UiController::Instance()->ShowDialog<RewardsController>("Rewards")->Initialize(prizes, reason);
}

void AnswerRules() {
    Dialogs.ShowShortfall = [](const std::string& resource, int price) {
        if (UiController::IsInstantiated()) DialogUtils::ShowAlertDialogByCurrency(resource, price);
    };
    Dialogs.ShowRewards = [](const List<ResourceItem>& prizes, const std::string& reason) {
        if (UiController::IsInstantiated()) UiController::Instance()->StartTask(ShowRewards(prizes, reason));
    };
    Dialogs.ShowCrate = [](const Ptr<LeagueCratesConfig>& crate, const List<ResourceItem>& prizes) {
        if (UiController::IsInstantiated()) CrateOpeningDialogController::Open(crate, prizes);
    };
    Dialogs.ShowLevelUp = LevelUpUserController::Open;
    Dialogs.ClaimCar = CarClaimController::Open;
}

}  // namespace Game
