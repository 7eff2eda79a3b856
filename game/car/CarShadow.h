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
    static void AddTo(const Ptr<Car>& car);  // with what casts the rendered one; the settings choose between the two
    void Init(const Ptr<Car>& car);
    void OnCreated() override;
    void OnLateFrame() override;
    TYPE_OF(CarShadow, Component)

private:
    void SetShadowActive();
    void Lean();
    Ref<SceneObject> sunTransform;
    Vector3 defaultPos{0};
    Ptr<Mesh> mesh;
};

}  // namespace Game
