#pragma once

#include <string>

#include "game/data/ConfigCars.h"
#include "game/data/UserData.h"

// The driving parameters of a car, its rating (COG), and the rules that hang on one car.
namespace Game {

namespace CarDataExtensions {

// A parameter grows from the low to the high end of the model's range with the cards in the slots, and with the stars.
// Slots are in order; none is an empty one.
float CalculateCarParam(const CarConfig& config, int stars, const List<Ptr<CarCardData>>& ucards, CarParameterType id);
float CalculateCarParam(const CarData& item, const List<Ptr<CarCardData>>& ucardsAll, CarParameterType id);
float CalculateCarParamPlayer(const CarData& item, CarParameterType id);  // with the player's cards

int CalculateCog(float power, float gearbox, float grip, float weight, float nitro);
int CalculateCog(const CarConfig& config, int stars, const List<Ptr<CarCardData>>& ucards);
int CalculateCogPlayer(const CarConfig& config, int stars, const List<std::string>& ucards);
// With the player's cards. Remembered in the car: after a change of its cards or stars ask with updateCache.
int GetCog(const Ptr<CarData>& item, bool updateCache = false);  // 0 for none
int GetCog(const CarData& item, bool updateCache = false);
void ClearCogCache(const CarData& item);
int GetCogMax(const CarData& item);  // with its stars, at the top of its ranges

inline bool IsEventCar(const CarData&) { return false; }  // events bring no cars of their own

int GetStyle(const CarData& item, bool updateCache = false);                               // style points
bool CanLevelUpgrade(const CarData& item, const Ptr<CarLevelConfig>& curLevel = nullptr);  // none: its own level
bool CanTechUpgrade(const CarData& item);  // some card in its slots can rise
void AddExperience(CarData& item, int toAdd);
// Race tickets are shared out among the player's cars of these models, the rest to the best rated; at least one each.
int GetCarRaceRetryMax(const CarData& item, int maxTickets, const List<std::string>& carModels);

// Skills go from level 1 to a common highest one.
int GetSkillLevelMax();
inline int GetSkillLevelMaxMax() { return GetSkillLevelMax(); }
int GetSkillLevelClamped(const CarSkillItem& skill);
List<ResourceItem> GetSkillPrice(const CarData& item, const CarSkillItem& skill);
List<ResourceItem> CalculateSkillPrice(const CarData& item, const std::string& skillId, int skillLevel);
float CalculateSkillPower(const CarData& item, const std::string& skillId, int skillLevel);
float GetSkillPower(const CarData& item, const std::string& skillId, bool updateCache = false);
float GetSkillPowerMin(const CarData& item, const std::string& skillId);
float GetSkillPowerMax(const CarData& item, const std::string& skillId);
int GetSkillSortingIndex(const std::string& id);
bool CanIncreaseSkill(const CarData& item, const CarSkillItem& skill);
bool CanIncreaseSkill(const CarData& item);  // any of them

bool Validate(const Ptr<CarData>& car);  // repairs a loaded car, removes one whose model is gone; true when it changed
void CopyVisuals(CarData& car, const CarData& toCopy);
void FixNickname(CarData& item);               // for new cars: letters that never make a word
std::string OnPlate(const std::string& text);  // capitals, without what the configuration forbids
constexpr size_t LongestPlate = 10;
std::string GetVisualsMD5Hash(const CarData& carData);  // of all that shapes its look

}  // namespace CarDataExtensions

// What leaderboard entries tell about a car.
struct CarDataBestShortInfo {
    std::string number;  // on the plate
    int cog = 0;
    int experience = 0;
    int stars = 0;
    std::string cclass;
    std::string model;
    CarDataBestShortInfo() = default;
    CarDataBestShortInfo(const CarData& car, int cog, std::string classId);
    TYPE(CarDataBestShortInfo)
};

}  // namespace Game
