#include "game/economy/NoFreeCrateSlotsAlertController.h"

#include "engine/scene/Scene.h"
#include "game/data/GlobalData.h"
#include "game/economy/CrateOpeningDialogController.h"
#include "game/economy/LeagueMarketCrateInfoController.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/ReservedPrizes.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(NoFreeCrateSlotsAlertController, canvasGroup)
HANDLERS(NoFreeCrateSlotsAlertController, OnClickCrate)

Hold<NoFreeCrateSlotsAlertController> NoFreeCrateSlotsAlertController::Open(const std::string& crateId, int number,
                                                                            int of) {
    auto crate = ConfigurationsExtensions::GetCrate(crateId);
    if (!crate) return {};
    auto alert = UiController::Instance()->ShowDialog<NoFreeCrateSlotsAlertController>("Alerts/NoFreeCrateSlotsAlert");
    alert->Initialize(crate);
    auto& title = ContextOf<CrateInfoContext>(alert->Object())->CrateTitle;
    if (of > 1) title = LocalizationManager::Get("no_place_number", title.Get(), number, of);
    return alert;
}

void NoFreeCrateSlotsAlertController::Initialize(const Ptr<LeagueCratesConfig>& config) {
    crateConfig = config;
    ContextOf<CrateInfoContext>(Object())->ShowCrate(*config);
}

void NoFreeCrateSlotsAlertController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::LEAGUE_CRATES_UPDATED,
           &NoFreeCrateSlotsAlertController::OnCratesUpdated);
}

// It came up while the player was leaving the hub, which opens another one for the same crate when he is back.
void NoFreeCrateSlotsAlertController::OnDisabled() {
    if (IsOpened()) Close(false);
}

void NoFreeCrateSlotsAlertController::OnCratesUpdated() {
    if (!crateConfig || !ReservedPrizes::PlaceWaiting(crateConfig->id)) return;
    crateConfig = nullptr;
    EventManager::DispatchEvent(EventTypeConstants::LEAGUE_CRATES_UPDATED);
    StartTask(CloseAfterOpening());
}

Task<> NoFreeCrateSlotsAlertController::CloseAfterOpening() {
    canvasGroup->SetAlpha(0);
    co_await NextFrame();  // what came out of the opened crate is shown after its place is free
    if (Hold<CrateOpeningDialogController> opening = Scenes::FindFirst<CrateOpeningDialogController>())
        co_await opening->Wait();
    Close(true);
}

void NoFreeCrateSlotsAlertController::OnClickCrate() {
    if (!crateConfig) return;
    UiController::Instance()
        ->ShowDialog<LeagueMarketCrateInfoController>("MarketCrateInfo")
        ->Initialize(crateConfig, false);
}

}  // namespace Game
