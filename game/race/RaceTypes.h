#pragma once

#include "engine/core/Type.h"

// Kinds, goals and phases of races. Replays, track files and stored races hold their numbers.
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

enum class RacePhase {
    Init = 0,
    StartAnimation = 1,
    StartMinigame = 10,
    Ready = 2,
    Steady = 3,
    Go = 4,
    FinishStarted = 5,
    FinishEndedWin = 6,
    FinishEndedLose = 7,
    AfterFinish = 8
};
ENUM(RacePhase)

// What replays record.
enum class CarAction { DownLeft, UpLeft, DownRight, UpRight, TapNitro, TapDriftRight, TapGodModeOff, TapDriftLeft };
ENUM(CarAction)

}  // namespace Game
