#pragma once

#include "game/data/CarData.h"

namespace Game {

struct LeagueConfig;
struct TournamentConfig;

// The numbers that a race car runs with. A member of a race shares them with its car; whoever makes rivals shapes them
// before the race.
struct RaceMemberParameters {
    float Power = 1, Nitro = 1;  // horsepower
    float Grip = 1;
    float Gearbox = 1;  // milliseconds for a gear
    float Weight = 1;
    float NitroMaxTime = 1;  // milliseconds
    float NitroRestoreSpeed = 1;
    float Control = 1, Collision = 1;
    float SpeedMax = 1;  // m/s
    float MainGear = 1;
    List<float> Gears;  // ratios, the first gear first
    float MaxSteering = 0, MaxBraking = 0, StepBraking = 0, WheelRadius = 0;

    float PowerCoeff = 1, NitroCoeff = 1, GripCoeff = 1, GearboxCoeff = 1, WeightCoeff = 1;
    float ClanCoeff = 0;  // a fraction on top of power, nitro and grip, and off gearbox and weight

    RaceMemberParameters() = default;
    explicit RaceMemberParameters(const CarData& car);                              // with the player's cards
    RaceMemberParameters(const List<Ptr<CarCardData>>& cards, const CarData& car);  // with these

    // As strong as rivals are at this point, from 0 to 1, of a league or a tournament.
    void ModifyByLeague(const LeagueConfig& league, float progress);
    void ModifyByTournament(const TournamentConfig& tournament, float progress);
    void RandomizeCoeffs(const List<float>& input);  // pairs of bounds: nitro, grip, power, gearbox, weight
};

}  // namespace Game
