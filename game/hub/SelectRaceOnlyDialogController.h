#pragma once

#include "game/hub/RaceKindsDialog.h"

namespace Game {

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
    void UpdateTimer() override;

private:
    void ShowPrizes();
    void Remember() const;
    RaceOrigin raceType = RaceOrigin::CrowdRaces;
};

}  // namespace Game
