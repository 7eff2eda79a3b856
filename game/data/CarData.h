#pragma once

#include <any>
#include <map>
#include <string>

#include "game/data/DataEnums.h"

// One owned car with its styling, and one owned upgrade card: saved in the profile, built for rivals and previews.
namespace Game {

using namespace Engine;

// Values derived from a car, kept so that they are computed once. Never saved, never copied. Rules fill it on cars
// that they only read.
class ObjectCache {
public:
    ObjectCache() = default;
    ObjectCache(const ObjectCache&) {}
    ObjectCache& operator=(const ObjectCache&) = delete;
    std::any GetCachedValue(const std::string& key) const;  // empty when there is none
    void AddCacheValue(const std::string& key, std::any value) const;
    void RemoveCacheValue(const std::string& key) const;
    void ClearCache() const;

private:
    mutable std::map<std::string, std::any> values;
};

struct CarSkillItem {
    std::string Id;  // of CarSkillIdConstants
    int Level = 1;
    TYPE(CarSkillItem)
};

struct MaterialData {
    MaterialType Type = MaterialType::body;
    Game::PaintType PaintType = Game::PaintType::Undefined;
    List<std::string> Paints;  // ids in the order of their layers
    bool Equals(const MaterialData& other) const;
    TYPE(MaterialData)
};

struct ExternalPartData {
    std::string PartId;  // none for a stock part
    ExternalPartType PartType = ExternalPartType::undefined;
    std::map<std::string, std::string> AdditionalParams;  // by the names of ExternalPartAddParamType
    TYPE(ExternalPartData)
};

namespace ExternalPartDataExtensions {
void SetAdditionalParameter(ExternalPartData& part, const std::string& key, const std::string& value);
void SetAdditionalParameter(ExternalPartData& part, ExternalPartAddParamType key, const std::string& value);
void SetAdditionalParameter(ExternalPartData& part, ExternalPartAddParamType key, float value);
// The stored text, else the default; none (empty) without one.
std::string GetAdditionalParameter(const ExternalPartData& part, const std::string& key,
                                   const std::string& defaultValue = "");
std::string GetAdditionalParameter(const ExternalPartData& part, ExternalPartAddParamType key,
                                   const std::string& defaultValue = "");
std::string GetAdditionalParameter(const ExternalPartData& part, ExternalPartAddParamType key, float defaultValue);
}  // namespace ExternalPartDataExtensions

struct VinylItem {
    std::string Id;
    VinylSideType SideType = VinylSideType::Full;
    VinylTargetType TargetType = VinylTargetType::Body;
    float X = 0, Y = 0;  // on the side's texture
    float Scale = 1;
    float Angle = 0;
    std::string ColorId = "solid_white";
    bool Locked = false;
    bool Flip = false;
    bool operator==(const VinylItem&) const = default;
    TYPE(VinylItem)
};

struct CarData : ObjectCache {
    std::string Id;  // of this very car: a new random one for each
    bool IsActive = false;
    std::string Model;     // id of its CarConfig
    std::string Nickname;  // number-plate text; empty shows the default one
    int Experience = 0;    // stored; rules read FinishCount
    int FinishCount = 0;   // the car's experience
    int Stars = 0;
    List<int> SlotLevels{1, 1, 1, 1, 1, 1};
    List<std::string> UpgradeCards = List<std::string>(6);  // card ids by slot; empty is a free slot
    List<Ptr<ExternalPartData>> ExternalParts;
    List<Ptr<MaterialData>> Materials;
    List<Ptr<CarSkillItem>> Skills;
    List<Ptr<VinylItem>> Vinyls;
    std::string StanceId;
    CarData();
    // For previews, races and card trials: deep, with the same Id, but without Experience and SlotLevels.
    CarData(const CarData& toCopy);
    TYPE(CarData)
};

struct CarCardDataBase {
    std::string Id;  // of its CarUpgradeCardsConfig
    int Level = 1;
    TYPE(CarCardDataBase)
};

struct CarCardData : CarCardDataBase {
    List<std::string> CarModels;  // models whose inventory has shown this card already; cleared when it rises
    TYPE(CarCardData)
    using TypeBase = CarCardDataBase;
};

struct InternalPartData {
    std::string ResourceId;
    int Experience = 0;
    TYPE(InternalPartData)
};

namespace CarSkillIdConstants {
inline constexpr const char* NITRO = "skill_nitro";
inline constexpr const char* GRIP = "skill_grip";
inline constexpr const char* WEIGHT = "skill_weight";
inline constexpr const char* GEARBOX_TIME = "skill_gearbox";
inline constexpr const char* POWER = "skill_power";
}  // namespace CarSkillIdConstants

}  // namespace Game
