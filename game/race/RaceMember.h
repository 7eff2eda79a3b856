#pragma once

#include "game/data/CarData.h"

namespace Game {

enum class RaceMemberType { Player, Bot };

// The numbers that a race car runs with, and their multipliers.
struct RaceMemberParameters {
    float Power = 0, Nitro = 0, Grip = 0, Gearbox = 0, Weight = 0;
    float PowerCoeff = 1, NitroCoeff = 1, GripCoeff = 1, GearboxCoeff = 1, WeightCoeff = 1;
    float ClanCoeff = 0;  // a fraction on top of power, nitro and grip, and off gearbox and weight
};

// One car of a race.
struct RaceMember {
    RaceMemberType MemberType = RaceMemberType::Player;
    Ptr<Game::CarData> CarData;
    Ptr<RaceMemberParameters> Parameters;  // none until the race is set up
};

}  // namespace Game
