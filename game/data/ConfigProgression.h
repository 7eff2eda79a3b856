#pragma once

#include <string>

#include "engine/core/Type.h"

// Configuration of quests, achievements, contracts, missions and tasks.
namespace Game {

using namespace Engine;

// What counts: win, finish, drift, nitro or kill_traffic with "car:" and a class or a rarity of cars;
// open with "crate:" and a type; upgrade with "brand:" and a brand, or "ucard:" and a rarity;
// collect with "ucard:" and a rarity or a brand, "blueprint:" and a rarity, "carXP", or the id of a currency or of
// experience.
struct QuestsConfig {
    int id = 0;
    std::string action, subject;
    int counterMax = 0;
    std::string prize;  // resource text
    std::string desc;   // text key
    std::string img;
    TYPE(QuestsConfig)
};

struct AchievementsConfig {
    std::string id;
    int index = 0;
    float counterMax = 0;
    List<std::string> prize;
    std::string title, description;  // text keys
    std::string progress;            // without effect
    std::string image;
    TYPE(AchievementsConfig)
};

struct ContractsConfig {
    int id = 0;
    std::string lootPerHour;  // resource text, for each point of its cars' rating
    std::string icon;
    std::string title, description;  // text keys
    int durationTime = 0;            // seconds
    TYPE(ContractsConfig)
};

struct DailyRewardConfig {  // without effect
    int id = 0;
    List<std::string> prizes;
    TYPE(DailyRewardConfig)
};

struct TimeTasksConfig {
    std::string resource;
    int min = 0, max = 0;            // of the prize
    float coefMin = 0, coefMax = 0;  // required rating, in summed ratings of the owned cars
    float time = 0;                  // hours
    std::string description;         // text key
    TYPE(TimeTasksConfig)
};

struct TimeSlotsTasksConfig {
    std::string id;
    std::string image;
    float slotsPercent = 0;  // of the active cars
    int maxSlots = 0;
    List<std::string> prize;
    float time = 0;           // minutes
    std::string description;  // text key
    TYPE(TimeSlotsTasksConfig)
};

struct MissionSponsoredConfig {
    std::string id;
    std::string raceType;
    std::string action;
    // Variants: one index for all three.
    List<int> counterMax;
    List<std::string> prize;
    List<int> duration;
    TYPE(MissionSponsoredConfig)
};

}  // namespace Game
