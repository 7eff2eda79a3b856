#include "game/competition/CompetitionCarPrepareController.h"

#include <algorithm>

#include "game/competition/CompetitionUCardSelectionController.h"
#include "game/data/Rarity.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/CardUtils.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/EntryRules.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CompetitionCardSlot, HasCard, CanInstall, Type, Level, CanInstallText, Rarity, Icon, Brand)
HANDLERS(CompetitionCardSlot, ClickHandler)
FIELDS(CompetitionCarPrepareContext, Car, CogText, CogMinText, CogMaxText, Rate, RateIcon, CanStart, IsBare, IsCareful,
       CanChangeCar, HasRate, Slots)
FIELDS(CompetitionCarPrepareController, comboPanel)
HANDLERS(CompetitionCarPrepareController, NextHandler, OnClickCar)

void CompetitionCardSlot::UpdateWith(const EntryRules& rules, const std::string& id) {
    canInstallCards = Entry::CardsFor(rules, slotIndex).Count();
    Type = LocalizationManager::Get(CarUpgradeCardsConfig::GetSlotType(slotIndex));
    CanInstallText = std::to_string(canInstallCards);
    auto card = CardUtils::GetCard(id);
    auto kind = card ? DataModelUtils::GetConfig(*card) : nullptr;
    HasCard = kind != nullptr;
    CanInstall = !kind && canInstallCards > 0;
    if (!kind) return;
    Level = std::to_string(DataModelUtils::GetLevel(*card));
    Rarity = RarityUtils::GetRaritySortingIndex(kind->rarity);
    Icon = ResourcesManager::Load<Sprite>("Sprites/{0}", kind->imgObject);
    Brand = ResourcesManager::Load<Sprite>("Sprites/{0}", kind->imgBrand);
}

void CompetitionCardSlot::ClickHandler() {
    if (clickHandler && canInstallCards > 0) clickHandler(slotIndex);
}

void CompetitionCarPrepareController::Initialize(const Ptr<Competition>& of, const Ptr<CarData>& car) {
    context = ContextOf<CompetitionCarPrepareContext>(Object());
    competition = of;
    const EntryRules& rules = competition->Rules();
    context->CogMinText = rules.cogMin > 0 ? Format("MIN {0}", rules.cogMin) : "";
    context->CogMaxText = rules.cogMax > 0 ? Format("MAX {0}", rules.cogMax) : "";
    context->HasRate = competition->rate.has_value();
    if (competition->rate) {
        auto currency = ConfigurationsExtensions::GetConfiguration(*competition->rate);
        context->Rate = std::to_string(competition->rate->Amount);
        context->RateIcon = ResourcesManager::Load<Sprite>("Sprites/{0}", currency->imageType);
        context->CanChangeCar = competition->Cars().Count() > 1;
    }
    ShowCar(car);
}

void CompetitionCarPrepareController::ShowCar(const Ptr<CarData>& car) {
    carData = car;
    currentCards = competition->LastCards(*car);
    auto item = New<CompetitionCarItem>();
    item->Initialize(*competition, car);
    context->Car = item;
    context->Slots.Clear();
    for (int i = 0; i < currentCards.Count(); ++i) {
        auto slot = New<CompetitionCardSlot>();
        slot->slotIndex = i;
        slot->UpdateWith(competition->Rules(), currentCards[i]);
        slot->clickHandler = [this](int index) { SlotSelectionHandler(index); };
        context->Slots.Add(slot);
    }
    UpdateCog();
}

void CompetitionCarPrepareController::UpdateCog() {
    context->CanStart = Entry::AllowsCog(competition->Rules(), Entry::CogWith(*carData, currentCards));
    context->CogText = competition->CogText(*carData, currentCards);
    const auto& slots = context->Slots;
    context->IsBare = context->CanStart &&
                      std::ranges::none_of(slots, [](auto& slot) { return slot->HasCard.Get(); }) &&
                      Entry::CanAddCard(competition->Rules(), *carData, currentCards);
    context->IsCareful = context->IsBare || context->HasRate;
    Entry::Wearing wearing(*carData, currentCards);
    if (comboPanel) comboPanel->UpdateCombo(*carData);
}

void CompetitionCarPrepareController::OnClickCar() {
    if (!context->CanChangeCar) return;
    UiController::Instance()
        ->ShowDialog<CompetitionCarSelectionController>(competition->dialogs + "CarSelection")
        ->Initialize(competition, carData, [self = Ref(this)](auto& car) {
            if (self && car != self->carData) self->ShowCar(car);  // the same one keeps its cards
        });
}

void CompetitionCarPrepareController::SlotSelectionHandler(int slotIndex) {
    std::string dialog = competition->dialogs == "PvP" ? "PvpUCardSelection" : competition->dialogs + "UCardSelection";
    UiController::Instance()->ShowDialog<CompetitionUCardSelectionController>(dialog)->Initialize(
        competition, slotIndex, currentCards, carData, [self = Ref(this)](auto& card, int index) {
            if (self) self->CardSelectedHandler(card, index);
        });
}

void CompetitionCarPrepareController::CardSelectedHandler(const Ptr<CarCardData>& card, int slotIndex) {
    currentCards[slotIndex] = card ? card->Id : "";
    context->Slots[slotIndex]->UpdateWith(competition->Rules(), currentCards[slotIndex]);
    UpdateCog();
}

void CompetitionCarPrepareController::NextHandler() {
    if (context->CanStart && competition->Start(carData, currentCards)) Close(true);
}

}  // namespace Game
