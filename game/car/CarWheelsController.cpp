#include "game/car/CarWheelsController.h"

#include "game/car/Car.h"

namespace Game {

FIELDS(CarWheelsController)

void CarWheelsController::Init(const Ptr<Car>& of) {
    car = of;
    if (!wheelsData.empty()) return;  // the same parts in another form: they keep the pose in which they were built
    for (WheelType type : {WheelType::FrontWheel, WheelType::RearWheel})
        for (WheelSide side : {WheelSide::LeftWheel, WheelSide::RightWheel})
            wheelsData.emplace_back(type, side, of->elements);
}

void CarWheelsController::Place(CarWheel& wheel, const StanceConfig& stance, const Pose& pose) {
    constexpr float Centimetre = 0.01f;
    bool front = wheel.IsFront();
    float cant = front ? stance.wheelAngleF : stance.wheelAngleR;
    float drop = front ? stance.wheelDropF + pose.steered * stance.wheelSteeringDrop : stance.wheelDropR;
    float outwards = (front ? stance.wheelOffsetF : stance.wheelOffsetR) * (wheel.IsLeft() ? -1.f : 1.f);
    wheel.UpdateWheelRotation(wheel.IsSteer() ? AngleAxis(pose.steer, Up) : NoRotation,
                              AngleAxis(wheel.IsLeft() ? -cant : cant, Forward), AngleAxis(pose.spin, Right));
    wheel.UpdateWheelPosition((Up * drop + Right * outwards) * Centimetre + Up * pose.bump);
}

}  // namespace Game
