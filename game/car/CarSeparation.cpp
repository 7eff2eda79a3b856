#include "game/car/CarSeparation.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/car/CarControl.h"

namespace Game {

namespace {

// While something else moves a car, as on the grid and after the finish, it goes where it is put.
bool IsSolid(const Car& car) {
    return !car.carDefaultSettings.isGhost && car.sceneObject->IsActive() && car.controlComp->isCalcPhysics;
}

// Where a point of the road lies as the car sees it: x to its right, z ahead.
Vector3 SeenFrom(const CarControl& car, Vector3 place) {
    return Inverse(car.MainRotation()) * (place - car.MainPosition());
}

// Whose nose is at a tail gets no faster than that car, and a little slower where it is in it.
bool HoldBack(CarControl& behind, float length, const CarControl& ahead, float itsLength) {
    constexpr float Near = 0.5f, Deepest = 2, EndWidth = 1;  // metres; a touch is felt so near, and with such ends
    constexpr float Parting = 4, Most = 2;                   // m/s for each metre inside, m/s
    const Vector3 nose = SeenFrom(ahead, behind.MainPosition() + behind.MainRotation() * Forward * (length / 2));
    const float inside = nose.z + itsLength / 2;
    if (inside < -Near || inside > Deepest || std::abs(nose.x) > EndWidth) return false;
    const float most = ahead.Speed() - Clamp(inside * Parting, 0.f, Most);
    behind.SetSpeed(std::min(behind.Speed(), std::max(most, 0.f)));
    return true;
}

void Part(const Car& first, const Car& second) {
    constexpr float Aside = 8;  // m/s
    CarControl &one = *first.controlComp, &other = *second.controlComp;
    const float length = first.Size().z, itsLength = second.Size().z;
    const Vector3 way = SeenFrom(other, one.MainPosition());
    if (std::abs(way.z) > length + itsLength || std::abs(way.x) > length + itsLength) return;
    if (way.z < 0 ? HoldBack(one, length, other, itsLength) : HoldBack(other, itsLength, one, length)) return;
    const float along = (length + itsLength) / 2 - std::abs(way.z),
                aside = one.halfWidth + other.halfWidth - std::abs(way.x);
    if (along <= 0 || aside <= 0) return;
    const float metres = std::copysign(std::min(aside, Aside * Time::Delta()) / 2, way.x);
    one.slide += metres;
    other.slide -= metres;
}

}  // namespace

void CarSeparation::KeepApart(const List<Ptr<Car>>& cars) {
    for (size_t i = 0; i < cars.size(); ++i)
        for (size_t k = 0; k < i; ++k)
            if (IsSolid(*cars[i]) && IsSolid(*cars[k])) Part(*cars[i], *cars[k]);
}

}  // namespace Game
