#include "game/economy/CrateOpeningSlotController.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/data/ResourceItem.h"
#include "game/economy/LeagueCrateInfoDialogController.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/BoostersUtils.h"
#include "game/rules/CrateSlotsUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CrateOpeningSlotContext, IsCanStartOpeningProcess, IsVoid, IsClose, IsProcess, IsOpen, LeagueTitle, HasLeague,
       LeagueNumber, Timer, FullTimerTitle, CrateImage, OpeningCost)
FIELDS(CrateOpeningSlotController)
HANDLERS(CrateOpeningSlotController, OnClickSlotClose, OnClickSlotProcess, OnClickSlotOpen)
FIELDS(CrateSlotsPanelContext, IsIdle)
FIELDS(CrateSlotsPanel, cratesPlaces, slot)

namespace Names = EventTypeConstants;

void CrateOpeningSlotController::OnCreated() { context = ContextOf<CrateOpeningSlotContext>(Object()); }

void CrateOpeningSlotController::OnEnabled() {
    // Another widget may show the same crate: in the alert above the hub the player starts it, too.
    Listen(EventManager::Instance(), Names::LEAGUE_CRATE_CHANGE_STATUS, &CrateOpeningSlotController::UpdateContext);
    InvokeRepeating(&CrateOpeningSlotController::UpdateTimer, 0, 1);
}
void CrateOpeningSlotController::OnDisabled() { CancelInvoke(); }

void CrateOpeningSlotController::Initialize(const Ptr<CrateSlotData>& slotData) {
    data = slotData;
    config = data ? CrateSlotsUtils::GetConfig(*data) : nullptr;
    UpdateContext();
    UpdateTimer();
}

void CrateOpeningSlotController::UpdateCanStart() {
    context->IsCanStartOpeningProcess = UserProfileExtensions::CheckCanStartOpeningCrateSlot(Profile());
}

void CrateOpeningSlotController::UpdateContext() {
    UpdateCanStart();
    isBoosterCrateTime = BoostersUtils::CheckActiveBooster(ResourceIdConstants::BOOSTER_CRATE_TIME);
    context->HasLeague = config && !config->isForAllLeagues;
    if (!config) return context->Show(context->IsVoid);
    int duration = CrateSlotsUtils::GetUnlockTime(*config, isBoosterCrateTime);
    context->CrateImage = LoadPicture(config->img);
    context->FullTimerTitle = context->Timer = TimeUtils::ToLowString(TimeSpan::FromSeconds(duration));
    context->LeagueTitle = CratesUtils::GetLeagueTitle(*config);
    context->LeagueNumber = config->leagueIndex - GlobalData::Configurations->League.front()->index + 1;
    context->Show(data->IsOpen() ? context->IsOpen : data->IsProcess ? context->IsProcess : context->IsClose);
    context->OpeningCost = CrateSlotsUtils::GetOpeningCost(*data);
}

void CrateOpeningSlotController::UpdateTimer() {
    if (!config) return;
    if (isBoosterCrateTime != BoostersUtils::CheckActiveBooster(ResourceIdConstants::BOOSTER_CRATE_TIME))
        UpdateContext();
    int duration = CrateSlotsUtils::GetUnlockTime(*config, isBoosterCrateTime);
    if (!context->IsProcess) return;
    TimeSpan remaining = CrateSlotsUtils::GetRemaining(*data, duration);
    if (remaining <= TimeSpan()) return Finish();
    context->Timer = TimeUtils::ToLowString(remaining);
    context->OpeningCost = CrateSlotsUtils::GetOpeningCost(*data, duration);
}

void CrateOpeningSlotController::Finish() {
    context->Show(context->IsOpen);
    data->SetIsOpen(true);
    SaveGame();
    EventManager::DispatchEvent(Names::LEAGUE_CRATE_CHANGE_STATUS);
}

void CrateOpeningSlotController::StartOpening() {
    UpdateCanStart();
    if (!context->IsCanStartOpeningProcess || !context->IsClose) return;
    data->StartTime = GameDateTime::UtcNow();
    data->IsProcess = true;
    UpdateContext();
    SaveGame();
    EventManager::DispatchEvent(Names::LEAGUE_CRATE_CHANGE_STATUS);
}

// A clock that was set back since locks the crate again. The booster may be over by now: then its time still counts.
void CrateOpeningSlotController::OnClickSlotOpen() {
    if (CrateSlotsUtils::GetRemaining(*data, CrateSlotsUtils::GetUnlockTime(*config, true)) <= TimeSpan())
        return void(CrateSlotsUtils::Open(data));
    data->SetIsOpen(false);
    data->IsProcess = true;
    SaveGame();
    EventManager::DispatchEvent(Names::LEAGUE_CRATE_CHANGE_STATUS);
    UpdateTimer();
}

void CrateOpeningSlotController::ShowInfo() {
    UiController::Instance()->ShowDialog<LeagueCrateInfoDialogController>("LeagueCrateInfo")->Initialize(*this);
}

// -------------------------------------------------------------------------------------------------------- all places

void CrateSlotsPanel::OnEnabled() {
    Listen(EventManager::Instance(), Names::LEAGUE_CRATES_UPDATED, &CrateSlotsPanel::ShowSlots);
    Listen(EventManager::Instance(), Names::LOCALIZATION_CHANGED, &CrateSlotsPanel::ShowSlots);
    Listen(EventManager::Instance(), Names::LEAGUE_CRATE_CHANGE_STATUS, &CrateSlotsPanel::UpdateIdle);
    ShowSlots();
}

void CrateSlotsPanel::ShowSlots() {
    for (int i = 0; i < cratesPlaces.Count(); ++i) {
        auto data = First(Profile().CrateSlots, [i](auto& one) { return one.slotIndex == i; });
        // The widgets stay: the player may be reading about a crate while the next one arrives.
        auto* shown = cratesPlaces[i]->FindInChildren<CrateOpeningSlotController>();
        if (!shown) shown = &Instantiate(slot, cratesPlaces[i].Get()).Get<CrateOpeningSlotController>();
        shown->Initialize(data);
    }
    UpdateIdle();
}

void CrateSlotsPanel::UpdateIdle() {
    auto context = ContextOf<CrateSlotsPanelContext>(Object());
    if (!context) return;  // the alert has words of its own
    const auto& slots = Profile().CrateSlots;
    context->IsIdle = UserProfileExtensions::CheckCanStartOpeningCrateSlot(Profile()) &&
                      std::ranges::any_of(slots, [](auto& slot) { return !slot->IsOpen(); });
}

}  // namespace Game
