#include "game/race/RaceRegularController.h"

#include <algorithm>

#include "game/camera/RaceCamera.h"
#include "game/frame/LocalizationManager.h"
#include "game/race/RaceController.h"
#include "game/race/RaceTexts.h"
#include "game/race/TriggersController.h"

namespace Game {

FIELDS(RaceRegularContext, IsTimelimit, IsSlalom, IsHarvest, IsCheckpoints, IsDamage, IsKillBots, IsParrot,
       IsDriftPoints, IsPlace, IsCounted, IsTutorial, WinName)
FIELDS(RaceRegularController)
HANDLERS(RaceRegularController, OnSwitchRaceSettings)

void RaceRegularController::OnSwitchRaceSettings() { RaceCamera::Instance()->SwitchRaceSettingsInRace(); }

void RaceRegularController::OnCreated() {
    RaceNitroHudController::OnCreated();
    regular = Cast<RaceRegularContext>(context);
    auto* race = RaceController::Instance();
    RaceGoalType goal = race->RaceData()->Goal.Type;
    regular->IsTimelimit = goal == RaceGoalType::TimeLimit;
    regular->IsSlalom = goal == RaceGoalType::SlalomScore;
    regular->IsHarvest = goal == RaceGoalType::CheckpointsDynamic;
    regular->IsCheckpoints = goal == RaceGoalType::CheckpointsStatic;
    regular->IsDamage = goal == RaceGoalType::LimitDamage;
    regular->IsKillBots = goal == RaceGoalType::DestroyRivals;
    regular->IsParrot = goal == RaceGoalType::Parrot;
    regular->IsDriftPoints = goal == RaceGoalType::DriftPoints;
    regular->IsPlace = goal == RaceGoalType::FinishFirst && race->CarsList().Count() > 1;
    regular->IsCounted = goal != RaceGoalType::FinishFirst;
    regular->IsTutorial = race->RaceData()->IsTutorialEnabled;
}

void RaceRegularController::OnFrame() {
    ShowProgress();
    UpdateNitro();
    UpdateRaceGoalCounter();
    UpdateDriftNitroMessages();
    ShowChampionshipTime();
}

void RaceRegularController::UpdateRaceGoalCounter() {
    auto* race = RaceController::Instance();
    const RaceGoal& goal = race->RaceData()->Goal;
    regular->WinName = LocalizationManager::Get(RaceTexts::ToLocalizationProgressKey(goal.Type));
    auto count = [&](int target) { return Format("{0}/{1}", std::min(race->Goal(), target), target); };
    switch (goal.Type) {
        case RaceGoalType::FinishFirst: {
            auto& bots = race->BotCars();
            auto leader =
                std::ranges::max_element(bots, {}, [](auto& bot) { return bot->controlComp->trackProgressTime; });
            return ShowPlace(race->PlayerPlace, leader == bots.end() ? nullptr : (*leader)->controlComp.Get());
        }
        case RaceGoalType::TimeLimit: context->WinStatus = TimeLeft(); return;
        case RaceGoalType::SlalomScore:
        case RaceGoalType::CheckpointsStatic:
        case RaceGoalType::DestroyRivals: context->WinStatus = count(goal.GetParameterAsInt(0)); return;
        case RaceGoalType::CheckpointsDynamic: context->WinStatus = count(goal.GetParameterAsInt(1)); return;
        case RaceGoalType::LimitDamage:
            context->WinStatus = std::to_string(std::max(0, goal.GetParameterAsInt(0) - race->Goal()));
            return;
        case RaceGoalType::Parrot:
            context->WinStatus = count(TriggersController::Instance()->triggersData.botNichtRoadTriggers.Count());
            return;
        default: context->WinStatus = std::string();
    }
}

}  // namespace Game
