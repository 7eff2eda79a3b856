#include "game/data/CarData.h"

#include <cstdio>
#include <random>

namespace Game {

FIELDS(CarSkillItem, Id, Level)
FIELDS(MaterialData, Type, PaintType, Paints)
FIELDS(ExternalPartData, PartId, PartType, AdditionalParams)
FIELDS(VinylItem, Id, SideType, TargetType, X, Y, Scale, Angle, ColorId, Locked, Flip)
FIELDS(CarData, Id, IsActive, Model, Nickname, Experience, FinishCount, Stars, SlotLevels, UpgradeCards, ExternalParts,
       Materials, Skills, Vinyls, (StanceId, EmptyText()))
FIELDS(CarCardDataBase, Id, Level)
FIELDS(CarCardData, CarModels)
FIELDS(InternalPartData, ResourceId, Experience)

std::any ObjectCache::GetCachedValue(const std::string& key) const {
    auto entry = values.find(key);
    return entry == values.end() ? std::any() : entry->second;
}
void ObjectCache::AddCacheValue(const std::string& key, std::any value) const { values[key] = std::move(value); }
void ObjectCache::RemoveCacheValue(const std::string& key) const { values.erase(key); }
void ObjectCache::ClearCache() const { values.clear(); }

static std::string NewGuid() {
    std::random_device source;
    unsigned a = source(), b = source(), c = source(), d = source();
    char text[37];
    std::snprintf(text, sizeof text, "%08x-%04x-4%03x-%04x-%04x%08x", a, b >> 16, b & 0xfff,
                  0x8000 | (c >> 16 & 0x3fff), c & 0xffff, d);
    return text;
}

CarData::CarData() : Id(NewGuid()) {}

CarData::CarData(const CarData& toCopy)
    : ObjectCache(),
      Id(toCopy.Id),
      IsActive(toCopy.IsActive),
      Model(toCopy.Model),
      Nickname(toCopy.Nickname),
      FinishCount(toCopy.FinishCount),
      Stars(toCopy.Stars),
      ExternalParts(Copy(toCopy.ExternalParts)),
      Materials(Copy(toCopy.Materials)),
      Skills(Copy(toCopy.Skills)),
      Vinyls(Copy(toCopy.Vinyls)),
      StanceId(toCopy.StanceId) {
    for (size_t slot = 0; slot < toCopy.UpgradeCards.size(); ++slot) UpgradeCards[slot] = toCopy.UpgradeCards[slot];
}

bool MaterialData::Equals(const MaterialData& other) const {
    return Type == other.Type && PaintType == other.PaintType && Paints == other.Paints;
}

namespace ExternalPartDataExtensions {

void SetAdditionalParameter(ExternalPartData& part, const std::string& key, const std::string& value) {
    part.AdditionalParams[key] = value;
}
void SetAdditionalParameter(ExternalPartData& part, ExternalPartAddParamType key, const std::string& value) {
    SetAdditionalParameter(part, EnumToText(key), value);
}
void SetAdditionalParameter(ExternalPartData& part, ExternalPartAddParamType key, float value) {
    SetAdditionalParameter(part, key, ToText(Borrow(value)));
}

std::string GetAdditionalParameter(const ExternalPartData& part, const std::string& key,
                                   const std::string& defaultValue) {
    auto entry = part.AdditionalParams.find(key);
    return entry == part.AdditionalParams.end() ? defaultValue : entry->second;
}
std::string GetAdditionalParameter(const ExternalPartData& part, ExternalPartAddParamType key,
                                   const std::string& defaultValue) {
    return GetAdditionalParameter(part, EnumToText(key), defaultValue);
}
std::string GetAdditionalParameter(const ExternalPartData& part, ExternalPartAddParamType key, float defaultValue) {
    return GetAdditionalParameter(part, key, ToText(Borrow(defaultValue)));
}

}  // namespace ExternalPartDataExtensions

}  // namespace Game
