#include "game/garage/CarUpgradeInventory.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/draw/Camera.h"
#include "game/data/GlobalData.h"
#include "game/data/Rarity.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarCardInfoController.h"
#include "game/presentation/AudioController.h"
#include "game/presentation/BlurVig.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/SoundControllers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CarUpgradeInventoryContext, InventoryTitle, InventoryHint, IsShowBtnUpgradeCard, CardTitle, CardLevel,
       CardRarityIndex, IsCardReadyToUpgrade, CardPrice, CardPriceIcon, IsShowInventoryInstallButton,
       IsShowInventoryUnintallButton, SlotNextText, SlotNextPrice, SlotNextIcon, ShowSlotUpgrade1Button, SlotAllText,
       SlotCanUpgradeAll, IsSlotTooLow)
FIELDS(CarUpgradeInventory, slots, inventoryParent, marketInventoryItem, inventoryCard, inventory, bgInventory,
       switchCar, btnShowModeCanvasGroup, tabs, scroller, techInfoPanel, room, inventoryHeight, speedAlpha)
HANDLERS(CarUpgradeInventory, ShowInventory, CloseInventory, OnClickInstall, OnClickUpgradeSlot, OnClickUpgrade)

void CarUpgradeInventory::OnCreated() {
    context = ContextOf<CarUpgradeInventoryContext>(inventory->Object());
    usualRoom = room->OffsetMin().y;
    for (auto& slot : slots)
        slot->OnClickFilterAction = [this](CardPartSlotContainer& pressed) { OnClickSlot(pressed); };
}

// Other screens show the same garage.
void CarUpgradeInventory::OnDisabled() {
    if (Camera* camera = Camera::Main()) BlurVig::Of(*camera).SetBlurSize(0);
}

CarData& CarUpgradeInventory::Car() { return *UserProfileExtensions::GetActiveCar(User()); }

// A card that rises is new again, but not for the car that it is listed for.
bool CarUpgradeInventory::NoteListed(CarCardData& card) {
    const std::string& model = Car().Model;
    if (std::ranges::count(card.CarModels, model)) return false;
    card.CarModels.push_back(model);
    return true;
}

void CarUpgradeInventory::Refresh() {
    bool isSaveDue = false;
    for (auto& item : inventoryItems) isSaveDue |= NoteListed(*item->Data());
    if (isSaveDue) SaveGame();
    for (auto& item : inventoryItems) item->UpdateProperties();
    RefreshSelectedButtons();
}

// ------------------------------------------------------------------------------------------------------------- panel

void CarUpgradeInventory::OnClickSlot(CardPartSlotContainer& slot) {
    if (selectedSlot.Get() == &slot) return CloseInventory();
    SelectSlot(&slot);
    if (state == State::Open)
        AfterInventoryShow();
    else
        ShowInventory();
}

void CarUpgradeInventory::SelectSlot(Ref<CardPartSlotContainer> slot) {
    if (selectedSlot) selectedSlot->GetContext()->IsSelected = false;
    selectedSlot = slot;
    if (selectedSlot) selectedSlot->GetContext()->IsSelected = true;
}

void CarUpgradeInventory::ShowInventory() {
    if (state == State::Open) return;
    StopAllTasks();
    StartTask(ShowPanel());
}

void CarUpgradeInventory::CloseInventory() {
    SelectSlot(nullptr);
    CreateInventory();
    Refresh();
    if (state != State::Open) return;
    StopAllTasks();
    StartTask(HidePanel());
}

Task<> CarUpgradeInventory::ShowPanel() {
    AudioController::Instance()->StartPlay(true, "UI/4090");
    SetState(State::Open);
    AfterInventoryShow();
    while (inventory->alpha < 1) {
        SetPanel(inventory->alpha + speedAlpha * Time::Delta());
        co_await NextFrame();
    }
}

Task<> CarUpgradeInventory::HidePanel() {
    AudioController::Instance()->StartPlay(true, "UI/3955");
    SetState(State::Closing);
    while (inventory->alpha > 0) {
        SetPanel(inventory->alpha - speedAlpha * Time::Delta());
        co_await NextFrame();
    }
    SetState(State::Closed);
}

void CarUpgradeInventory::Reset() {
    StopAllTasks();
    SetState(state == State::Open ? State::Open : State::Closed);
    SetPanel(state == State::Open ? 1 : 0);
}

void CarUpgradeInventory::SetState(State to) {
    state = to;
    inventory->SetBlocksTouches(state == State::Open);
    for (auto& hidden : {switchCar, btnShowModeCanvasGroup, tabs}) hidden->SetBlocksTouches(state == State::Closed);
}

// What stands where the list comes up goes, and the car moves up.
void CarUpgradeInventory::SetPanel(float alpha) {
    alpha = Clamp01(alpha);
    inventory->SetAlpha(alpha);
    bgInventory->SetAlpha(alpha);
    for (auto& hidden : {switchCar, btnShowModeCanvasGroup, tabs}) hidden->SetAlpha(1 - alpha);
    room->SetOffsetMin({room->OffsetMin().x, Lerp(usualRoom, inventoryHeight, alpha)});
    if (Camera* camera = Camera::Main()) BlurVig::Of(*camera).SetBlurSize(alpha);
}

// ------------------------------------------------------------------------------------------------------------ the list

void CarUpgradeInventory::CreateInventory() {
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
        // Listed for the first time.
        if (NoteListed(*card)) {
            item.SetNewPart(std::ranges::count(slot.newCardsList, card->Id) > 0);
            isSaveDue = true;
        }
        inventoryItems.push_back(&item);
    }
    context->InventoryHint = inventoryItems.empty() ? LocalizationManager::Get("no_cards_for_slot") : "";
    marketInventoryItem->MoveToLast();
    if (isSaveDue) SaveGame();
}

void CarUpgradeInventory::AfterInventoryShow() {
    CreateInventory();
    auto isOfSlot = [this](auto& item) {
        return item->Data() == selectedSlot->card->cardData;
    };  // also taken out again
    auto chosen = std::ranges::find_if(inventoryItems, isOfSlot);
    if (chosen == inventoryItems.end()) chosen = inventoryItems.begin();
    OnCardSelect(chosen == inventoryItems.end() ? Ref<CardPartInventoryContainer>() : *chosen);
    if (selectedCard) scroller->Reveal(RectTransform::Of(selectedCard->Object()), 8);
}

// It isn't chosen: a button that may cost silver would come up where the player has just pressed "Upgrade".
void CarUpgradeInventory::Offer(const CarCardData& card) {
    const int index = CarUpgradeCardsConfig::GetSlotIndex(DataModelUtils::GetConfig(card)->type);
    if (Car().UpgradeCards[index].empty()) return;  // its mark leads there
    CardPartSlotContainer& slot = *slots[index];
    if (selectedSlot.Get() != &slot) OnClickSlot(slot);
    for (auto& item : inventoryItems)
        if (item->Data()->Id == card.Id) scroller->Reveal(RectTransform::Of(item->Object()), 8);
}

void CarUpgradeInventory::OnCardSelect(Ref<CardPartInventoryContainer> chosen) {
    selectedCard = chosen;
    for (auto& item : inventoryItems) item->SetSelected(item == chosen);
    RefreshSelectedButtons();
}

void CarUpgradeInventory::RefreshSelectedButtons() {
    bool isChosen = selectedCard && selectedSlot;
    context->IsShowBtnUpgradeCard = isChosen;
    context->IsShowInventoryUnintallButton = isChosen && selectedCard->IsInstalled();
    if (!isChosen) {
        context->IsShowInventoryInstallButton = context->IsSlotTooLow = false;
        return ShowChangedParams(nullptr);
    }
    const Ptr<CarCardData>& card = selectedCard->Data();
    const CarUpgradeCardsConfig& config = *selectedCard->card->cardConfig;
    context->CardTitle = LocalizationManager::Get(config.name);
    context->CardRarityIndex = RarityUtils::GetRaritySortingIndex(config.rarity);
    context->CardLevel = LocalizationManager::Get("card_level", DataModelUtils::GetLevel(*card));
    context->IsCardReadyToUpgrade = static_cast<bool>(DataModelUtils::IsReadyToUpgrade(*card));
    ShowCardPrice(*card);
    UpdateSelectedSlotInfo(*card);
    ShowChangedParams(card);
}

// None before he has the cards for it.
void CarUpgradeInventory::ShowCardPrice(const CarCardData& card) {
    const ResourceItem price = UpgradeRules::GetPrice(card);
    auto currency = ConfigurationsExtensions::GetConfiguration(price);
    const bool isPriced = currency && !DataModelUtils::IsReadyToUpgrade(card).isNeedCards;
    context->CardPriceIcon = isPriced ? LoadPicture(currency->imageType) : nullptr;
    context->CardPrice = isPriced ? std::to_string(price.Amount) : "";
}

void CarUpgradeInventory::UpdateSelectedSlotInfo(const CarCardData& card) {
    const CarData& car = Car();
    int slot = selectedSlot->slotIndex, own = car.SlotLevels[slot], needed = DataModelUtils::GetLevel(card);
    const int price = UpgradeRules::GetSlotPrice(car, slot, own + 1);
    const ResourceItem all(ResourceIdConstants::SILVER, UpgradeRules::GetSlotPrice(car, slot, needed));
    bool isLow = own < needed, isInstalled = selectedCard->IsInstalled();
    // A card that is in the car or fits already needs no higher slot, and "Install" takes a free step, or the last one.
    context->ShowSlotUpgrade1Button = !isInstalled && own + 1 < needed && price > 0;
    context->SlotNextText = LocalizationManager::Get("slot_raise", own + 1);
    context->SlotNextPrice = std::to_string(price);
    auto silver = ConfigurationsExtensions::GetConfiguration(ResourceItem(ResourceIdConstants::SILVER, 1));
    context->SlotNextIcon = LoadPicture(silver->imageType);
    context->SlotAllText = UpgradeRules::GetSlotText(isInstalled ? "card_put_back" : "slot_raise_for", car, card);
    context->IsShowInventoryInstallButton = !isInstalled && !isLow;
    context->IsSlotTooLow = !isInstalled && isLow;
    context->SlotCanUpgradeAll = UserProfileExtensions::IsEnoughResources(User(), {all});
}

void CarUpgradeInventory::ShowChangedParams(const Ptr<CarCardData>& card) {
    for (auto& slot : slots) slot->UpdateSlot(!selectedSlot);
    const CarData& car = Car();
    if (!card) return techInfoPanel->UpdateContext(car);
    CarData with = car;
    with.UpgradeCards[CarUpgradeCardsConfig::GetSlotIndex(DataModelUtils::GetConfig(*card)->type)] = card->Id;
    techInfoPanel->UpdateContext(with, car);
    techInfoPanel->UpdateCombo(car);  // a combo counts once its cards are in
}

void CarUpgradeInventory::OnCardDrag(const CarCardDragEvent& event) {
    ShowChangedParams(event.state ? event.cardData : selectedCard ? selectedCard->Data() : nullptr);
}

// ------------------------------------------------------------------------------------------------------------- buttons

void CarUpgradeInventory::OnClickInstall() {
    if (!selectedCard) return;
    std::string id = selectedCard->Data()->Id;
    if (!selectedCard->IsInstalled()) return UpgradeRules::Install(Car(), id);
    UpgradeRules::Remove(Car(), id);
    CloseInventory();
}

void CarUpgradeInventory::OnClickUpgradeSlot(bool upgradeMax) {
    if (!selectedSlot || (upgradeMax && !selectedCard)) return;
    CarData& car = Car();
    const int slot = selectedSlot->slotIndex, before = car.SlotLevels[slot];
    const std::string card = upgradeMax ? selectedCard->Data()->Id : "";
    const int level = upgradeMax ? DataModelUtils::GetLevel(*selectedCard->Data()) : before + 1;
    if (!UpgradeRules::RaiseSlot(car, slot, level)) return;
    if (car.SlotLevels[slot] > before) ButtonSoundController::Play(ButtonSoundType::UPGRADE);
    if (upgradeMax) UpgradeRules::Install(car, card);
}

// Silver is only paid with a button that tells how much.
void CarUpgradeInventory::OnDropInSlot(CardPartInventoryContainer& item, int slotIndex) {
    if (!selectedSlot || selectedSlot->slotIndex != slotIndex) return;
    OnCardSelect(&item);
    const CarCardData& card = *item.Data();
    bool isFree = UpgradeRules::GetSlotPrice(Car(), slotIndex, DataModelUtils::GetLevel(card)) == 0;
    if (!item.IsInstalled() && isFree) OnClickUpgradeSlot(true);
}

void CarUpgradeInventory::OnClickUpgrade() {
    if (selectedCard)
        UiController::Instance()
            ->ShowDialog<CarCardInfoController>("CarCardInfo")
            ->Initialize(selectedCard->Data()->Id, !selectedCard->IsInstalled(), true);
}

}  // namespace Game
