#include "game/car/CarGhostMaterialController.h"

#include <cmath>

#include "game/car/Car.h"
#include "game/car/CarControl.h"
#include "game/car/RaceRun.h"
#include "game/car/Trajectory.h"

namespace Game {

FIELDS(CarGhostMaterialController)

void CarGhostMaterialController::Init(const Ptr<Car>& of) {
    car = of;
    material = Cast<CarMaterialGhost>(of->materials.at(CarMaterialType::ghost));
    Recalculate();
}

// Ghosts are built before the player's car: until it is there they stay half seen.
void CarGhostMaterialController::Recalculate() {
    auto* race = RaceRun::Current();
    Ptr<Car> player = race ? race->Player() : nullptr, ghost = car.Lock();
    if (player && player->controlComp && ghost && ghost->controlComp && race->Centre()) {
        float apart = std::abs(ghost->controlComp->trajectoryTime - player->controlComp->trajectoryTime) *
                      race->Centre()->Distance();
        material->SetLerp((apart - minDistance) / (maxDistance - minDistance));
        DrawLater(apart < carLength);
    }
    material->UpdateParams();
    material->Apply();
}

// It lays down depth. Where it stands in the player's car, his windows come first, or they would be missing there.
void CarGhostMaterialController::DrawLater(bool later) {
    if (later == isLater) return;
    isLater = later;
    for (auto* part : Object().FindAll<MeshRenderer>(true))
        if (part->material == material->Material) part->order = later ? 1 : 0;
}

}  // namespace Game
