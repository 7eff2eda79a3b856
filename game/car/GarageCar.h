#pragma once

#include "engine/sound/AudioSource.h"
#include "game/car/Car.h"

namespace Game {

// A car on display: it stands in the menu's scenes and never drives by itself.
class GarageCar : public Car {
public:
    using Car::Car;
    void Compile() override;
    void SetEngine(bool on);  // its lights, its sound, and what comes out of the exhausts

private:
    Ref<AudioSource> idle;  // none before the engine first runs
};

}  // namespace Game
