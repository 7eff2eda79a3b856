#include "game/car/BotCar.h"

#include <set>

#include "game/car/BotCarControl.h"
#include "game/car/CarInput.h"
#include "game/car/CarLights.h"
#include "game/car/CarNodding.h"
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
    AddShadow();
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
}

}  // namespace Game
