#include "game/competition/CompetitionUCardSelectionController.h"

#include <algorithm>

#include "engine/scene/Template.h"
#include "engine/ui/ScrollView.h"
#include "game/data/GlobalData.h"
#include "game/economy/CardContainers.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/garage/CarCardInfoController.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/EntryRules.h"
#include "game/rules/UpgradeRules.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CompetitionUCardItem, CogAddText, IsInstalled, IsSelected)
HANDLERS(CompetitionUCardItem, ClickHandler)
FIELDS(CompetitionUCardSelectionContext, Title, Cards, CanInstall, IsShowInfo, IsShowUpgrade, UpgradePrice, HasCogMax,
       CogMaxText)
FIELDS(CompetitionUCardSelectionController, techPanel, comboPanel)
HANDLERS(CompetitionUCardSelectionController, NextHandler, OnClickUninstall, OnClickCardInfo)

void CompetitionUCardItem::Initialize(const CarData& car, const List<std::string>& currentCards,
                                      const Ptr<CarCardData>& card) {
    auto kind = DataModelUtils::GetConfig(*card);
    List<std::string> trial = currentCards;
    trial[CarUpgradeCardsConfig::GetSlotIndex(kind->type)] = card->Id;
    cardData = card;
    cogAddition = Entry::CogWith(car, trial) - Entry::CogWith(car, currentCards);
    IsInstalled = Extensions::Contains(currentCards, card->Id);
    if (cogAddition > 0)
        CogAddText = Format("<color=Gain>{0:+}</color>", cogAddition);
    else if (cogAddition < 0)
        CogAddText = Format("<color=Loss>{0:+}</color>", cogAddition);
    else
        CogAddText = IsInstalled ? "" : "+0";
}

void CompetitionUCardItem::ClickHandler() {
    if (clickHandler) clickHandler(*this);
}

void CompetitionUCardSelectionController::Initialize(const Ptr<Competition>& of, int slot,
                                                     const List<std::string>& cards, const Ptr<CarData>& car,
                                                     Selected selected) {
    context = ContextOf<CompetitionUCardSelectionContext>(Object());
    competition = of;
    slotIndex = slot;
    currentCards = cards;
    carDataCopy = New<CarData>(*car);
    carDataCopy->UpgradeCards = cards;
    CarDataExtensions::ClearCogCache(*carDataCopy);
    onCardSelected = std::move(selected);
    context->Title = LocalizationManager::Get(CarUpgradeCardsConfig::GetSlotType(slot));
    context->HasCogMax = competition->rate.has_value();
    context->CogMaxText = Format("MAX {0}", competition->Rules().cogMax);

    List<Ptr<CompetitionUCardItem>> items;
    for (auto& card : Entry::CardsFor(competition->Rules(), slot)) {
        auto item = New<CompetitionUCardItem>();
        item->Initialize(*car, currentCards, card);
        item->clickHandler = [this](auto& chosen) { Select(chosen); };
        items.push_back(item);
    }
    std::ranges::stable_sort(items, [&](auto& a, auto& b) {
        return competition->isAboutCards ? a->cogAddition > b->cogAddition
                                         : UpgradeRules::IsBetter(*a->cardData, *b->cardData);
    });
    for (auto& item : items) context->Cards.Add(item);
    ShowCards();
    auto current = std::ranges::find_if(items, [&](auto& item) { return item->cardData->Id == cards[slot]; });
    if (items.empty()) return;
    Select(current == items.end() ? *items[0] : **current);
    auto* view = Object().FindInChildren<ScrollView>();
    if (current != items.end() && view)
        StartTask(Extensions::ScrollToElementNextFrame(view, static_cast<int>(current - items.begin()), items.Count()));
}

void CompetitionUCardSelectionController::ShowCards() {
    const auto* rows = Object().FindInChildren<ScrollView>()->Object().FindInChildren<Rows>();
    for (auto& item : context->Cards)
        rows->ObjectOf(*item)->FindInChildren<CardPartContainer>()->UpdateWith(item->cardData);
}

void CompetitionUCardSelectionController::Select(CompetitionUCardItem& chosen) {
    for (auto& item : context->Cards) {
        item->IsSelected = item.Get() == &chosen;
        if (item->IsSelected) selectedCurrent = item;
    }
    context->CanInstall = chosen.cardData->Id != currentCards[slotIndex];
    if (!techPanel) return;
    bool canRise = !DataModelUtils::IsReadyToUpgrade(*chosen.cardData).isNeedCards;
    context->IsShowUpgrade = canRise;
    context->IsShowInfo = !canRise;
    if (canRise) context->UpgradePrice = std::to_string(UpgradeRules::GetPrice(*chosen.cardData).Amount);
    UpdateParametersAndCombo();
}

void CompetitionUCardSelectionController::UpdateParametersAndCombo() {
    CarData trial(*carDataCopy);
    trial.UpgradeCards[slotIndex] = selectedCurrent->cardData->Id;
    techPanel->UpdateContext(trial, *carDataCopy);
    techPanel->cogPanel->UpdateContext(trial, carDataCopy.Get(), competition->rate ? competition->Rules().cogMax : 0);
    if (comboPanel) comboPanel->UpdateCombo(trial);
}

void CompetitionUCardSelectionController::NextHandler() {
    onCardSelected(selectedCurrent->cardData, slotIndex);
    Close(true);
}

void CompetitionUCardSelectionController::OnClickUninstall() {
    onCardSelected(nullptr, slotIndex);
    Close(true);
}

Task<> CompetitionUCardSelectionController::OnClickCardInfo() {
    auto info = UiController::Instance()->ShowDialog<CarCardInfoController>("CarCardInfo");
    info->Initialize(selectedCurrent->cardData->Id, false, false);
    co_await info->Wait();
    // What the card in the slot gains by a level, the others lose.
    for (auto& item : context->Cards) item->Initialize(*carDataCopy, currentCards, item->cardData);
    ShowCards();
    Select(*selectedCurrent);
    onCardSelected(selectedCurrent->cardData, slotIndex);
}

}  // namespace Game
