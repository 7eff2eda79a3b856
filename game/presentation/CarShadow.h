#pragma once

#include <array>

#include "engine/draw/Mesh.h"
#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

class Car;

// The soft shadow on the ground below a car, that leans away from the scene's sun.
class CarShadow : public Component {
public:
    void Init(const Ptr<Car>& car);
    void OnLateFrame() override;
    TYPE_OF(CarShadow, Component)

private:
    void Lean();
    Ref<SceneObject> sunTransform;
    Vector3 defaultPos{0};
    Ptr<Mesh> mesh;
};

}  // namespace Game
