#pragma once

#include "engine/core/Type.h"

namespace Game {

// Where a race comes from. The profile keeps the names.
enum class RaceOrigin {
    Random,
    Career,
    Event,
    Tournament,
    Championship,
    Duel,
    Arena,
    TestDrive,
    PVP,
    TimeTrials,
    CrowdRaces,
    GhostRaces,
    DragRacers,
    DriftTrains,
    BrakeRaces,
    Donuts,
    Eight,
    DragNRace
};
ENUM(RaceOrigin)

}  // namespace Game
