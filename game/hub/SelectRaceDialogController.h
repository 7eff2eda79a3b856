#pragma once

#include "game/hub/SelectRaceDialogContext.h"
#include "game/ui/DialogController.h"
#include "game/ui/ScreenController.h"

namespace Game {

// A dialog with a button for each kind of race.
class RaceKindsDialog : public DialogController {
public:
    void UpdateButtonsRace();                     // missions may have changed
    void OnClickDebugRefreshMissionsSponsored();  // draws all of them anew
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(RaceKindsDialog, DialogController)

protected:
    virtual List<RaceOrigin> Kinds() const { return {}; }
    virtual void OnSelect(RaceOrigin) {}
    virtual void UpdateTimer();
    Ptr<SelectRaceDialogContext> context;
};

// Choose a race and drive it; beside it, what the league pays and how long the season lasts.
class SelectRaceDialogController : public RaceKindsDialog {
public:
    Task<> OnClickStartStopRace();
    Task<> OnClickDonuts();
    Task<> OnClickChallenges();
    void OnClickArenaButton();
    void OnClickLeaderboardButton();
    void OnClickTournaments();
    Task<> OnClickTestdrive();
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(SelectRaceDialogController, RaceKindsDialog)

protected:
    List<RaceOrigin> Kinds() const override;
    void OnSelect(RaceOrigin kind) override;
    void UpdateTimer() override;

private:
    Task<> StartMinigame(ScreenType screen, ScreenData data);
    void UpdateLeagueProgress();
    void UpdateSeasonButton();
    void UpdateMarkers();
};

// Choose what the hub's button starts.
class SelectRaceOnlyDialogController : public RaceKindsDialog {
public:
    void OnClickSelect();
    void OnClickStart();  // and drives it
    void OnCreated() override;
    TYPE_OF(SelectRaceOnlyDialogController, RaceKindsDialog)

protected:
    List<RaceOrigin> Kinds() const override;
    void OnSelect(RaceOrigin kind) override;

private:
    void Remember() const;
    RaceOrigin raceType = RaceOrigin::CrowdRaces;
};

}  // namespace Game
