#pragma once

#include <vector>

#include "engine/draw/MeshRenderer.h"
#include "game/Game.h"

namespace Game {

class Car;

// What casts a car's rendered shadow: a plain form of it that only the shadow's own camera sees
// (game/car/DynamicShadowsCreator.h).
class CarShadowCaster : public Component {
public:
    void Init(const Ptr<Car>& car);
    static const std::vector<CarShadowCaster*>& Running();  // while the settings ask for rendered shadows
    MeshRenderer& Form() const { return *form; }            // disabled: whoever draws the shadow enables it meanwhile

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;
    TYPE_OF(CarShadowCaster, Component)

private:
    void SetShadowActive();
    Ref<MeshRenderer> form;
};

}  // namespace Game
