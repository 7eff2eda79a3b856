#pragma once

#include "game/car/CarPlace.h"
#include "game/frame/Singleton.h"
#include "game/styling/GarageEditCar.h"

namespace Game {

// Where the player styles a car. Changes only what stands here; the styling screens keep the record.
class CarPlaceController : public Singleton<CarPlaceController> {
public:
    const Ptr<GarageEditCar>& Car() const { return place.Get(); }  // none while it is empty
    void CreateCarSynchronously(const Ptr<CarData>& car);
    void Clear() { place.Clean(); }

    void ApplyColor(CarMaterialType type) { Car()->UpdateMaterial(type); }
    void UpdateBodyPaintType() { Car()->UpdateFinish(CarMaterialType::body); }
    void UpdateDecorPaintType() { Car()->UpdateFinish(CarMaterialType::decor); }
    void UpdateCarNumber() { Car()->UpdateFinish(CarMaterialType::number); }
    void ApplyNewElement(ExternalPartType part) { Car()->UpdateExternalPart(part); }
    void UpdateWheelsParams() { Car()->UpdateExternalPart(ExternalPartType::disk); }
    void RefreshVinyls();
    void AddVinyl(const Ptr<VinylItem>& vinyl);
    void RemoveVinyl(const VinylItem& vinyl);  // that very record

    void OnDestroyed() override;
    TYPE_OF(CarPlaceController, Component)

private:
    CarPlace<GarageEditCar> place;
};

}  // namespace Game
