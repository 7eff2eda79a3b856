#include "game/progression/AchievementsController.h"

#include <algorithm>

#include "game/data/GlobalData.h"
#include "game/frame/DataErrors.h"
#include "game/frame/EventManager.h"
#include "game/frame/LocalizationManager.h"
#include "game/rules/AchievementRules.h"
#include "game/rules/ConfigurationsUtils.h"
#include "game/ui/ScrollItems.h"

namespace Game {

FIELDS(AchievementItemContext, IsEnabledObject, Prizes, Title, Description, Icon, Progress, CurrentProgress,
       IsActiveBtnObtain)
HANDLERS(AchievementItemContext, OnClickObtain, OnTaken)
FIELDS(AchievementsContext, Items, HasNone)
FIELDS(AchievementsController)
HANDLERS(AchievementsController, ContentBecameVisibleHandler)

void AchievementItemContext::SetSource(const Ptr<AchievementsConfig>& tier) {
    Source = tier;
    Mission = AchievementRules::GetItem(tier->id);
    IsEnabledObject = Mission != nullptr;
    if (Mission) Update();
}

void AchievementItemContext::Update() {
    Prizes.Clear();
    for (const ResourceItem& prize : ConfigurationsUtils::ParseResources(Source->prize))
        Prizes.Add(New<ResourceContext>(prize));
    int target = RoundToInt(Source->counterMax);
    Title = LocalizationManager::Get(Source->title);
    Description = LocalizationManager::Get(Source->description, target);
    Icon = LoadPicture(Source->image);
    Progress = Format("{0}/{1}", RoundToInt(std::min(Mission->Progress, Source->counterMax)), target);
    CurrentProgress = AchievementRules::GetProgress(*Source, *Mission);
    IsActiveBtnObtain = CurrentProgress >= 1 && AchievementRules::IsCurrentTier(*Source, *Mission);
}

void AchievementItemContext::OnClickObtain() { clicked(*this); }
void AchievementItemContext::OnTaken() { taken(*this); }

// ---------------------------------------------------------------------------------------------------------- the dialog

void AchievementsController::OnCreated() {
    context = ContextOf<AchievementsContext>(Object());
    RefreshItems();
}
void AchievementsController::OnEnabled() {
    Listen(EventManager::Instance(), EventTypeConstants::ACHIEVEMENTS_UPDATED,
           &AchievementsController::OnAchievementsUpdated);
}

void AchievementsController::RefreshItems() {
    items.clear();
    for (const auto& tier : GlobalData::Configurations->Achievements) {
        auto item = AchievementRules::GetItem(tier->id);
        if (!item) {
            ShowDataError("error_config_not_found", "achievement " + tier->id);
            continue;
        }
        if (!AchievementRules::IsCurrentTier(*tier, *item)) continue;
        auto row = New<AchievementItemContext>();
        row->clicked = [this](auto& clicked) { ItemHandler(clicked); };
        row->taken = [this](auto& taken) { OnChangeItem(taken); };
        row->SetSource(tier);
        items.push_back(row);
    }
    context->HasNone = items.empty();
}

void AchievementsController::ContentBecameVisibleHandler() {
    showing.Stop();
    showing = StartTask(ShowItems());
}

void AchievementsController::OnAchievementsUpdated() {
    RefreshItems();
    ContentBecameVisibleHandler();
}

Task<> AchievementsController::ShowItems() {
    context->Items.Clear();
    const int atOnce = RowsAtOnce();
    int shown = 0;
    for (auto& row : List<Ptr<AchievementItemContext>>(items)) {
        context->Items.Add(row);
        if (++shown % atOnce == 0) co_await NextFrame();
    }
    if (auto ready = First(items, [](auto& row) { return *row.IsActiveBtnObtain; })) RevealRow(*this, *ready);
}

void AchievementsController::ItemHandler(AchievementItemContext& row) {
    if (!AchievementRules::Claim(*row.Source, *row.Mission)) return;
    for (auto& shown : context->Items) shown->Update();
}

void AchievementsController::OnChangeItem(AchievementItemContext& row) {
    RefreshItems();
    auto next = First(items, [&](auto& item) { return item.Source->id == row.Source->id; });
    if (next)
        row.SetSource(next->Source);
    else
        row.IsEnabledObject = false;
}

}  // namespace Game
