#include "game/car/BotCar.h"

#include <set>

#include "game/car/BotCarControl.h"
#include "game/car/CarGhostMaterialController.h"
#include "game/car/CarInput.h"
#include "game/car/CarLights.h"
#include "game/car/CarNodding.h"
#include "game/car/CarShadow.h"
#include "game/car/NitroExaust.h"
#include "game/car/RaceCarWheelsController.h"
#include "game/frame/Layers.h"

namespace Game {

void BotCar::Compile() {
    Build(1, Layers::CARS, false);
    ApplyGeometryOffset();
    if (carDefaultSettings.isGhost)
        AddGhostComponents();
    else
        AddRaceComponents();
}

void BotCar::SetSeenThrough(bool on) {
    for (auto& element : elements) {
        const CarMaterialType own = element->ElementInfo().materialType;
        if (!element->ElementInfo().WithMaterial() || own == CarMaterialType::shadow_caster) continue;
        const bool isShadow = own == CarMaterialType::shadow || own == CarMaterialType::shadow_ao;
        if (!isShadow) element->SetMaterials(materials.at(on ? CarMaterialType::ghost : own)->Material);
    }
}

void BotCar::AddDriver() {
    auto& control = sceneObject->Add<BotCarControl>();
    auto& wheels = sceneObject->Add<RaceCarWheelsController>();
    auto& input = sceneObject->Add<ReplayInput>();
    controlComp = control;
    carWheelsController = wheels;
    inputComp = input;
    control.Init(Self());
    AddBody();
    wheels.Init(Self());
    input.Init(Self());
}

void BotCar::AddRaceComponents() {
    AddDriver();
    sceneObject->Add<RaceCarLights>().Init(Self());
    CarShadow::AddTo(Self());
    sceneObject->Add<CarNodding>().Init(Self());
    NitroExaust::AddTo(Self());
    AddSideColliders<BotCarCollider>();
}

void BotCar::AddGhostComponents() {
    using enum CarElementType;
    static const std::set<CarElementType> GHOST_HIDDEN_ELEMENTS = {interior, headlight, rearlight, exhausts,
                                                                   numbers,  shadow,    shadow_ao, shadowCaster};
    AddDriver();
    AddSideColliders<BotCarCollider>();
    Ptr<Material> ghost = materials.at(CarMaterialType::ghost)->Material;
    for (auto& element : elements) {
        if (GHOST_HIDDEN_ELEMENTS.contains(element->ElementType())) element->Hide();
        if (element->ElementInfo().WithMaterial()) element->SetMaterials(ghost);
    }
    sceneObject->Add<CarGhostMaterialController>().Init(Self());
}

}  // namespace Game
