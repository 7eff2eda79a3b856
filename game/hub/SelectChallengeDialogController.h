#pragma once

#include "engine/core/DateTime.h"
#include "game/hub/RaceChallengeButtonItemContext.h"
#include "game/ui/DialogController.h"

namespace Game {

class SelectChallengeDialogContext : public Context {
public:
    Collection<RaceChallengeButtonItemContext> ChallengeItems;
    Property<bool> IsDebug;
    Property<int> CurrentLeagueRatingPoints;
    Property<std::string> Timer;  // until there are new ones
    TYPE_OF(SelectChallengeDialogContext, Context)
};

// The minigames of today. It stays open below the one that it starts, and shows afterwards what was won.
class SelectChallengeDialogController : public DialogController {
public:
    void Initialize();
    void UpdateTabs();
    void UpdateButtonSeriesChallenge(bool recreate);
    void CreateButtonsSeriesChallenge();
    void OnClickToClose() { Close(true); }

    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(SelectChallengeDialogController, DialogController)

private:
    void OnClickChallenge(RaceChallengeButtonItemContext& button);
    Task<> StartChallenge(int id, Challenges::Terms terms);
    void UpdateTimer();
    Ptr<SelectChallengeDialogContext> context;
    DateTime day;  // whose challenges are listed: its beginning
    bool isInit = false;
};

}  // namespace Game
