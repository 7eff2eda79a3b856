#pragma once

#include "game/competition/LeaderboardDialogController.h"
#include "game/rules/SeasonBoards.h"

namespace Game {

class LeadersTabContext : public Context {
public:
    Property<std::string> Title;
    Property<bool> IsActive, HasPrize;  // of a season that is over
    std::function<void()> clicked;
    void OnClick() { clicked(); }
    TYPE_OF(LeadersTabContext, Context)
};

class LeadersBoardContext : public LeaderboardContext {
public:
    Collection<LeadersTabContext> Tabs;
    Property<std::string> DialogTitle, Timer;
    Property<float> Progress;
    Property<bool> IsDebug, HasServices;
    TYPE_OF(LeadersBoardContext, LeaderboardContext)
};

// The five leaderboards of the season. Opening one first collects what earlier seasons still owe the player on it.
class LeadersBoardDialogController : public LeaderboardDialogController {
public:
    static void Open(EnumLeadersTab tab);  // or the way to sign in, where only that opens it
    void Initialize(EnumLeadersTab tab);
    void OnTab(EnumLeadersTab tab);
    void OpenLeaderboard();       // of the platform's game services
    void OnClickDebugComplete();  // the season counts as over
    int GetDBValue(int entry) const override;
    Value ValueText(int value) const override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(LeadersBoardDialogController, LeaderboardDialogController)

protected:
    const List<std::string>& PrizesFor(int place) const override;

private:
    void UpdateButtons();
    void UpdateTimer();
    Task<> ShowItems();
    Task<bool> ShowPrizeDialog(List<int> seasons);  // false: the board of one can't be read now

    Ptr<LeadersBoardContext> context;
    EnumLeadersTab currentTab = EnumLeadersTab::LeaguePoints;
    int shownSeason = 0;  // none while the first board is on its way
    Started<> loading;
};

}  // namespace Game
