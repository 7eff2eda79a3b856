#include "game/styling/GarageEditCar.h"

#include "game/car/GarageCarWheelsController.h"
#include "game/frame/Layers.h"
#include "game/presentation/CarMaterial.h"
#include "game/presentation/CarShadow.h"

namespace Game {

void GarageEditCar::Compile() {
    Build(0, Layers::CARS, false);
    auto& wheels = sceneObject->Add<GarageCarWheelsController>();
    carWheelsController = wheels;
    wheels.Init(Self());
    CarShadow::AddTo(Self());
}

void GarageEditCar::UpdateExternalPart(ExternalPartType part) {
    if (part != ExternalPartType::disk && part != ExternalPartType::tyre) return;
    CreateWheelsGeometry();
    for (CarMaterialType type : {CarMaterialType::rim, CarMaterialType::rim_spin, CarMaterialType::tyre}) {
        materials.at(type)->UpdateTextures();
        UpdateMaterial(type);
    }
    ApplyClearance();
    carWheelsController->Init(Self());
}

void GarageEditCar::UpdateMaterial(CarMaterialType type) {
    auto found = materials.find(type);
    if (found == materials.end()) return;
    found->second->UpdateParams();
    found->second->Apply();
}

void GarageEditCar::UpdateFinish(CarMaterialType type) {
    materials.at(type)->InitMaterial();
    materials.at(type)->UpdateTextures();
    UpdateMaterial(type);
}

}  // namespace Game
