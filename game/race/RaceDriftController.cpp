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

void RaceDriftController::ShowScore(float score, float required) {
    drift->PlayerPoints = static_cast<int>(score);
    drift->PlayerPointsRequired = static_cast<int>(required);
    drift->ProgressPlayerPoints = Clamp01(score / required);
    drift->ShowPlayerPoints = score < required;
}

void RaceDriftController::UpdateScore() {
    auto* race = RaceController::Instance();
    const RaceGoalType goal = race->RaceData()->Goal.Type;
    drift->RaceGoalText = LocalizationManager::Get(RaceTexts::ToLocalizationProgressKey(goal));
    auto count = race->CountGoal(*player);
    if (!count || !count->isOfDrift) return;
    if (goal != RaceGoalType::DriftMetersContinuous) return ShowScore(count->reached, count->asked);
    // Each drift counts for itself; once one was long enough, the longest.
    ShowScore(count->reached < count->asked ? player->drifMetersContinuous : count->reached, count->asked);
}

}  // namespace Game
