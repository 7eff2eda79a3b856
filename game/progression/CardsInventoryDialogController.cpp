#include "game/progression/CardsInventoryDialogController.h"

#include <algorithm>

#include "engine/ui/ScrollView.h"
#include "game/competition/LeadersBoardDialogController.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "game/ui/PanelFigures.h"

namespace Game {

FIELDS(CardsInventoryContext, PlayerExp, PlayerLvl, PlayerProgress, IsEmpty)
FIELDS(CardsInventoryBlock, title, cards)
FIELDS(CardsInventoryDialogController, infoPanel, blocks, block, itemTemplate, cardsPerFrame)
HANDLERS(CardsInventoryDialogController, OnClickPlayerLevel)

void CardsInventoryDialogController::OnCreated() {
    context = ContextOf<CardsInventoryContext>(Object());
    infoPanel->OnUpgraded = [this] { UpdateInventory(); };
}
void CardsInventoryDialogController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::CLOSE_ALL_DIALOGS, &CardsInventoryDialogController::Terminate);
    Listen(EventManager::Instance(), EventTypeConstants::PLAYER_EXP_UPDATED,
           &CardsInventoryDialogController::UpdatePlayer);
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID,
           &CardsInventoryDialogController::OnResourcesChanged);
}

// Cards may arrive while it is open. Those that an upgrade takes are shown when it is done.
void CardsInventoryDialogController::OnResourcesChanged(const ProfileResourcesChangedEvent& event) {
    bool isCard = static_cast<bool>(DataModelUtils::GetConfig(CarCardDataBase{.Id = event.ResourceId}));
    if (isCard && !infoPanel->IsUpgrading()) UpdateInventory();
}

void CardsInventoryDialogController::UpdatePlayer() {
    int experience = PanelFigures::Held("xp");
    auto level = PanelFigures::LevelAt(experience);
    context->PlayerExp = std::to_string(experience);
    context->PlayerLvl = LocalizationManager::Get("card_level", level.index);
    context->PlayerProgress = level.progress;
}

void CardsInventoryDialogController::UpdateInventory() {
    StopAllTasks();
    UpdatePlayer();
    StartTask(RefreshInventory());
}

// A few cards each frame, so that a large collection doesn't hold up the game.
Task<> CardsInventoryDialogController::RefreshInventory() {
    constexpr const char* Ready = "inventory_ready";
    constexpr const char* Groups[] = {Ready, "engine", "nitro", "gearbox", "tyre", "steering", "special"};
    auto* scroll = blocks->FindInParents<ScrollView>();
    scroll->movement = ScrollMovement::Unrestricted;  // the list grows anew where the player has scrolled to
    blocks->DestroyChildren();
    if (selectedUpgradedCard.empty()) infoPanel->Initialize(nullptr);
    context->IsEmpty = Profile().CarUpgradeCards.empty();
    List<Ptr<CarCardData>> cards = Profile().CarUpgradeCards;
    std::erase_if(cards, [](auto& card) { return !DataModelUtils::GetConfig(*card); });
    std::ranges::stable_sort(cards, [](auto& a, auto& b) { return UpgradeRules::IsBetter(*a, *b); });
    auto groupOf = [](const CarCardData& card) {
        return DataModelUtils::IsReadyToUpgrade(card).isNeedCards ? DataModelUtils::GetConfig(card)->type : Ready;
    };
    for (const char* group : Groups) {
        CardsInventoryBlock* shown = nullptr;
        int count = 0;
        for (const auto& card : cards) {
            if (groupOf(*card) != group) continue;
            if (!shown) {
                shown = &Instantiate(block, blocks.Get()).Get<CardsInventoryBlock>();
                shown->title->SetText(LocalizationManager::Get(group));
            }
            CreateCard(card, *shown->cards, group == std::string(Ready));
            if (count++ % cardsPerFrame == 0) co_await NextFrame();
        }
    }
    scroll->movement = ScrollMovement::Elastic;
}

void CardsInventoryDialogController::CreateCard(const Ptr<CarCardData>& card, SceneObject& parent, bool canBeFirst) {
    auto& item = Instantiate(itemTemplate, &parent).Get<SelectableItemContainer>();
    item.FindInChildren<CardPartContainer>()->UpdateWith(card);
    item.OnSelected = [this](SelectableItemContainer& chosen) { SelectCard(chosen); };
    bool isChosen = selectedUpgradedCard.empty() ? canBeFirst : selectedUpgradedCard == card->Id;
    if (isChosen) item.Select();
}

void CardsInventoryDialogController::SelectCard(SelectableItemContainer& item) {
    const Ptr<CarCardData>& card = item.FindInChildren<CardPartContainer>()->cardData;
    selectedUpgradedCard = card->Id;
    infoPanel->Initialize(card);
}

void CardsInventoryDialogController::OnClickPlayerLevel() {
    LeadersBoardDialogController::Open(EnumLeadersTab::PlayersExp);
}

}  // namespace Game
