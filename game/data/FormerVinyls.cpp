#include "game/data/FormerVinyls.h"

#include <algorithm>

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
        for (auto& vinyl : set) vinyl->SideType = VinylSideType::Full;  // as cars wear it
        return ToJson(set) == ToJson(worn);
    });
}

}  // namespace

void TakeBackOwnVinyls(UserSaveData& save, const std::string& text) {
    if (text.find("\"OwnVinyls\"") == text.npos) return;
    const auto former = FromJson<FormerSave>(text);
    for (size_t i = 0; i < save.Cars->size(); ++i) {
        if (!(*save.Cars)[i] || former.Cars[i]->OwnVinyls.empty()) continue;
        List<Ptr<VinylItem>>& worn = (*save.Cars)[i]->Vinyls;
        if (worn.empty() || IsReadyMade(worn)) worn = former.Cars[i]->OwnVinyls;
    }
}

}  // namespace Game
