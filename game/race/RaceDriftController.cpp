#include "game/race/RaceDriftController.h"

#include "game/frame/LocalizationManager.h"
#include "game/race/RaceController.h"
#include "game/race/RaceTexts.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(RaceDriftContext, Speed, RaceGoalText, ShowPlayerPoints, PlayerPoints, PlayerPointsRequired,
       ProgressPlayerPoints)
FIELDS(RaceDriftController, content)

void RaceDriftController::OnCreated() {
    RaceHudController::OnCreated();
    drift = Cast<RaceDriftContext>(context);
    UiController::Instance()->LoadPanel<Component>("RaceInputButtons", *content);
}

void RaceDriftController::OnFrame() {
    drift->Speed = RoundToInt(player->Speed());
    UpdateScore();
    ShowProgress();
}

void RaceDriftController::UpdateScore() {
    auto* race = RaceController::Instance();
    const RaceGoalType goal = race->RaceData()->Goal.Type;
    auto count = race->CountGoal(*player);
    // Each drift counts for itself; once one was long enough, the longest.
    const bool isOneDrift = goal == RaceGoalType::DriftMetersContinuous;
    const bool isLongest = isOneDrift && count->reached >= count->asked;
    drift->RaceGoalText =
        LocalizationManager::Get(isLongest ? "hud_longest_drift" : RaceTexts::ToLocalizationProgressKey(goal));
    if (!count || !count->isOfDrift) return;
    const float score = isOneDrift && !isLongest ? player->drifMetersContinuous : count->reached;
    drift->PlayerPoints = static_cast<int>(score);
    drift->PlayerPointsRequired = static_cast<int>(count->asked);
    drift->ProgressPlayerPoints = Clamp01(score / count->asked);
    drift->ShowPlayerPoints = count->reached < count->asked;
}

}  // namespace Game
