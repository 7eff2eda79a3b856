#include "game/race/RaceRegularController.h"

#include <algorithm>

#include "game/camera/RaceCamera.h"
#include "game/frame/LocalizationManager.h"
#include "game/race/RaceController.h"
#include "game/race/RaceTexts.h"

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
    const RaceGoalType goal = race->RaceData()->Goal.Type;
    regular->WinName = LocalizationManager::Get(RaceTexts::ToLocalizationProgressKey(goal));
    if (goal == RaceGoalType::FinishFirst) {
        auto& bots = race->BotCars();
        auto leader = std::ranges::max_element(bots, {}, [](auto& bot) { return bot->controlComp->trackProgressTime; });
        return ShowPlace(race->PlayerPlace, leader == bots.end() ? nullptr : (*leader)->controlComp.Get());
    }
    auto count = race->CountGoal(*player);
    if (goal == RaceGoalType::TimeLimit)
        context->WinStatus = TimeLeft();
    else if (!count || count->isOfDrift)
        context->WinStatus = std::string();
    else if (goal == RaceGoalType::LimitDamage)
        context->WinStatus = Format("{0:0}", std::max(0.f, count->asked - count->reached));
    else
        context->WinStatus = Format("{0:0}/{1:0}", std::min(count->reached, count->asked), count->asked);
}

}  // namespace Game
