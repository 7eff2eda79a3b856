#include "game/rules/VinylRules.h"

#include <algorithm>

#include "engine/files/JsonFile.h"
#include "game/data/Config.h"
#include "game/data/GlobalData.h"
#include "game/rules/ConfigurationsExtensions.h"

namespace Game::VinylRules {

namespace {

constexpr float Hood = -225, Windscreen = -166;  // their X, on the picture of the body and on that of the windows

bool IsWorn(const VinylItem& vinyl) { return !vinyl.Id.empty(); }

void TakeOff(CarData& car, const VinylItem& vinyl) {
    std::erase_if(car.Vinyls, [&](auto& worn) { return worn.Get() == &vinyl; });
}

List<Ptr<VinylItem>> AsWorn(const List<Ptr<VinylItem>>& pack) {
    List<Ptr<VinylItem>> worn;  // two cars must not share a record
    for (auto& vinyl : pack) worn.push_back(New<VinylItem>(*vinyl));
    for (auto& vinyl : worn) vinyl->SideType = VinylSideType::Full;
    return worn;
}

}  // namespace

List<std::string> Categories() {
    List<std::string> categories;
    for (auto& vinyl : GlobalData::Configurations->Vinyls)
        if (std::ranges::count(categories, vinyl->category) == 0) categories.push_back(vinyl->category);
    return categories;
}

List<std::string> Packs() {
    List<std::string> names;
    for (auto& name : Resources::Names(ResourceKind::Data, Config::VINYLS_PACKS_URI))
        names.push_back(name.substr(name.rfind('/') + 1));
    return names;
}
List<Ptr<VinylItem>> ReadPack(const std::string& name) {
    return TryJsonFile<List<Ptr<VinylItem>>>(std::string(Config::VINYLS_PACKS_URI) + "/" + name);
}

Ptr<VinylItem> Add(CarData& car, const std::string& id) {
    auto vinyl = New<VinylItem>();
    vinyl->Id = id;
    vinyl->ColorId = NewColour;
    vinyl->X = Hood;  // many roofs are dark glass, which hides it
    vinyl->Scale = 0.45f;
    car.Vinyls.push_back(vinyl);
    return vinyl;
}

void Remove(CarData& car, VinylItem& vinyl) {
    TakeOff(car, vinyl);
    vinyl.Id.clear();
}

void Wear(CarData& car, const List<Ptr<VinylItem>>& pack) { car.Vinyls = AsWorn(pack); }

void SwitchTarget(CarData& car, const Ptr<VinylItem>& vinyl) {
    TakeOff(car, *vinyl);
    vinyl->TargetType = vinyl->TargetType == VinylTargetType::Body ? VinylTargetType::Glass : VinylTargetType::Body;
    car.Vinyls.push_back(vinyl);
}

// The picture is unrolled from the roof: X runs from the nose to the tail, Y from the left sill to the right one.
float SeenTurn(float yaw) {
    yaw = Repeat(yaw, 360);
    if (yaw >= 35 && yaw <= 145) return 0;
    if (yaw >= 215 && yaw <= 325) return 180;
    return yaw > 145 && yaw < 215 ? 90 : -90;
}

void Move(VinylItem& vinyl, Vector2 finger, float yaw) {
    if (!IsWorn(vinyl)) return;
    auto turn = static_cast<int>(SeenTurn(yaw));
    Vector2 way = turn == 0     ? finger
                  : turn == 180 ? -finger
                  : turn == 90  ? Vector2(finger.y, -finger.x)
                                : Vector2(-finger.y, finger.x);
    vinyl.X += way.x;
    vinyl.Y += way.y;
}

void Zoom(VinylItem& vinyl, float by) {
    if (IsWorn(vinyl)) vinyl.Scale = Clamp(vinyl.Scale + by, SmallestScale, LargestScale);
}

void Rotate(VinylItem& vinyl, float degrees) {
    if (IsWorn(vinyl)) vinyl.Angle += degrees;
}

// One that was placed on the whole car belongs where its middle lies.
static VinylSideType SideOf(const VinylItem& vinyl) {
    constexpr float RoofEdge = 155;
    if (vinyl.SideType != VinylSideType::Full) return vinyl.SideType;
    return vinyl.Y < -RoofEdge ? VinylSideType::Left : vinyl.Y > RoofEdge ? VinylSideType::Right : VinylSideType::Top;
}

void PlaceInSight(VinylItem& vinyl) {
    const VinylSideType side = SideOf(vinyl);
    if (side == VinylSideType::Left) vinyl.Angle += 90;  // upright there is turned here
    if (side == VinylSideType::Right) vinyl.Angle -= 90;
    vinyl.SideType = VinylSideType::Full;
    vinyl.X = vinyl.TargetType == VinylTargetType::Body ? Hood : Windscreen;
    vinyl.Y = 0;
}

static bool IsWritten(const VinylItem& vinyl) {
    Ptr<VinylConfig> config = ConfigurationsExtensions::GetConfiguration(vinyl);
    return config && config->category == "text";
}

void SetPicture(VinylItem& vinyl, const std::string& id) {
    const bool wasWritten = IsWritten(vinyl);
    vinyl.Id = id;
    if (IsWritten(vinyl) != wasWritten) vinyl.Flip = wasWritten && SideOf(vinyl) == VinylSideType::Right;
}

bool Side::Has(const VinylItem& vinyl) const {
    return vinyl.TargetType == target && (target == VinylTargetType::Glass || SideOf(vinyl) == side);
}

Ptr<VinylItem> Side::NewVinyl() const {
    auto vinyl = New<VinylItem>();
    vinyl->TargetType = target;
    vinyl->ColorId = "White";
    vinyl->Scale = 0.3f;
    if (target == VinylTargetType::Glass) {
        vinyl->X = Windscreen;  // in the middle of their picture is the roof, where nobody would see it
        vinyl->Scale = 0.09f;   // the lowest windscreens show it whole
        return vinyl;
    }
    vinyl->SideType = side;
    vinyl->Flip = side == VinylSideType::Right;
    if (side == VinylSideType::Top) {
        vinyl->X = Hood;
        return vinyl;
    }
    bool isLeft = side == VinylSideType::Left;
    vinyl->X = -46;  // the doors
    vinyl->Y = isLeft ? -264 : 264;
    vinyl->Angle = isLeft ? -90 : 90;
    return vinyl;
}

Ptr<VinylItem> CopyToOtherSide(CarData& car, const VinylItem& vinyl) {
    const VinylSideType side = SideOf(vinyl);
    bool isLeft = side == VinylSideType::Left;
    if (!IsWorn(vinyl) || (!isLeft && side != VinylSideType::Right)) return nullptr;
    auto copy = New<VinylItem>(vinyl);
    copy->SideType = isLeft ? VinylSideType::Right : VinylSideType::Left;
    copy->Flip = !IsWritten(vinyl) && !vinyl.Flip;
    copy->Y = -vinyl.Y;
    copy->Angle = -vinyl.Angle;
    auto isThere = [&](auto& worn) {
        VinylItem same = *worn;
        same.SideType = copy->SideType;  // that one may have been placed on the whole car
        return same == *copy;
    };
    if (std::ranges::any_of(car.Vinyls, isThere)) return nullptr;
    car.Vinyls.push_back(copy);
    return copy;
}

}  // namespace Game::VinylRules
