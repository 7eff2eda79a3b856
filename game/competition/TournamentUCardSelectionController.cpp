#include "game/competition/TournamentUCardSelectionController.h"

#include <algorithm>

#include "game/data/Rarity.h"
#include "game/frame/Extensions.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/Tournaments.h"

namespace Game {

FIELDS(TournamentUCardInventoryItem, Rarity, Level, CogAddText, Icon, IsInstalled, IsSelected)
HANDLERS(TournamentUCardInventoryItem, ClickHandler)
FIELDS(TournamentUCardSelectionContext, Title, Cards, CanInstall)
FIELDS(TournamentUCardSelectionController)
HANDLERS(TournamentUCardSelectionController, NextHandler, OnClickUninstall)

void TournamentUCardInventoryItem::Initialize(const CarData& car, const List<std::string>& currentCards,
                                              const Ptr<CarCardData>& card) {
    auto kind = DataModelUtils::GetConfig(*card);
    List<std::string> trial = currentCards;
    trial[CarUpgradeCardsConfig::GetSlotIndex(kind->type)] = card->Id;
    cardData = card;
    cogAddition = Tournaments::CogWith(car, trial) - Tournaments::CogWith(car, currentCards);
    IsInstalled = Extensions::Contains(currentCards, card->Id);
    if (cogAddition > 0)
        CogAddText = Format("<color=Gain>+{0}</color>", cogAddition);
    else if (cogAddition < 0)
        CogAddText = Format("<color=Loss>{0}</color>", cogAddition);
    else
        CogAddText = IsInstalled ? "" : "+0";
    Level = std::to_string(DataModelUtils::GetLevel(*card));
    Rarity = RarityUtils::GetRaritySortingIndex(kind->rarity);
    Icon = ResourcesManager::Load<Sprite>("Sprites/{0}", kind->imgObject);
}

void TournamentUCardInventoryItem::ClickHandler() {
    if (clickHandler) clickHandler(*this);
}

void TournamentUCardSelectionController::Initialize(const Ptr<TournamentData>& tournament, int slot,
                                                    const List<std::string>& currentCards, const Ptr<CarData>& car,
                                                    Selected selected) {
    context = ContextOf<TournamentUCardSelectionContext>(Object());
    slotIndex = slot;
    currentCard = currentCards[slot];
    onCardSelected = std::move(selected);
    context->Title = LocalizationManager::Get(CarUpgradeCardsConfig::GetSlotType(slot));

    List<Ptr<TournamentUCardInventoryItem>> items;
    for (auto& card : Tournaments::CardsFor(*Tournaments::ConfigOf(tournament->TournamentID), slot)) {
        auto item = New<TournamentUCardInventoryItem>();
        item->Initialize(*car, currentCards, card);
        item->clickHandler = [this](auto& chosen) { Select(chosen); };
        items.push_back(item);
    }
    std::ranges::stable_sort(items, std::greater(), [](auto& item) { return item->cogAddition; });
    for (auto& item : items) context->Cards.Add(item);
    auto current = std::ranges::find_if(items, [&](auto& item) { return item->cardData->Id == currentCard; });
    if (!items.empty()) Select(current == items.end() ? *items[0] : **current);
}

void TournamentUCardSelectionController::Select(const TournamentUCardInventoryItem& chosen) {
    for (auto& item : context->Cards) item->IsSelected = item.Get() == &chosen;
    context->CanInstall = chosen.cardData->Id != currentCard;
}

void TournamentUCardSelectionController::NextHandler() {
    for (auto& item : context->Cards)
        if (item->IsSelected) onCardSelected(item->cardData, slotIndex);
    Close(true);
}

void TournamentUCardSelectionController::OnClickUninstall() {
    onCardSelected(nullptr, slotIndex);
    Close(true);
}

}  // namespace Game
