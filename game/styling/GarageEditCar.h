#pragma once

#include <optional>

#include "game/car/Car.h"

namespace Game {

enum class VinylMode;

// A car on display that changes piece by piece while the player styles it.
class GarageEditCar : public Car {
public:
    using Car::Car;
    void Compile() override;
    void UpdateExternalPart(ExternalPartType part);  // rims, tyres and bumpers
    void UpdateMaterial(CarMaterialType type);       // another colour
    void UpdateFinish(CarMaterialType type);         // another kind of paint, too

    // In VinylMode::Edit one sticker lies live between two baked layers, so that each of its changes is seen at once.
    // It must be among `vinyls`; one that isn't leaves the picture as it was.
    void SetVinylMode(VinylMode mode, const Ptr<VinylItem>& vinyl, VinylTargetType target);
    void UpdateEditVinylColor(const VinylItem& vinyl);
    void UpdateEditVinylTexture(const VinylItem& vinyl);  // it has another id
    void UpdateEditVinylMatrix(const VinylItem& vinyl);   // it was moved, turned, sized or mirrored

    struct Touched {
        VinylTargetType target;
        Vector2 place;  // on the picture of the body or the windows, 0..1
    };
    std::optional<Touched> Find(Vector3 from, Vector3 direction) const;  // what a ray meets first
    bool Covers(const VinylItem& vinyl, const Touched& touched) const;   // whether the sticker is seen there

private:
    CarVinyl* Of(const VinylItem& vinyl) const;  // none when it isn't on the car
};

}  // namespace Game
