#pragma once

#include "engine/core/Type.h"

// Kinds and goals of races. Replays, track files and stored races hold their numbers.
namespace Game {

enum class RaceType { Regular, Drag, Drift, Brake };
ENUM(RaceType)

enum class RaceGoalType {
    FinishFirst,
    TimeLimit,
    SlalomScore,
    CheckpointsDynamic,
    CheckpointsStatic,
    LimitDamage,
    DestroyRivals,
    Parrot,  // stay behind the leader
    DriftPoints,
    DriftMetersContinuous,
    DriftZigZag,
    DriftMetersTotal,
    Autorace = 100
};
ENUM(RaceGoalType)

enum class RaceStartType { Standing, Moving, CameraOnTail };
ENUM(RaceStartType)

enum class RaceMemberType { Player, Bot };
ENUM(RaceMemberType)

// What replays record.
enum class CarAction { DownLeft, UpLeft, DownRight, UpRight, TapNitro, TapDriftRight, TapGodModeOff, TapDriftLeft };
ENUM(CarAction)

}  // namespace Game
