#pragma once

#include "engine/scene/Component.h"
#include "game/Game.h"

namespace Game {

class Car;
class DonutsCarControl;
class RacePhaseChangedEvent;

// The body of a donuts car: its nose rises with the needle while it begins, and sinks when all is over.
class CarNoddingDonuts : public Component {
public:
    void Init(const Ptr<Car>& car);
    void OnCreated() override;
    TYPE_OF(CarNoddingDonuts, Component)

private:
    void OnPhaseChanged(const RacePhaseChangedEvent& event);
    Task<> Nod();
    Task<> Level();
    void TurnBody(float pitch, float speed);
    Ref<DonutsCarControl> control;
    Ref<SceneObject> carBody;
};

}  // namespace Game
