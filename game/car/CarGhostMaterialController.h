#pragma once

#include "engine/scene/Component.h"
#include "game/presentation/CarMaterials.h"

namespace Game {

class Car;

// Fades a ghost out where it would cover the player's car: unseen beside it, clearest from 10 m of road on.
class CarGhostMaterialController : public Component {
public:
    static constexpr float minDistance = 0.1f, maxDistance = 10;  // metres along the road
    void Init(const Ptr<Car>& car);
    void OnFrame() override { Recalculate(); }
    TYPE_OF(CarGhostMaterialController, Component)

private:
    static constexpr float carLength = 5;
    void Recalculate();
    void DrawLater(bool later);  // than other transparent things
    bool isLater = false;
    Weak<Car> car;
    Ptr<CarMaterialGhost> material;
};

}  // namespace Game
