#include "game/progression/CardsInventoryDialogController.h"

#include <algorithm>
#include <utility>

#include "engine/ui/ScrollView.h"
#include "game/competition/LeadersBoardDialogController.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/ConfigurationsExtensions.h"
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
    context->PlayerExp = ConfigurationsExtensions::GetAmount(experience);
    context->PlayerLvl = std::to_string(level.index) + " " + LocalizationManager::Get("level");
    context->PlayerProgress = level.ProgressToNext();
}

static SceneObject& ChildOrNew(SceneObject& parent, int place, const Ptr<Template>& made) {
    return place < parent.ChildCount() ? parent.Child(place) : Instantiate(made, &parent);
}
static void DestroyFrom(SceneObject& parent, int place) {
    while (parent.ChildCount() > place) parent.Child(place).DestroyNow();
}

void CardsInventoryDialogController::UpdateInventory() {
    StopAllTasks();
    UpdatePlayer();
    StartTask(RefreshInventory());
}

// What is shown already stays where it is and gets another card, all in one frame: nothing blinks or moves below the
// finger. New ones come a few each frame, so that a large collection doesn't hold up the game. Each group keeps its
// block, hidden while it is empty: in the frames between, one that changed places would show its cards twice.
Task<> CardsInventoryDialogController::RefreshInventory() {
    constexpr const char* Ready = "inventory_ready";
    constexpr const char* Groups[] = {Ready, "engine", "nitro", "gearbox", "tyre", "steering", "special"};
    if (selectedUpgradedCard.empty()) infoPanel->Initialize(nullptr);
    context->IsEmpty = Profile().CarUpgradeCards.empty();
    List<Ptr<CarCardData>> cards = Profile().CarUpgradeCards;
    std::erase_if(cards, [](auto& card) { return !DataModelUtils::GetConfig(*card); });
    std::ranges::stable_sort(cards, [](auto& a, auto& b) { return UpgradeRules::IsBetter(*a, *b); });
    auto groupOf = [](const CarCardData& card) {
        return DataModelUtils::IsReadyToUpgrade(card).isNeedCards ? DataModelUtils::GetConfig(card)->type : Ready;
    };
    int place = 0, made = 0;
    for (const char* group : Groups) {
        List<Ptr<CarCardData>> inside = Where(cards, [&](auto& card) { return groupOf(card) == group; });
        auto& list = ChildOrNew(*blocks, place++, block).Get<CardsInventoryBlock>();
        list.Object().SetActive(!inside.empty());
        list.title->SetText(LocalizationManager::Get(group));
        for (int i = 0; i < inside.Count(); ++i) {
            bool isNew = i >= list.cards->ChildCount();
            ShowCard(inside[i], ChildOrNew(*list.cards, i, itemTemplate), group == std::string(Ready));
            if (isNew && made++ % cardsPerFrame == 0) co_await NextFrame();
        }
        DestroyFrom(*list.cards, inside.Count());
    }
    if (std::exchange(isOpenedAtChosen, true)) co_return;
    co_await EndOfFrame();  // the layout has placed the cards
    for (auto* item : blocks->FindAll<SelectableItemContainer>())
        if (item->IsSelected()) blocks->FindInParents<ScrollView>()->Reveal(RectTransform::Of(item->Object()), 8);
}

void CardsInventoryDialogController::ShowCard(const Ptr<CarCardData>& card, SceneObject& object, bool canBeFirst) {
    auto& item = object.Get<SelectableItemContainer>();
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
