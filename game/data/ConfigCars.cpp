#include "game/data/ConfigCars.h"

#include "engine/core/TextTools.h"
#include "game/data/CarData.h"

namespace Game {

FIELDS(CarConfig, id, carClass, active, resource, size, leagueLock, blueprintId, unclaimedSkin, enginePower, nitroPower,
       maxSpeed, nitroTimeMax, mass, traction, gearbox, control, nitroGeneration, collision, power, maxNitroPower,
       weight, gearboxTime, grip, nitroRestoreSpeed, mainGear, gear1, gear2, gear3, gear4, gear5, gear6, gear7,
       maxSteering, maxBreaking, stepBreaking, wheelRadius, wheelRadiusMultipler, wheelWidthMultiplerF,
       wheelWidthMultiplerR, wheels, paints, bodyPaints, blueprintsPerStar, costOfStar, xpPerStar, skillsMultPerStar,
       starsDefault, starsMax, cogUpgradePrizes, tourPrizes, slotsUnlockPrice, n, block, baseStyle, maxNitroTime)
FIELDS(CarClassConfig, id, name, icon, collision_opponent_to_me, collision_me_to_opponent, collision_trash_1,
       collision_trash_2, collision_trash_3)
FIELDS(LevelConfig, index, minExp)
FIELDS(PlayerLevelConfig, reward)
FIELDS(CarLevelConfig, powerSkillLevelMax, nitroSkillLevelMax, gripSkillLevelMax, weightSkillLevelMax,
       gearboxSkillLevelMax)
FIELDS(CarTechLevelsConfig, index, cogMin, racingPointsPerWin, cogImg, color1, color2)
FIELDS(CarTuningRewardsConfig, index, tuningPointsMin, prizeVip)
FIELDS(CarRacingRewardsConfig, index, racingPointsMin, prizeVip)

CarWheelInfo CarConfig::GetWheelInfo() const {
    return {wheels[0], wheels[1], wheels[2], wheels[3], ParseFloatOr(wheels[4], 0)};
}

List<float> CarConfig::GetSkillInfo(const std::string& id) const {
    if (id == CarSkillIdConstants::POWER) return power;
    if (id == CarSkillIdConstants::WEIGHT) return weight;
    if (id == CarSkillIdConstants::GRIP) return grip;
    if (id == CarSkillIdConstants::NITRO) return maxNitroPower;
    if (id == CarSkillIdConstants::GEARBOX_TIME) return gearboxTime;
    return {};
}

int CarLevelConfig::GetSkillLevelMax(const std::string& id) const {
    if (id == CarSkillIdConstants::POWER) return powerSkillLevelMax;
    if (id == CarSkillIdConstants::WEIGHT) return weightSkillLevelMax;
    if (id == CarSkillIdConstants::GRIP) return gripSkillLevelMax;
    if (id == CarSkillIdConstants::NITRO) return nitroSkillLevelMax;
    if (id == CarSkillIdConstants::GEARBOX_TIME) return gearboxSkillLevelMax;
    return 0;
}

}  // namespace Game
