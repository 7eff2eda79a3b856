#pragma once

#include "engine/scene/Component.h"
#include "game/presentation/CarVisualSettings.h"

namespace Game {

class Car;

// Switches a car's lights by the player's settings and by what its place asks for.
class CarLights : public Component {
public:
    CarLightTypes carLightType = CarLightTypes::All;
    CarLightMode carLightMode = CarLightMode::All;
    void Init(const Ptr<Car>& car);
    void SetParkingLightdActive();  // the glow in the lamps

    void OnCreated() override;
    void OnDestroyed() override;
    TYPE_OF(CarLights, Component)

private:
    Weak<Car> car;
};

}  // namespace Game
