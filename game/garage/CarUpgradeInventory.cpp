#include <algorithm>

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "game/data/Rarity.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarCardInfoController.h"
#include "game/garage/CarUpgradeCardsController.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/BlurVig.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

// The slots of the upgrade screen, and the list of the cards that fit into the chosen one.
namespace Game {

// ------------------------------------------------------------------------------------------------------------- panel

void CarUpgradeCardsController::OnClickSlot(CardPartSlotContainer& slot) {
    if (selectedSlot.Get() == &slot) return CloseInventory();
    SelectSlot(&slot);
    if (inventory->blocksTouches)
        AfterInventoryShow();
    else
        ShowInventory();
}

void CarUpgradeCardsController::SelectSlot(Ref<CardPartSlotContainer> slot) {
    if (selectedSlot) selectedSlot->GetContext()->IsSelected = false;
    selectedSlot = slot;
    if (selectedSlot) selectedSlot->GetContext()->IsSelected = true;
}

void CarUpgradeCardsController::ShowInventory() {
    if (inventory->blocksTouches) return;
    StopAllTasks();
    StartTask(ShowPanel());
}

void CarUpgradeCardsController::CloseInventory() {
    SelectSlot(nullptr);
    CreateInventory();
    Refresh();
    if (!inventory->blocksTouches) return;
    StopAllTasks();
    StartTask(HidePanel());
}

Task<> CarUpgradeCardsController::ShowPanel() {
    AudioController::Instance()->StartPlay(true, "UI/4090");
    inventory->SetBlocksTouches(true);
    AfterInventoryShow();
    while (inventory->alpha < 1) {
        SetPanel(inventory->alpha + speedAlpha * Time::Delta());
        co_await NextFrame();
    }
}

Task<> CarUpgradeCardsController::HidePanel() {
    AudioController::Instance()->StartPlay(true, "UI/3955");
    inventory->SetBlocksTouches(false);  // a slot that is pressed meanwhile brings the list back
    do {
        SetPanel(inventory->alpha - speedAlpha * Time::Delta());
        co_await NextFrame();
    } while (inventory->alpha > 0);
}

// What stands where the list comes up goes, and the car moves up.
void CarUpgradeCardsController::SetPanel(float alpha) {
    alpha = Clamp01(alpha);
    inventory->SetAlpha(alpha);
    bgInventory->SetAlpha(alpha);
    for (auto& hidden : {switchCar, btnShowModeCanvasGroup, tabs}) {
        hidden->SetAlpha(1 - alpha);
        hidden->SetBlocksTouches(alpha == 0);
    }
    room->SetOffsetMin({room->OffsetMin().x, Lerp(usualRoom, inventoryHeight, alpha)});
    Camera* camera = Camera::Main();
    if (!camera) return;
    auto* blur = camera->Object().Find<BlurVig>();
    (blur ? *blur : camera->Object().Add<BlurVig>()).SetBlurSize(alpha);
}

// ------------------------------------------------------------------------------------------------------------ the list

void CarUpgradeCardsController::CreateInventory() {
    for (auto& item : inventoryItems) item->Object().Destroy();
    inventoryItems.clear();
    selectedCard = nullptr;
    if (!selectedSlot) return;
    const CarCardSlotContext& slot = *selectedSlot->GetContext();
    context->InventoryTitle =
        LocalizationManager::Get(CarUpgradeCardsConfig::GetSlotType(slot.SlotIndex) + "_slot_name");
    bool isSaveDue = false;
    for (const Ptr<CarCardData>& card : UpgradeRules::GetCardsBestFirst(slot.SlotIndex)) {
        auto& item = Instantiate(inventoryCard, inventoryParent.Get()).Get<CardPartInventoryContainer>();
        item.UpdateWith(card, slot.SlotIndex);
        item.OnClickAction = [this](CardPartInventoryContainer& pressed) { OnCardSelect(&pressed); };
        item.SetNewPart(std::ranges::count(slot.newCardsList, card->Id) > 0);
        if (!std::ranges::count(card->CarModels, carData->Model)) {
            card->CarModels.push_back(carData->Model);
            isSaveDue = true;
        }
        inventoryItems.push_back(&item);
    }
    context->InventoryHint = inventoryItems.empty() ? LocalizationManager::Get("no_cards_for_slot") : "";
    marketInventoryItem->MoveToLast();
    if (isSaveDue) SaveGame();
}

void CarUpgradeCardsController::AfterInventoryShow() {
    CreateInventory();
    auto installed = std::ranges::find_if(inventoryItems, [](auto& item) { return item->IsInstalled(); });
    if (installed == inventoryItems.end()) installed = inventoryItems.begin();
    OnCardSelect(installed == inventoryItems.end() ? Ref<CardPartInventoryContainer>() : *installed);
    if (selectedCard) scroller->Reveal(RectTransform::Of(selectedCard->Object()), 8);
}

// A crate of the market brings some while the list is open.
void CarUpgradeCardsController::ListNewCards() {
    if (!selectedSlot || UpgradeRules::GetCards(selectedSlot->slotIndex).Count() == inventoryItems.Count()) return;
    std::string chosen = selectedCard ? selectedCard->Data()->Id : "";
    AfterInventoryShow();
    auto same = std::ranges::find_if(inventoryItems, [&](auto& item) { return item->Data()->Id == chosen; });
    if (same != inventoryItems.end()) OnCardSelect(*same);
}

void CarUpgradeCardsController::OnCardSelect(Ref<CardPartInventoryContainer> chosen) {
    selectedCard = chosen;
    for (auto& item : inventoryItems) item->SetSelected(item == chosen);
    RefreshSelectedButtons();
}

void CarUpgradeCardsController::RefreshSelectedButtons() {
    bool isChosen = selectedCard && selectedSlot;
    context->IsShowBtnUpgradeCard = isChosen;
    context->IsShowInventoryUnintallButton = isChosen && selectedCard->IsInstalled();
    if (!isChosen) {
        context->IsShowInventoryInstallButton = context->SlotCanUpgradeAll = false;
        return ShowChangedParams(nullptr);
    }
    const Ptr<CarCardData>& card = selectedCard->Data();
    const CarUpgradeCardsConfig& config = *selectedCard->card->cardConfig;
    context->CardTitle = LocalizationManager::Get(config.name);
    context->CardRarityIndex = RarityUtils::GetRaritySortingIndex(config.rarity);
    context->CardLevel = LocalizationManager::Get("card_level", DataModelUtils::GetLevel(*card));
    context->IsCardReadyToUpgrade = static_cast<bool>(DataModelUtils::IsReadyToUpgrade(*card));
    UpdateSelectedSlotInfo(*card);
    ShowChangedParams(card);
}

void CarUpgradeCardsController::UpdateSelectedSlotInfo(const CarCardData& card) {
    int slot = selectedSlot->slotIndex, own = carData->SlotLevels[slot], needed = DataModelUtils::GetLevel(card);
    auto price = [&](int level) { return UpgradeRules::GetSlotPrice(*carData, slot, level); };
    auto figure = [](int silver) { return silver > 0 ? std::to_string(silver) : ""; };
    bool isLow = own < needed, isInstalled = selectedCard->IsInstalled();
    // The slot of a card that is in the car is high enough.
    context->ShowSlotUpgrade1Button = !isInstalled && own < UpgradeRules::GetSlotLevelMax(*carData);
    context->SlotNextText = LocalizationManager::Get("slot_raise", own + 1);
    context->SlotNextPrice = figure(price(own + 1));
    auto silver = ConfigurationsExtensions::GetConfiguration(ResourceItem(ResourceIdConstants::SILVER, 1));
    context->SlotNextIcon = price(own + 1) > 0 ? LoadPicture(silver->imageType) : nullptr;
    context->SlotAllText = price(needed) > 0 ? LocalizationManager::Get("slot_raise_for", needed, price(needed)) : "";
    context->IsShowInventoryInstallButton = !isInstalled && !isLow;
    context->SlotCanUpgradeAll = !isInstalled && isLow;
}

void CarUpgradeCardsController::ShowChangedParams(const Ptr<CarCardData>& card) {
    if (!card) return techInfoPanel->UpdateContext(*carData);
    CarData with = *carData;
    with.UpgradeCards[CarUpgradeCardsConfig::GetSlotIndex(DataModelUtils::GetConfig(*card)->type)] = card->Id;
    techInfoPanel->UpdateContext(with, *carData);
}

void CarUpgradeCardsController::OnCardDrag(const CarCardDragEvent& event) {
    ShowChangedParams(event.state ? event.cardData : selectedCard ? selectedCard->Data() : nullptr);
}

// ------------------------------------------------------------------------------------------------------------- buttons

void CarUpgradeCardsController::OnClickInstall() {
    if (!selectedCard) return;
    std::string id = selectedCard->Data()->Id;
    if (!selectedCard->IsInstalled()) return UpgradeRules::Install(*carData, id);
    UpgradeRules::Remove(*carData, id);
    CloseInventory();
}

void CarUpgradeCardsController::OnClickUpgradeSlot(bool upgradeMax) {
    if (!selectedSlot || (upgradeMax && !selectedCard)) return;
    int slot = selectedSlot->slotIndex;
    if (!upgradeMax) return void(UpgradeRules::RaiseSlot(*carData, slot, carData->SlotLevels[slot] + 1));
    std::string card = selectedCard->Data()->Id;
    int level = DataModelUtils::GetLevel(*selectedCard->Data());
    if (UpgradeRules::RaiseSlot(*carData, slot, level)) UpgradeRules::Install(*carData, card);
}

// Silver is only paid with a button that tells how much.
void CarUpgradeCardsController::OnDropInSlot(CardPartInventoryContainer& item, int slotIndex) {
    if (!selectedSlot || selectedSlot->slotIndex != slotIndex) return;
    OnCardSelect(&item);
    const CarCardData& card = *item.Data();
    bool isFree = UpgradeRules::GetSlotPrice(*carData, slotIndex, DataModelUtils::GetLevel(card)) == 0;
    if (!item.IsInstalled() && isFree) OnClickUpgradeSlot(true);
}

void CarUpgradeCardsController::OnClickUpgrade() {
    if (selectedCard)
        UiController::Instance()
            ->ShowDialog<CarCardInfoController>("CarCardInfo")
            ->Initialize(selectedCard->Data()->Id, !selectedCard->IsInstalled(), true);
}

}  // namespace Game
