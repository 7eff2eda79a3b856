#pragma once

#include <functional>

#include "engine/scene/Context.h"
#include "game/data/ConfigProgression.h"
#include "game/data/ProfileProgress.h"
#include "game/ui/DialogController.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

// An achievement with the tier that comes next.
class AchievementItemContext : public Context {
public:
    Property<bool> IsEnabledObject = true;  // false after the last tier
    Collection<ResourceContext> Prizes;
    Property<std::string> Title, Description;
    Property<Ptr<Sprite>> Icon;
    Property<std::string> Progress;  // "5/10"
    Property<float> CurrentProgress;
    Property<bool> IsActiveBtnObtain;

    Ptr<AchievementsConfig> Source;
    Ptr<AchievementItem> Mission;
    std::function<void(AchievementItemContext& row)> clicked, taken;

    void SetSource(const Ptr<AchievementsConfig>& tier);
    void Update();
    void OnClickObtain();
    void OnTaken();  // the row has shown it
    TYPE_OF(AchievementItemContext, Context)
};

class AchievementsContext : public Context {
public:
    Collection<AchievementItemContext> Items;
    Property<bool> HasNone;  // all are claimed
    TYPE_OF(AchievementsContext, Context)
};

class AchievementsController : public DialogController {
public:
    void ContentBecameVisibleHandler();
    void OnCreated() override;
    void OnEnabled() override;
    TYPE_OF(AchievementsController, DialogController)

private:
    void RefreshItems();
    Task<> ShowItems();  // one a frame, then the first that can be taken
    void OnAchievementsUpdated();
    void ItemHandler(AchievementItemContext& row);
    void OnChangeItem(AchievementItemContext& row);  // moves it on to its next tier

    Ptr<AchievementsContext> context;
    List<Ptr<AchievementItemContext>> items;
    Started<> showing;
};

}  // namespace Game
