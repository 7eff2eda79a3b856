#pragma once

#include <string>

#include "game/data/CarData.h"
#include "game/data/ConfigUpgrades.h"
#include "game/data/ProfileRaces.h"

// Tuning points of a car: what its rating has risen by, each time. They never fall, so a stage is reached once, and
// then pays its prizes.
namespace Game::TuningUtils {

TuningData& GetTuningData(const std::string& model);  // made when the car has none yet
int GetTuningPoints(const std::string& model);
Ptr<CarTuningRewardsConfig> GetTuningLevelConfig(const CarData& car);  // the stage reached
void AddTuningPoints(const std::string& model, int points);            // pays the stages that this reaches

void Watch(const CarData& car);    // before the first change of this run: its rating as it is gives no points
void Compare(const CarData& car);  // after a change

// What a stage pays: the car's own prize, and that of the VIP status. The first stage has none.
std::string GetPrize(const std::string& model, int stage);

}  // namespace Game::TuningUtils
