#include "game/start/RulesDialogs.h"

#include "game/economy/CrateOpeningDialogController.h"
#include "game/economy/DialogUtils.h"
#include "game/economy/RewardsController.h"
#include "game/garage/CarClaimController.h"
#include "game/progression/LevelUpUserController.h"
#include "game/rules/ProfileDialogs.h"
#include "game/ui/UiController.h"

namespace Game {

void AnswerRules() {
    Dialogs.ShowShortfall = [](const std::string& resource, int price) {
        if (UiController::IsInstantiated()) DialogUtils::ShowAlertDialogByCurrency(resource, price);
    };
    Dialogs.ShowRewards = [](const List<ResourceItem>& prizes, const std::string& reason) {
        if (UiController::IsInstantiated())
            UiController::Instance()->ShowDialog<RewardsController>("Rewards")->Initialize(prizes, reason);
    };
    Dialogs.ShowCrate = [](const Ptr<LeagueCratesConfig>& crate, const List<ResourceItem>& prizes) {
        if (UiController::IsInstantiated()) CrateOpeningDialogController::Open(crate, prizes);
    };
    Dialogs.ShowLevelUp = LevelUpUserController::Open;
    Dialogs.ClaimCar = CarClaimController::Open;
}

}  // namespace Game
