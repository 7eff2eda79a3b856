#pragma once

#include "engine/sound/AudioSource.h"
#include "game/car/Car.h"

namespace Game {

// A car on display: it stands in the menu's scenes and never drives by itself.
class GarageCar : public Car {
public:
    using Car::Car;
    void Compile() override;
    void SetLights(bool on);  // and what comes out of the exhausts
    void SetEngine(bool on);  // the same, with its sound

private:
    Ref<AudioSource> idle;  // none before the engine first runs
};

}  // namespace Game
