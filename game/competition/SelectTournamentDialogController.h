#pragma once

#include "engine/ui/Label.h"
#include "game/competition/SeriesTournamentButtonItemContext.h"
#include "game/ui/DialogController.h"

namespace Game {

class TournamentController;

class SelectTournamentDialogContext : public Context {
public:
    Collection<SeriesTournamentButtonItemContext> TournamentItems;
    Property<bool> IsDebug;
    Property<int> CurrentLeagueRatingPoints;
    Property<std::string> TournamentTimer;  // until today's end; another day's date
    TYPE_OF(SelectTournamentDialogContext, Context)
};

// The tournaments of today; the player can leaf through the days of the rotation.
class SelectTournamentDialogController : public DialogController {
public:
    void Initialize();
    void UpdateButtonSeriesTournament(bool recreate);
    void UpdateTabs();
    void OnClickPrevDay() { GoTo(deltaDays - 1); }
    void OnClickNextDay() { GoTo(deltaDays + 1); }
    void OnClickToClose() { Close(true); }
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(SelectTournamentDialogController, DialogController)

private:
    void GoTo(int day);
    void CreateButtonsSeriesTournament();
    void AddButton(const Ptr<TournamentConfig>& config);
    void OnClickTournament(SeriesTournamentButtonItemContext& button);
    void UpdateTimer();

    Ptr<SelectTournamentDialogContext> context;
    Ref<TournamentController> dialog;
    DateTime shownDay;  // the reset that began the day when the list was made
    int deltaDays = 0;
    int absMaxDelta = 1;
    bool isInit = false;
};

// Counts down to the next ticket.
class TournamentTimerAlertController : public DialogController {
public:
    Ref<Label> Timer;
    void OnSpeedUpHandler() { Close(true); }
    void OnCreated() override;
    TYPE_OF(TournamentTimerAlertController, DialogController)

private:
    void UpdateTimer();
};

}  // namespace Game
