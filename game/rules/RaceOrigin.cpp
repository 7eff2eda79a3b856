#include "game/rules/RaceOrigin.h"

namespace Game {

ENUM_VALUES(RaceOrigin, Random, Career, Event, Tournament, Championship, Duel, Arena, TestDrive, PVP, TimeTrials,
            CrowdRaces, GhostRaces, DragRacers, DriftTrains, BrakeRaces, Donuts, Eight, DragNRace)

}  // namespace Game
