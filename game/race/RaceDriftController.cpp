#include "game/race/RaceDriftController.h"

#include "game/car/TrajectoryController.h"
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
    constexpr float KilometresAnHour = 3.6f;
    drift->Speed = RoundToInt(player->Speed() * KilometresAnHour);
    UpdateScore();
    ShowProgress();
}

void RaceDriftController::ShowScore(float score, float required) {
    drift->PlayerPoints = static_cast<int>(score);
    drift->PlayerPointsRequired = static_cast<int>(required);
    drift->ProgressPlayerPoints = Clamp01(score / required);
    if (score >= required) drift->ShowPlayerPoints = false;
}

void RaceDriftController::UpdateScore() {
    const RaceGoal& goal = RaceController::Instance()->RaceData()->Goal;
    drift->RaceGoalText = LocalizationManager::Get(RaceTexts::ToLocalizationProgressKey(goal.Type));
    float target = goal.GetParameterAsFloat(0);
    float metres = TrajectoryController::Instance()->TrackDistance() * target / 100;
    switch (goal.Type) {
        case RaceGoalType::DriftPoints: return ShowScore(static_cast<float>(player->DriftingCounter()), target);
        case RaceGoalType::DriftZigZag: return ShowScore(static_cast<float>(player->zigZagCount), target);
        case RaceGoalType::DriftMetersTotal: return ShowScore(player->drifMetersTotal, metres);
        case RaceGoalType::DriftMetersContinuous:  // each drift counts for itself
            if (player->drifMetersContinuousMax >= metres)
                drift->ShowPlayerPoints = false;
            else
                ShowScore(player->drifMetersContinuous, metres);
            return;
        default: return;
    }
}

}  // namespace Game
