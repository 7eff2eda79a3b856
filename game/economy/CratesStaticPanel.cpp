#include "game/economy/CratesStaticPanel.h"

#include <algorithm>
#include <iterator>

#include "engine/core/Format.h"
#include "game/data/ProfileResourcesChangedEvent.h"
#include "game/data/ResourceItem.h"
#include "game/economy/LeagueCrateStaticInfoDialogController.h"
#include "game/frame/CoroutineUtils.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/frame/TimeUtils.h"
#include "game/rules/CratesUtils.h"
#include "game/rules/StaticCrateRules.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(CrateStaticItemContext, Progress, Image, Filled, CanClaim, CanBuy, IsDiscount, IsStruck, Ready, Price, FullPrice)
FIELDS(CrateStaticItem, animationTime)
HANDLERS(CrateStaticItem, OnClickOpen, OnClickInfo)
FIELDS(CratesStaticPanelContext, Title, Discount, Timer, TitleColor, IsOffered)
FIELDS(CratesStaticPanel, silverParent, goldParent, crownParent, magicParent, item)

namespace Names = EventTypeConstants;

// --------------------------------------------------------------------------------------------------------- one crate

void CrateStaticItem::OnEnabled() {
    Listen(EventManager::Instance(), Names::LEAGUE_CRATE_STATIC_SLOT_UPDATE, &CrateStaticItem::TakeCups);
}

void CrateStaticItem::Initialize(const Ptr<CrateStaticSlotData>& slot) {
    context = ContextOf<CrateStaticItemContext>(Object());
    data = slot;
    TakeCups();
}

void CrateStaticItem::TakeCups() {
    StopAllTasks();  // who opens one while it fills would have its old cups back
    curCups = data->cups;
    UpdateProgress();
}

void CrateStaticItem::UpdateProgress() {
    if (auto crate = CratesUtils::GetLeagueCrate(data->crateType)) context->Image = LoadPicture(crate->img);
    int needed = data->cupsToOpen = StaticCrateRules::GetCupsToOpen(*data);
    // What a defeat has taken can't be had any more, though its cups go only as the icons land.
    int ready = std::min(curCups, data->cups) / needed, shown = std::min(curCups - ready * needed, needed);
    context->Filled = static_cast<float>(shown) / static_cast<float>(needed);
    context->Progress = std::to_string(shown) + "/" + std::to_string(needed);
    context->CanClaim = ready > 0;
    context->CanBuy = ready == 0;
    context->Ready = std::to_string(ready);
    int price = StaticCrateRules::GetFullPrice(needed, curCups);
    context->Price = std::to_string(data->isDiscount ? StaticCrateRules::GetDiscountPrice(price) : price);
    context->FullPrice = std::to_string(price);
    context->IsDiscount = StaticCrateRules::IsCheaper(*data, price);
    context->IsStruck = context->IsDiscount && price >= 10 && price < 100;  // covers one digit, and three have no room
}

void CrateStaticItem::ShowCups(bool withAni) {
    if (curCups == data->cups) return UpdateProgress();  // perhaps of another league
    if (!withAni) return TakeCups();
    if (data->cups == goal && !filling.Done()) return;  // anew it would creep to its end
    StopAllTasks();
    goal = data->cups;
    filling = StartTask(Fill());
}

Task<> CrateStaticItem::Fill() {
    int start = curCups, end = data->cups;
    auto show = [this, start, end](float part) {
        curCups = start + static_cast<int>(static_cast<float>(end - start) * part);
        UpdateProgress();
    };
    co_await CoroutineUtils::DoWithUpdate(animationTime, show);
}

void CrateStaticItem::OnClickOpen() {
    StaticCrateRules::Open(*data);
    TakeCups();
}

void CrateStaticItem::OnClickInfo() {
    UiController::Instance()
        ->ShowDialog<LeagueCrateStaticInfoDialogController>("LeagueCrateStaticInfo")
        ->Initialize(data);
}

// ------------------------------------------------------------------------------------------------------- all of them

void CratesStaticPanel::OnEnabled() {
    context = ContextOf<CratesStaticPanelContext>(Object());
    if (crates.empty()) CreateCrates();
    Listen(EventManager::Instance(), ProfileResourcesChangedEvent::ID, &CratesStaticPanel::OnResourcesUpdated);
    Listen(EventManager::Instance(), Names::LEAGUE_RATING_UPDATED, &CratesStaticPanel::OnRatingUpdated);
    InvokeRepeating(&CratesStaticPanel::UpdateDiscount, 0, 1);
}
void CratesStaticPanel::OnDisabled() { CancelInvoke(); }

void CratesStaticPanel::CreateCrates() {
    const Ref<SceneObject> parents[] = {silverParent, goldParent, crownParent, magicParent};
    for (size_t i = 0; i < std::size(parents); ++i) {
        auto& made = Instantiate(item, parents[i].Get()).Get<CrateStaticItem>();
        made.Initialize(StaticCrateRules::GetSlot(StaticCrateRules::Types[i]));
        crates.push_back(&made);
    }
}

void CratesStaticPanel::OnResourcesUpdated(const ProfileResourcesChangedEvent& event) {
    if (event.ResourceId == ResourceIdConstants::LEAGUE_RATING_POINTS) UpdateCratesProgress(true);
}

void CratesStaticPanel::UpdateCratesProgress(bool withAni) {
    for (auto& crate : crates) crate->ShowCups(withAni);
}

void CratesStaticPanel::UpdateDiscount() {
    List<Ptr<CrateStaticSlotData>> slots;
    for (auto& crate : crates) slots.push_back(crate->GetData());
    StaticCrateRules::MoveDiscount(slots);
    for (auto& crate : crates) crate->UpdateProgress();
    if (auto cheaper = First(slots, [](auto& slot) { return slot.isDiscount; })) ShowOffer(*cheaper);
}

void CratesStaticPanel::ShowOffer(const CrateStaticSlotData& slot) {
    if (auto crate = CratesUtils::GetLeagueCrate(slot.crateType)) {
        context->Title = LocalizationManager::Get(crate->name);
        context->TitleColor = CratesUtils::GetTitleColor(*crate);
    }
    int fullPrice = StaticCrateRules::GetFullPrice(StaticCrateRules::GetCupsToOpen(slot), slot.cups);
    context->IsOffered = StaticCrateRules::IsCheaper(slot, fullPrice);
    context->Discount = Format("{0:+}%", -StaticCrateRules::GetDiscountPercent());
    context->Timer = TimeUtils::ToTimerString(StaticCrateRules::GetDiscountLeft(slot));
}

}  // namespace Game
