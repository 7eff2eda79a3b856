#include "game/progression/LuckyChipsControllers.h"

#include "engine/core/Math.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/data/Rarity.h"
#include "game/economy/DialogUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/GameDateTime.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/LuckyChips.h"
#include "game/rules/Seasons.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ChipsEventPanelContext, ProgressChips, ProgressChipsTitle, IsEventFinish, IsOpen, IsShowMarker, CarImage,
       EventTimer, Progress)
FIELDS(ChipsEventPanelController)
HANDLERS(ChipsEventPanelController, OnClickInfo)
FIELDS(EventLuckyChipsPrizeItem, Price, PriceColor, HaveChips, IsClaimed, IsClosed)
HANDLERS(EventLuckyChipsPrizeItem, OnClick)
FIELDS(EventLuckyChipsInfoDialogContext, Items, Chips, CarIcon, ClassIcon, BodyText, RarityText, RarityColor, Timer,
       TimeProgress)
FIELDS(EventLuckyChipsInfoDialogController, colorCanClaim, colorNotCanClaim)
HANDLERS(EventLuckyChipsInfoDialogController, ChipsPressHandler)

using ResourceIdConstants::LUCKY_CHIP;

namespace {

Ptr<ResourceConfig> EventCar() {
    std::string id = LuckyChips::GetCurrentLuckyChipsEventIndex()->car;
    return ConfigurationsExtensions::GetConfiguration(ResourceItem(id, 1));
}

float DayProgress() {
    constexpr double Day = 86400;
    return static_cast<float>((Day - GameDateTime::GetNextDayResetTimer().TotalSeconds()) / Day);
}
std::string DayTimer() { return TimeUtils::ToTimerString(GameDateTime::GetNextDayResetTimer()); }

}  // namespace

// ------------------------------------------------------------------------------------------------------------- the hub

void ChipsEventPanelController::OnCreated() { context = ContextOf<ChipsEventPanelContext>(Object()); }
void ChipsEventPanelController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &ChipsEventPanelController::OnResourcesUpdated);
    InvokeRepeating(&ChipsEventPanelController::UpdateTimer, 0, 1);
}
void ChipsEventPanelController::OnDisabled() { CancelInvoke(); }

void ChipsEventPanelController::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (event.ResourceId == LUCKY_CHIP) UpdateContext();
}

void ChipsEventPanelController::UpdateContext() {
    int held = LuckyChips::GetHeld(), price = LuckyChips::GetPrice();
    context->ProgressChips = InverseLerp(0, static_cast<float>(price), static_cast<float>(held));
    context->ProgressChipsTitle = Format("{0}/{1}", held, price);
    context->IsEventFinish = LuckyChips::IsOver();
    context->IsOpen = !context->IsEventFinish;
    context->IsShowMarker = held >= price && context->IsOpen;
    if (auto car = EventCar()) context->CarImage = LoadPicture(car->image);
}

void ChipsEventPanelController::UpdateTimer() {
    UpdateContext();  // a new day may have begun
    context->EventTimer = DayTimer();
    context->Progress = DayProgress();
}

void ChipsEventPanelController::OnClickInfo() { UiController::Instance()->ShowDialog("EventLuckyChipsInfo"); }

// ----------------------------------------------------------------------------------------------------------- the board

void EventLuckyChipsInfoDialogController::OnCreated() {
    context = ContextOf<EventLuckyChipsInfoDialogContext>(Object());
    for (int i = 0; i < LuckyChips::GetTiles(); ++i) {
        auto tile = New<EventLuckyChipsPrizeItem>();
        tile->number = i;
        tile->clicked = [this](int number) { OnClickItem(number); };
        context->Items.Add(tile);
    }
}
void EventLuckyChipsInfoDialogController::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID,
           &EventLuckyChipsInfoDialogController::UpdateContext);
    Listen(EventManager::Instance(), EventTypeConstants::CLOSE_ALL_DIALOGS, &DialogController::Terminate);
    InvokeRepeating(&EventLuckyChipsInfoDialogController::UpdateTimer, 0, 1);
}
void EventLuckyChipsInfoDialogController::OnDisabled() { CancelInvoke(); }

void EventLuckyChipsInfoDialogController::ShowCar() {
    shown = LuckyChips::GetCurrentLuckyChipsEventIndex();
    auto blueprint = EventCar();
    if (!blueprint) return;
    context->CarIcon = LoadPicture(blueprint->image);
    context->BodyText = LocalizationManager::Get(blueprint->id);
    context->RarityText = LocalizationManager::Get(blueprint->rarity);
    context->RarityColor = RarityUtils::GetRarityColor(blueprint->rarity);
    auto car = ConfigurationsExtensions::GetCarOfBlueprint(blueprint->id);
    if (car) context->ClassIcon = LoadPicture(ConfigurationsExtensions::GetClassConfiguration(*car)->icon);
}

void EventLuckyChipsInfoDialogController::UpdateContext() {
    int held = LuckyChips::GetHeld(), price = LuckyChips::GetPrice();
    bool isEnough = held >= price;
    context->Chips = std::to_string(held);
    for (auto& tile : context->Items) {
        tile->Price = isEnough ? std::to_string(price) : Format("{0}/{1}", held, price);
        tile->PriceColor = isEnough ? colorCanClaim : colorNotCanClaim;
        tile->HaveChips = isEnough;
        tile->IsClaimed = LuckyChips::IsClaimed(tile->number);
        tile->IsClosed = !tile->IsClaimed;
    }
}

void EventLuckyChipsInfoDialogController::UpdateTimer() {
    ShowCar();  // another one comes each day
    UpdateContext();
    context->Timer = DayTimer();
    context->TimeProgress = DayProgress();
}

void EventLuckyChipsInfoDialogController::OnClickItem(int number) {
    if (shown != LuckyChips::GetCurrentLuckyChipsEventIndex()) return UpdateTimer();  // another car
    if (LuckyChips::Open(number)) UpdateContext();
}

void EventLuckyChipsInfoDialogController::ChipsPressHandler() { DialogUtils::ShowAlertDialogByCurrency(LUCKY_CHIP, 1); }

}  // namespace Game
