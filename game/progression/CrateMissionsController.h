#pragma once

#include "engine/scene/Template.h"
#include "engine/ui/Label.h"
#include "game/data/ProfileProgress.h"
#include "game/ui/DialogController.h"
#include "game/ui/ResourceContainers.h"
#include "game/ui/ScreenController.h"

namespace Game {

// A quest as a row.
class QuestItemContext : public Context {
public:
    Property<Ptr<Sprite>> Icon;
    Property<std::string> Description, Progress;  // "3/10"
    Property<float> CurrentProgress;
    Property<bool> IsShowProgress;  // not for what is done in one go
    Property<bool> IsDone, HasTimer;
    Property<std::string> Timer;
    Collection<ResourceContext> Prizes;
    TYPE_OF(QuestItemContext, Context)
};
class QuestItemController : public Component {
public:
    void Initialize(const Ptr<CrateQuestData>& quest, std::function<void(const Ptr<CrateQuestData>& quest)> clicked);
    void ClickHandler();
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(QuestItemController, Component)

private:
    void UpdateProperties();
    void UpdateTimer();
    Ptr<QuestItemContext> context;
    Ptr<CrateQuestData> quest;
    std::function<void(const Ptr<CrateQuestData>& quest)> clicked;
};

// One of the presents of a day.
class TimeLoginItem : public Component {
public:
    int index = 0;
    Ref<SceneObject> active, uncative, done;  // what it shows when it can be taken now, later, or was taken
    Ref<Label> timer;
    List<Ref<Image>> icons;
    void UpdateProperties();
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(TimeLoginItem, Component)
};

class CrateMissionsContext : public Context {
public:
    Property<std::string> LeagueTitle, ProgressTitle;
    Property<Ptr<Sprite>> CrateImage;
    Property<float> Progress;
    Property<bool> CanClaim;
    Property<bool> IsCurrentDay, IsNextDay;  // presents are left today, or were all taken
    Property<std::string> DailyTimer;        // until the next ones
    Property<std::string> Time;              // of day, where the player lives
    Property<bool> HasNextQuest;
    Property<std::string> NextQuestTimer;
    Property<bool> IsDebug;
    TYPE_OF(CrateMissionsContext, Context)
};

// The quests that lead to the main crate.
class CrateMissionsController : public DialogController {
public:
    Ptr<Template> item;  // of a QuestItemController
    Ref<SceneObject> itemParent;

    void ClaimPresentHandler();
    void ClaimMainPrizeHandler();
    void CrateInfoHandler();
    void RefreshDebug();
    Task<> LoadScreen(ScreenType type, bool defaultLoader, ScreenData data);  // leaves for a screen
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CrateMissionsController, DialogController)

private:
    void ShowItems();
    void UpdateTimer();
    void OnQuestsUpdated();
    void ItemHandler(const Ptr<CrateQuestData>& quest);
    void ShowSource(const CrateQuestData& quest);
    Ptr<CrateMissionsContext> context;
};

}  // namespace Game
