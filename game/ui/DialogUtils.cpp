#include "game/ui/DialogUtils.h"

#include <algorithm>
#include <cstdlib>

#include "game/data/GlobalData.h"
#include "game/data/ProfileDialogs.h"
#include "game/data/UserProfileExtensions.h"
#include "game/economy/CrateOpeningDialogController.h"
#include "game/economy/RewardsController.h"
#include "game/economy/ShortfallAlerts.h"
#include "game/ui/UiController.h"

namespace Game::DialogUtils {

namespace {
struct Alert {
    const char* resource;
    const char* dialog;
};
constexpr Alert Alerts[] = {
    {"silver", "Alerts/SilverAlert"},
    {"gold", "Alerts/GoldAlert"},
    {"xp", "Alerts/PlayerExperienceAlert"},
    {"carXP_free", "Alerts/PlayerExperienceAlert"},
    {"carXP", "Alerts/CarExperienceAlert"},
    {"tournament_currency", "Alerts/TournamentCurrencyAlert"},
    {"tournament_ticket", "Alerts/TournamentTicketAlert"},
    {"championship_currency", "Alerts/ChampionshipCurrencyAlert"},
    {"championship_ticket", "Alerts/ChampionshipTicketAlert"},
    {"arena_currency", "Alerts/ArenaCurrencyAlert"},
    {"lucky_chip", "Alerts/LuckyChipsAlert"},
};
}  // namespace

Hold<DialogController> ShowAlertDialogByCurrency(const std::string& resourceId, int price) {
    auto alert = std::ranges::find_if(Alerts, [&](auto& entry) { return entry.resource == resourceId; });
    if (alert == std::end(Alerts)) return {};
    auto dialog = UiController::Instance()->ShowDialog(alert->dialog);
    int missing = price - UserProfileExtensions::GetResource(*GlobalData::UserProfile, resourceId);
    if (auto* silver = dynamic_cast<SilverAlertController*>(dialog.Body())) silver->SetAmount(std::abs(missing));
    if (auto* gold = dynamic_cast<GoldAlertController*>(dialog.Body())) gold->Initialize(std::abs(missing));
    if (auto* chips = dynamic_cast<LuckyChipsAlertController*>(dialog.Body())) chips->Initialize(std::max(1, missing));
    return dialog;
}

Hold<DialogController> ShowAlertDialogByCurrency(const ResourceItem& price) {
    return ShowAlertDialogByCurrency(price.Id, price.Amount);
}

void AnswerRules() {
    Dialogs.ShowShortfall = [](const std::string& resource, int price) {
        if (UiController::IsInstantiated()) ShowAlertDialogByCurrency(resource, price);
    };
    Dialogs.ShowRewards = [](const List<ResourceItem>& prizes) {
        if (UiController::IsInstantiated())
            UiController::Instance()->ShowDialog<RewardsController>("Rewards")->Initialize(prizes);
    };
    Dialogs.OpenCrate = [](const Ptr<LeagueCratesConfig>& crate) {
        if (UiController::IsInstantiated()) CrateOpeningDialogController::Open(crate);
    };
}

}  // namespace Game::DialogUtils
