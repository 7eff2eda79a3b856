#pragma once

#include "game/competition/ChampionshipDialogController.h"
#include "game/competition/LeaderboardDialogController.h"

namespace Game {

class ChampionshipLeadersBoardContext : public LeaderboardContext {
public:
    Property<std::string> Title, Points, Timer;
    Property<float> TimeProgress;
    Property<bool> IsDebug, IsLogIn;
    TYPE_OF(ChampionshipLeadersBoardContext, LeaderboardContext)
};

// Today's times of one championship. From here the player goes on to his car and the race.
class ChampionshipLeadersBoardDialogController : public LeaderboardDialogController {
public:
    Ref<SceneObject> championship;  // its tile, with a context of its own

    void Initialize(const Ptr<ChampionshipConfig>& of);
    Task<> OnClickNext();
    void OnClickSocialAutentificate();
    Task<> OnClickDebugRefresh();  // shows the prizes of the place held now
    Value ValueText(int value) const override;
    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(ChampionshipLeadersBoardDialogController, LeaderboardDialogController)

protected:
    const List<std::string>& PrizesFor(int place) const override;

private:
    void ShowItems();
    Task<> ShowTimes(Board today);
    void UpdateTimer();
    void UpdateTournamentPoints();
    Ptr<ChampionshipLeadersBoardContext> context;
    Ptr<ChampionshipConfig> config;
    DateTime shownDay;
    bool isChoosing = false;  // of a car and its cards, above this
};

}  // namespace Game
