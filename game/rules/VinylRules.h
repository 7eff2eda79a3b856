#pragma once

#include <string>

#include "engine/core/Math.h"
#include "game/data/CarData.h"

// The stickers of a car: a list that is drawn from the first to the last. A sticker is known by its record, not by what
// stands in it; one that was removed has no id any more, and whoever still holds it does nothing with it.
namespace Game::VinylRules {

constexpr float BodySize = 1024, GlassSize = 512;  // pixels of the pictures that they lie on, each way
constexpr float SmallestScale = 0.05f;             // below, nobody would find it again
constexpr float LargestScale = 1000;               // beyond, one pixel of it would cover the car
constexpr const char* NewColour = "Grey200";       // of a new sticker, also in the catalogue

List<std::string> Categories();  // in the order of the configuration

List<std::string> Packs();                               // ready-made sets for a whole car
List<Ptr<VinylItem>> ReadPack(const std::string& name);  // none, and an error in the log, for a broken file

Ptr<VinylItem> Add(CarData& car, const std::string& id);  // on the hood, above all others
void Remove(CarData& car, VinylItem& vinyl);
void Wear(CarData& car, const List<Ptr<VinylItem>>& pack);  // in place of all that it has; the pack stays untouched
void SwitchTarget(CarData& car,
                  const Ptr<VinylItem>& vinyl);  // from the body to the windows, or back; above all others
void PlaceInSight(VinylItem& vinyl);             // where new ones begin: on the hood, or the windscreen

// Moved with a finger, by so many pixels of the picture. `yaw`: from where the camera sees the car, 90 at its left
// side.
void Move(VinylItem& vinyl, Vector2 finger, float yaw);
// Degrees from the picture's directions to those that the camera sees, counter-clockwise.
float SeenTurn(float yaw);
void Zoom(VinylItem& vinyl, float by);
void Rotate(VinylItem& vinyl, float degrees);

// One side of the car. The windows are a side of their own, whatever the sticker's SideType.
struct Side {
    VinylSideType side = VinylSideType::Full;
    VinylTargetType target = VinylTargetType::Body;
    bool Has(const VinylItem& vinyl) const;
    // Upright in the middle of the side, or on the windscreen; it has no id and belongs to no car yet.
    Ptr<VinylItem> NewVinyl() const;
};
// The first picture, or another one. On the right side pictures are mirrored, to look where the car goes, but nothing
// that is written.
void SetPicture(VinylItem& vinyl, const std::string& id);
// The mirror image on the other side, or the same text; none for one that lies on neither side, nor where it already
// is.
Ptr<VinylItem> CopyToOtherSide(CarData& car, const VinylItem& vinyl);

}  // namespace Game::VinylRules
