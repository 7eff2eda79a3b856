#include "game/camera/RivalsInTheWay.h"

#include <algorithm>
#include <array>

#include "game/car/BotCar.h"
#include "game/car/RaceRun.h"
#include "game/presentation/CarMaterials.h"

namespace Game {

FIELDS(RivalsInTheWay, fadesFrom, gone)

namespace {

// A car as a box, with points told from its middle and in its own directions.
class Box {
public:
    explicit Box(const Car& car)
        : half(car.Size() / 2.f), place(car.sceneObject->Position()), rotation(car.sceneObject->Rotation()) {}
    Vector3 At(float side) const { return place + rotation * Vector3(side * half.x, half.y, 0); }
    float DistanceTo(Vector3 eye) const {
        const Vector3 from = See(eye);
        return Length(from - glm::clamp(from, -half, half));
    }
    bool IsBetween(Vector3 eye, Vector3 seen) const {
        constexpr float Around = 0.2f;  // metres
        const Vector3 from = See(eye), way = See(seen) - from, large = half + Around;
        const Vector3 oneSide = (-large - from) / way, otherSide = (large - from) / way;
        const Vector3 in = glm::min(oneSide, otherSide), out = glm::max(oneSide, otherSide);
        return std::max({in.x, in.y, in.z, 0.f}) <= std::min({out.x, out.y, out.z, 1.f});
    }

private:
    Vector3 See(Vector3 point) const { return Inverse(rotation) * (point - place) - Up * half.y; }
    Vector3 half, place;
    Quaternion rotation;
};

}  // namespace

void RivalsInTheWay::OnLateFrame() {
    auto* race = RaceRun::Current();
    if (!race || !race->Player() || !race->Player()->sceneObject) return;
    const Vector3 eye = Object().Position();
    const Box own(*race->Player());
    for (auto& rival : race->Rivals()) {
        if (!rival->sceneObject) continue;
        const Box box(*rival);
        const float clear = (box.DistanceTo(eye) - gone) / (fadesFrom - gone);
        // Who drives beside the player, near the camera, hides nothing.
        const bool isBetween = std::ranges::any_of(std::array{-1.f, 0.f, 1.f},
                                                   [&](float side) { return box.IsBetween(eye, own.At(side)); });
        const bool isInTheWay = clear < 1 && isBetween, isGhost = rival->carDefaultSettings.isGhost;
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
