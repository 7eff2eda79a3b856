#pragma once

#include "game/car/RaceCar.h"

namespace Game {

// The player's car on the short track of a brake race.
class BrakeRaceCar : public RaceCar {
public:
    using RaceCar::RaceCar;
    void Compile() override;

private:
    void AddRaceComponents();
};

}  // namespace Game
