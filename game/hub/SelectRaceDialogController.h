#pragma once

#include "game/hub/RaceKindsDialog.h"
#include "game/ui/ScreenController.h"

namespace Game {

// Choose a race and drive it; beside it, what the league pays and how long the season lasts.
class SelectRaceDialogController : public RaceKindsDialog {
public:
    Task<> OnClickStartStopRace();
    Task<> OnClickDonuts();
    void OnClickChallenges();
    void OnClickArenaButton();
    void OnClickLeaderboardButton();
    Task<> OnClickTournaments();
    Task<> OnClickTestdrive();
    void OnEnabled() override;
    TYPE_OF(SelectRaceDialogController, RaceKindsDialog)

protected:
    List<RaceOrigin> Kinds() const override;
    void OnSelect(RaceOrigin kind) override;
    void UpdateTimer() override;

private:
    Task<> StartMinigame(ScreenType screen, ScreenData data);
    void UpdateLeagueProgress();
    void UpdateSeasonButton(bool silence);  // else the log tells which season he sees
    void UpdateMarkers();
};

}  // namespace Game
