#pragma once

#include <string>

#include "engine/core/Type.h"

// Configuration of car models, their classes, levels, ratings and rewards. Read-only after loading.
// A "resource text" is a price or prize such as "silver:100" (ConfigurationsUtils.h).
namespace Game {

using namespace Engine;

struct CarWheelInfo {
    std::string diskId;
    std::string innerColor;
    std::string spokeColor;
    std::string stanceId;
    float wheelSize = 0;
};

struct CarConfig {
    std::string id;
    std::string carClass;
    int active = 0;        // above 0: the model is in the game
    std::string resource;  // folder of its textures
    std::string size;      // word for the race camera
    int leagueLock = 0;    // index of the league that brings the model
    std::string blueprintId;
    std::string unclaimedSkin;  // look while nobody owns it
    // Ranges: value without cards, value with all slots full.
    List<int> enginePower, nitroPower, maxSpeed, nitroTimeMax;
    List<float> mass, traction, gearbox, control, nitroGeneration, collision;
    // Skills: power at level 1, power at the top level, price at level 1, price at the top level.
    List<float> power, maxNitroPower, weight, gearboxTime, grip;
    float mainGear = 0, gear1 = 0, gear2 = 0, gear3 = 0, gear4 = 0, gear5 = 0, gear6 = 0, gear7 = 0;
    float maxSteering = 0, maxBreaking = 0, stepBreaking = 0;
    float wheelRadius = 0;
    float wheelRadiusMultipler = 0, wheelWidthMultiplerF = 0, wheelWidthMultiplerR = 0;
    List<std::string> wheels;      // see GetWheelInfo
    List<std::string> paints;      // materialType:paintId or materialType:paintId(paintType)
    List<std::string> bodyPaints;  // generated cars pick theirs from these
    List<int> blueprintsPerStar;   // entry s: for the next star of a car with s stars; entry 0 brings the car itself
    List<std::string> costOfStar;  // entry s - 1: its extra price, resource text
    List<int> xpPerStar;           // entry s - 1: player experience for it
    List<int> skillsMultPerStar;   // entry s - 1: percent added to the parameters
    int starsDefault = 0;
    int starsMax = 0;
    List<std::string> cogUpgradePrizes;  // of the tuning stages
    List<std::string> tourPrizes;        // of the racing ranks
    List<int> slotsUnlockPrice;
    int baseStyle = 0;                       // style points before any vinyl
    int n = 0, block = 0, maxNitroTime = 0;  // without effect
    float nitroRestoreSpeed = 0;             // without effect: nitroGeneration tells it

    CarWheelInfo GetWheelInfo() const;                      // throws on fewer than five entries
    List<float> GetSkillInfo(const std::string& id) const;  // the row of a "skill_..." id, else empty
    TYPE(CarConfig)
};

struct CarClassConfig {
    std::string id;
    std::string name;  // text key
    std::string icon;
    float collision_opponent_to_me = 0, collision_me_to_opponent = 0;
    float collision_trash_1 = 0, collision_trash_2 = 0, collision_trash_3 = 0;
    TYPE(CarClassConfig)
};

struct LevelConfig {
    int index = 0;
    int minExp = 0;  // experience at which the level starts
    TYPE(LevelConfig)
};

struct PlayerLevelConfig : LevelConfig {
    List<std::string> reward;  // resource texts
    TYPE(PlayerLevelConfig)
    using TypeBase = LevelConfig;
};

struct CarLevelConfig : LevelConfig {
    int powerSkillLevelMax = 0, nitroSkillLevelMax = 0, gripSkillLevelMax = 0;
    int weightSkillLevelMax = 0, gearboxSkillLevelMax = 0;
    int GetSkillLevelMax(const std::string& id) const;  // 0 for an unknown skill
    TYPE(CarLevelConfig)
    using TypeBase = LevelConfig;
};

// A tier of the car rating (COG).
struct CarTechLevelsConfig {
    int index = 0;
    int cogMin = 0;
    int racingPointsPerWin = 0;  // by which the wins to the next rank are counted; a race always brings 1
    std::string cogImg;
    std::string color1, color2;  // of the badge, hex
    TYPE(CarTechLevelsConfig)
};

struct CarTuningRewardsConfig {
    int index = 0;
    int tuningPointsMin = 0;
    std::string prizeVip;  // resource text
    TYPE(CarTuningRewardsConfig)
};

struct CarRacingRewardsConfig {
    int index = 0;
    int racingPointsMin = 0;
    std::string prizeVip;  // resource text
    TYPE(CarRacingRewardsConfig)
};

}  // namespace Game
