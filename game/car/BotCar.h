#pragma once

#include "game/car/RaceCar.h"

namespace Game {

// A rival's car in a race, or the ghost of one.
class BotCar : public RaceCar {
public:
    using RaceCar::RaceCar;
    void Compile() override;
    void SetSeenThrough(bool on);  // all of it in the ghost's material, or each part in its own

private:
    void AddDriver();
    void AddRaceComponents();
    void AddGhostComponents();
};

}  // namespace Game
