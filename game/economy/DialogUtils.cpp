#include "game/economy/DialogUtils.h"

#include <algorithm>
#include <cstdlib>

#include "game/data/GlobalData.h"
#include "game/economy/BlueprintsAlertController.h"
#include "game/economy/ShortfallAlerts.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/UserProfileExtensions.h"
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
    {"autopilot_ticket", "Alerts/AutopilotTicketAlert"},
};

// None for a resource without an alert.
const char* AlertFor(const std::string& resourceId) {
    auto alert = std::ranges::find_if(Alerts, [&](auto& entry) { return entry.resource == resourceId; });
    if (alert != std::end(Alerts)) return alert->dialog;
    auto resource = ConfigurationsExtensions::GetConfiguration(ResourceItem(resourceId, 1));
    return resource && resource->type == ResourceTypeConstants::BLUEPRINT ? "Alerts/BlueprintsAlert" : nullptr;
}
}  // namespace

Hold<DialogController> ShowAlertDialogByCurrency(const std::string& resourceId, int price) {
    const char* alert = AlertFor(resourceId);
    if (!alert) return {};
    auto dialog = UiController::Instance()->ShowDialog(alert);
    int missing = price - UserProfileExtensions::GetResource(User(), resourceId);
    if (auto* silver = dynamic_cast<SilverAlertController*>(dialog.Body())) silver->SetAmount(std::abs(missing));
    if (auto* gold = dynamic_cast<GoldAlertController*>(dialog.Body())) gold->Initialize(std::abs(missing));
    if (auto* chips = dynamic_cast<LuckyChipsAlertController*>(dialog.Body())) chips->Initialize(std::max(1, missing));
    if (auto* blueprints = dynamic_cast<BlueprintsAlertController*>(dialog.Body()))
        blueprints->Initialize(resourceId, std::max(1, missing));
    return dialog;
}

Hold<DialogController> ShowAlertDialogByCurrency(const ResourceItem& price) {
    return ShowAlertDialogByCurrency(price.Id, price.Amount);
}

}  // namespace Game::DialogUtils
