#include "game/car/CarSeparation.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Time.h"
#include "game/car/BotCar.h"
#include "game/car/Car.h"
#include "game/car/CarControl.h"
#include "game/car/RaceRun.h"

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

// Whose nose is at a tail gets no faster than that car, and a little slower while it is in it. The touch was a hit
// already; it is another one when the car ahead loses much speed at once, by a thing on the road.
bool HoldBack(CarControl& behind, float length, const CarControl& ahead, float itsLength) {
    constexpr float Near = 0.3f, Deepest = 2, Beside = 0.8f;  // metres; what feels a touch reaches farther
    constexpr float Parting = 4, Most = 2, Hit = 3;           // m/s for each metre inside, m/s, m/s
    const Vector3 nose = SeenFrom(ahead, behind.MainPosition() + behind.MainRotation() * Forward * (length / 2));
    const float inside = nose.z + itsLength / 2;
    if (inside < -Near || inside > Deepest || std::abs(nose.x) > Beside) return false;
    const float most = std::max(ahead.Speed() - Clamp(inside * Parting, 0.f, Most), 0.f);
    if (behind.Speed() - most > Hit) behind.CountSlowingHit();
    behind.SetSpeed(std::min(behind.Speed(), most));
    return true;
}

void Separate(const Car& first, const Car& second) {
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

float CarSeparation::RoomBeside(const Car& car, float side) {
    constexpr float Clear = 0.1f;  // metres: the sides that feel a touch stand out
    const CarControl& control = *car.controlComp;
    const float wall = side > 0 ? control.offsetRight : control.offsetLeft;
    float room = wall + CarControl::BORDER_GAP - control.halfWidth - Clear - side * control.currentTrajectoryOffset;
    auto look = [&](const Car& other) {
        if (&other == &car || !IsSolid(other)) return;
        const Vector3 place = SeenFrom(control, other.controlComp->MainPosition());
        const bool isBeside = std::abs(place.z) < (car.Size().z + other.Size().z) / 2 && place.x * side > 0;
        if (isBeside)
            room = std::min(room, std::abs(place.x) - control.halfWidth - other.controlComp->halfWidth - Clear);
    };
    for (auto& rival : RaceRun::Current()->Rivals()) look(*rival);
    look(*RaceRun::Current()->Player());
    return std::max(room, 0.f);
}

void CarSeparation::KeepApart(const List<Ptr<Car>>& cars) {
    for (size_t i = 0; i < cars.size(); ++i)
        for (size_t k = 0; k < i; ++k)
            if (IsSolid(*cars[i]) && IsSolid(*cars[k])) Separate(*cars[i], *cars[k]);
}

}  // namespace Game
