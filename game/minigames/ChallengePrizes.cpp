#include "game/minigames/ChallengePrizes.h"

#include "game/economy/CrateOpeningDialogController.h"
#include "game/economy/RewardsController.h"
#include "game/ui/UiController.h"

namespace Game {

Task<> ShowChallengePrizes(Challenges::Prizes prizes) {
    for (const Challenges::Prizes::Crate& won : prizes.crates) {
        auto dialog = UiController::Instance()->ShowDialog<CrateOpeningDialogController>("LeagueCrateOpeningDialog");
        dialog->Initialize(won.crate, won.prizes);
        co_await dialog->Wait();
    }
    if (prizes.others.empty()) co_return;
    auto dialog = UiController::Instance()->ShowDialog<RewardsController>("Rewards");
    dialog->Initialize(prizes.others);
    co_await dialog->Wait();
}

}  // namespace Game
