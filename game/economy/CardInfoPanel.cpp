#include "game/economy/CardInfoPanel.h"

#include <algorithm>

#include "engine/core/Format.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/economy/RecipientReservedPrizesController.h"
#include "game/economy/ResourceParticleAnimationController.h"
#include "game/frame/EventManager.h"
#include "game/rules/DataModelUtils.h"
#include "game/rules/UpgradeRules.h"
#include "game/ui/SoundControllers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CardInfoPanel, cardObject, cuTemplate, xpTemplate, cuStart, cuEnd, xpStart, xpEnd, cuTime, xpTime, pause,
       EXP_ALIQUOT)
HANDLERS(CardInfoPanel, UpgradeLevel)

void CardInfoPanel::OnCreated() { context = ContextOf<CarCardInfoContext>(Object()); }
void CardInfoPanel::OnEnabled() {
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &CardInfoPanel::OnResourcesChanged);
}
// Experience may still be on its way.
void CardInfoPanel::OnDisabled() { EventManager::DispatchEvent(EventTypeConstants::PLAYER_EXP_UPDATED); }

void CardInfoPanel::Initialize(const Ptr<CarCardData>& card) {
    cardData = card;
    context->ShowContent = static_cast<bool>(cardData);
    UpdateDialog();
}

void CardInfoPanel::UpdateDialog() {
    if (!cardData) return;
    context->Show(*cardData);
    if (cardObject) cardObject->UpdateWith(cardData);
    if (context->IsNotMaxLvl)  // its price is there by now
        EventManager::DispatchEvent(
            EventWithData(EventTypeConstants::UPDATE_CARD_PART_UPGRADE_PRICE, UpgradeRules::GetPrice(*cardData)));
}
void CardInfoPanel::OnResourcesChanged() {
    if (!animate) UpdateDialog();
}

void CardInfoPanel::UpgradeLevel() {
    if (!animate && cardData) StartTask(UpgradeCard());
}

// Belongs to the UI root: a player who leaves the panel while its icons fly sees the level that he reached all the
// same.
static Task<> ShowLevel(Purse::NewLevel reached, Ref<CardInfoPanel> panel) {
    co_await Until([&] { return !panel || !panel->Object().IsActive() || !panel->IsUpgrading(); });
    reached.Show();
}

Task<> CardInfoPanel::UpgradeCard() {
    Ptr<CarCardData> card = cardData;
    ResourceItem price = UpgradeRules::GetPrice(*card);
    int step = card->Level - 1;
    animate = true;  // the changed amounts are shown in their turn
    auto* hub = UiController::Instance()->FindInChildren<RecipientReservedPrizesController>();
    if (hub) hub->usingOnResourcesUpdated = false;  // its counters move with the icons
    std::optional<Purse::NewLevel> reached = UpgradeRules::RaiseCard(*card);
    if (hub) hub->usingOnResourcesUpdated = true;
    animate = reached.has_value();
    if (!reached) co_return;
    ButtonSoundController::Play(ButtonSoundType::UPGRADE);
    UiController::Instance()->StartTask(ShowLevel(*reached, this));
    auto& icon = Instantiate(cuTemplate, &Object()).Get<ResourceParticleAnimationController>();
    icon.image->SetSprite(context->PriceIcon);
    icon.amountText->SetText(Format("{0:+}", -price.Amount));
    icon.Initialize(cuTime, *cuStart, *cuEnd);
    for (const char* paid : {EventTypeConstants::SILVER_UPDATED, EventTypeConstants::GOLD_UPDATED})
        EventManager::DispatchEvent(paid);
    UpdateDialog();
    if (OnUpgraded) OnUpgraded();
    const bool isLevelNear = reached->after > reached->before;  // the player's own, told once the icons have flown
    Object().Get<CanvasGroup>().SetInteractable(!isLevelNear);  // nothing is heard until then, and looks so
    co_await Seconds(pause);                                    // a double click pays once
    int experience = DataModelUtils::GetConfig(*card)->xpPerLevel[step];
    if (isLevelNear)
        co_await AnimateExp(experience);
    else
        StartTask(AnimateExp(experience));  // the next press needn't wait for it
    animate = false;
    if (isLevelNear) co_await NextFrame();  // its window comes before another press
    Object().Get<CanvasGroup>().SetInteractable(true);
    UpdateDialog();
}

Task<> CardInfoPanel::AnimateExp(int amount) {
    constexpr float Between = 0.1f, Most = 1;  // seconds from one to the next, and for all
    const int count = ResourceParticleAnimationController::Count(amount, EXP_ALIQUOT);
    co_await Seconds(pause);  // the price goes first
    for (int i = 0; i < count; ++i) {
        auto& icon = Instantiate(xpTemplate, &Object()).Get<ResourceParticleAnimationController>();
        std::function<void()> arrived;
        if (i == 0) arrived = [] { EventManager::DispatchEvent(EventTypeConstants::PLAYER_EXP_UPDATED); };
        icon.Initialize(xpTime, *xpStart, *xpEnd, arrived);
        co_await Seconds(std::min(Between, Most / static_cast<float>(count)));
    }
}

}  // namespace Game
