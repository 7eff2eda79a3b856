#pragma once

#include <functional>

#include "game/data/ConfigRaces.h"
#include "game/rules/Challenges.h"
#include "game/ui/DialogController.h"
#include "game/ui/ResourceContainers.h"

namespace Game {

// One of today's challenges: its goal, what it pays, and why it can't be started.
class RaceChallengeButtonItemContext : public Context {
public:
    Property<std::string> Title;
    Property<Ptr<Sprite>> Icon;
    Property<bool> IsUnlocked, IsComplete;
    Property<std::string> UnlockPoints;  // what it waits for, or that it is done
    Property<std::string> Timer;         // until there are new ones
    Collection<ResourceContext> Prizes;

    std::function<void(RaceChallengeButtonItemContext&)> OnSelect;

    void Initialize(const Ptr<ChallengeConfig>& config);
    void UpdateContext();
    void OnClick();
    const ChallengeConfig& Config() const { return *config; }
    const Challenges::Terms& Terms() const { return terms; }
    TYPE_OF(RaceChallengeButtonItemContext, Context)

private:
    Ptr<ChallengeConfig> config;
    Challenges::Terms terms;
};

class SelectChallengeDialogContext : public Context {
public:
    Collection<RaceChallengeButtonItemContext> ChallengeItems;
    Property<bool> IsDebug;
    Property<int> CurrentLeagueRatingPoints;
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
