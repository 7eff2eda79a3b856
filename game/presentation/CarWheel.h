#pragma once

#include <vector>

#include "game/presentation/CarElement.h"

namespace Game {

enum class WheelType { FrontWheel, RearWheel };
enum class WheelSide { LeftWheel, RightWheel };
enum class CarWheelSpinStageType { Undefined = -1, None, Slow, Medium, Fast };

// One wheel of a car: tyre, rim and brake, detailed for a car that stands and blurred for one that drives. All poses
// are meant from the pose in which the car was built.
class CarWheel {
public:
    CarWheel(WheelType type, WheelSide side, const std::vector<Ptr<CarElement>>& elements);
    WheelType type;
    WheelSide side;
    bool IsFront() const { return type == WheelType::FrontWheel; }
    bool IsSteer() const { return IsFront(); }
    bool IsLeft() const { return side == WheelSide::LeftWheel; }
    Vector3 WheelPosition() const;  // in the world; throws for a wheel without parts

    void SwitchLOD(bool isDetailed);
    void UpdateWheelRotation(Quaternion turn, Quaternion cant, Quaternion rotate);  // in the car's directions
    void UpdateWheelPosition(Vector3 offset);

private:
    struct WheelElementData {
        Ref<SceneObject> transform;
        Quaternion rotation;
        Vector3 position;
        int part;
    };
    std::vector<WheelElementData> wheelElements;
};

}  // namespace Game
