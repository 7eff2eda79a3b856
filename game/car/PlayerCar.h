#pragma once

#include "game/car/RaceCar.h"

namespace Game {

// The player's car in a race.
class PlayerCar : public RaceCar {
public:
    using RaceCar::RaceCar;
    void Compile() override;

private:
    void AddRaceComponents();
};

}  // namespace Game
