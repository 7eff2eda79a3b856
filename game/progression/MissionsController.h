#pragma once

#include "game/progression/TaskItemContexts.h"
#include "game/ui/DialogController.h"

namespace Game {

class MissionsContext : public Context {
public:
    Collection<TaskItemContext> Items;
    Property<bool> HasNoTasks;
    Property<bool> AchievementsMarker, QuestsMarker, ContractsMarker;  // a prize waits there
    TYPE_OF(MissionsContext, Context)
};

// Behind the missions tab: what the player's cars can do today, and the way to quests, achievements and contracts.
class MissionsController : public DialogController {
public:
    void OnClickQuests();
    void OnClickAchievements();
    Task<> OnClickContracts();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(MissionsController, DialogController)

private:
    void OnNewDay();
    void ShowItems();
    Task<> RevealPrize();  // the first that waits
    void UpdateItems();
    void UpdateTimers();
    void UpdateMarkers();
    Task<> ItemHandler(Ptr<TaskItemContext> row);
    Ptr<MissionsContext> context;
};

}  // namespace Game
