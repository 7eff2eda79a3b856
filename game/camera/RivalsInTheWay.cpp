#include "game/camera/RivalsInTheWay.h"

#include "game/car/BotCar.h"
#include "game/car/RaceRun.h"
#include "game/presentation/CarMaterials.h"

namespace Game {

FIELDS(RivalsInTheWay, fadesFrom, gone)

namespace {

float DistanceTo(const BotCar& car, Vector3 eye) {
    const Vector3 half = car.Size() / 2.f;
    const Vector3 from = Inverse(car.sceneObject->Rotation()) * (eye - car.sceneObject->Position()) - Up * half.y;
    return Length(from - glm::clamp(from, -half, half));
}

}  // namespace

void RivalsInTheWay::OnLateFrame() {
    auto* race = RaceRun::Current();
    if (!race) return;
    for (auto& rival : race->Rivals()) {
        if (!rival->sceneObject) continue;
        const float clear = (DistanceTo(*rival, Object().Position()) - gone) / (fadesFrom - gone);
        const bool isInTheWay = clear < 1, isGhost = rival->carDefaultSettings.isGhost;
        if (isInTheWay) {
            auto ghost = Cast<CarMaterialGhost>(rival->materials.at(CarMaterialType::ghost));
            if (!isGhost) ghost->SetLerp(1);
            ghost->UpdateParams();
            ghost->Dim(clear);
            ghost->Apply();
        }
        if (isGhost || isInTheWay == seenThrough.contains(rival.Get())) continue;
        rival->SetSeenThrough(isInTheWay);
        isInTheWay ? void(seenThrough.insert(rival.Get())) : void(seenThrough.erase(rival.Get()));
    }
}

}  // namespace Game
