#include "game/data/FormerLooks.h"

#include <algorithm>
#include <cmath>

#include "engine/files/JsonFile.h"
#include "game/data/Config.h"

namespace Game {

struct FormerCar {
    List<Ptr<VinylItem>> OwnVinyls;
    TYPE(FormerCar)
};
struct FormerSave {
    List<Ptr<FormerCar>> Cars;
    TYPE(FormerSave)
};
FIELDS(FormerCar, OwnVinyls)
FIELDS(FormerSave, Cars)

namespace {

// One that he has changed since is his own work.
bool IsReadyMade(const List<Ptr<VinylItem>>& worn) {
    return std::ranges::any_of(Resources::Names(ResourceKind::Data, Config::VINYLS_PACKS_URI), [&](auto& name) {
        auto set = TryJsonFile<List<Ptr<VinylItem>>>(name);
        for (auto& vinyl : set) {
            vinyl->SideType = VinylSideType::Full;  // as cars wear it
            // As they were then.
            if (name.ends_with("/stripes")) vinyl->ColorId = "solid_white";
            if (name.ends_with("/flames")) vinyl->Y = std::copysign(276.f, vinyl->Y), vinyl->Scale = 0.41f;
            if (name.ends_with("/rally") && vinyl->Y != 0)
                vinyl->Y = std::copysign(282.f, vinyl->Y), vinyl->Scale = 0.155f;
        }
        return ToJson(set) == ToJson(worn);
    });
}

// They kept the player's own stickers aside while his car wore a ready-made set or none. Back on the car with them: a
// set can be had again, his own couldn't.
void TakeBackOwnVinyls(UserSaveData& save, const std::string& text) {
    if (text.find("\"OwnVinyls\"") == text.npos) return;
    const auto former = FromJson<FormerSave>(text);
    for (size_t i = 0; i < save.Cars->size(); ++i) {
        if (!(*save.Cars)[i] || former.Cars[i]->OwnVinyls.empty()) continue;
        List<Ptr<VinylItem>>& worn = (*save.Cars)[i]->Vinyls;
        if (worn.empty() || IsReadyMade(worn)) worn = former.Cars[i]->OwnVinyls;
    }
}

// The first paint of a rim was that of its spokes.
void TurnRimPaints(UserSaveData& save) {
    for (auto& car : *save.Cars) {
        if (!car) continue;
        for (auto& material : car->Materials)
            if (material && material->Type == MaterialType::rim) std::ranges::reverse(material->Paints);
    }
}

}  // namespace

void BringLooksUpToDate(UserSaveData& save, const std::string& text) {
    TakeBackOwnVinyls(save, text);
    if (!save.AreSpokesSecond) TurnRimPaints(save);
}

}  // namespace Game
