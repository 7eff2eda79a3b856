#include "game/rules/ForeignCar.h"

#include <algorithm>

#include "engine/core/TextTools.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/DataModelUtils.h"

namespace Game {

namespace {

bool IsPaint(const std::string& id) { return ConfigurationsExtensions::GetPaint(id) != nullptr; }

bool IsParameter(const std::string& name, const std::string& value) {
    using enum ExternalPartAddParamType;
    constexpr size_t Longest = 32;  // a number or a colour
    if (value.size() > Longest) return false;
    if (name == EnumToText(rimInnerColor) || name == EnumToText(rimSpokeColor)) return true;
    float share = ParseFloatOr(value, -1);
    return share >= 0 && share <= 1 && (name == EnumToText(alpha) || name == EnumToText(rimSize));
}

// What comes from outside may hold empty entries.
template <class T, class Match>
Ptr<T> Find(const List<Ptr<T>>& received, Match match) {
    auto found = std::ranges::find_if(received, [&](auto& entry) { return entry && match(*entry); });
    return found == received.end() ? nullptr : *found;
}

void TakePart(ExternalPartData& part, const CarData& received) {
    auto own = Find(received.ExternalParts, [&](auto& entry) { return entry.PartType == part.PartType; });
    if (!own) return;
    bool isKnown =
        own->PartId.empty() ? part.PartId.empty() : ConfigurationsExtensions::GetConfiguration(*own) != nullptr;
    if (!isKnown) return;
    part = *own;
    std::erase_if(part.AdditionalParams, [](auto& param) { return !IsParameter(param.first, param.second); });
}

void TakeMaterial(MaterialData& material, const CarData& received) {
    auto own = Find(received.Materials, [&](auto& entry) { return entry.Type == material.Type; });
    if (own && own->Paints.Count() == material.Paints.Count() && std::ranges::all_of(own->Paints, IsPaint))
        material = *own;
}

}  // namespace

Ptr<CarData> ForeignCar(const CarData& received) {
    Ptr<CarConfig> config = Extensions::Find(GlobalData::Configurations->Cars_dic, received.Model);
    if (!config || config->active <= 0) return nullptr;
    Ptr<CarData> car = CarBuilding::ToCarData(*config);
    for (auto& part : car->ExternalParts) TakePart(*part, received);
    for (auto& material : car->Materials) TakeMaterial(*material, received);
    if (ConfigurationsExtensions::GetStance(car->Model, received.StanceId)) car->StanceId = received.StanceId;
    for (auto& vinyl : received.Vinyls)
        if (vinyl && car->Vinyls.Count() < MostForeignVinyls && ConfigurationsExtensions::GetConfiguration(*vinyl) &&
            IsPaint(vinyl->ColorId))
            car->Vinyls.push_back(vinyl);
    for (int slot = 0; slot < std::min(received.UpgradeCards.Count(), car->UpgradeCards.Count()); ++slot)
        if (DataModelUtils::GetConfig(CarCardDataBase{.Id = received.UpgradeCards[slot]}))
            car->UpgradeCards[slot] = received.UpgradeCards[slot];
    car->Stars = std::clamp(received.Stars, 1, std::max(1, config->starsMax));
    car->FinishCount = received.FinishCount;
    car->Nickname = CarDataExtensions::OnPlate(received.Nickname).substr(0, CarDataExtensions::LongestPlate);
    return car;
}

}  // namespace Game
