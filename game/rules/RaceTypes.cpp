#include "game/rules/RaceTypes.h"

#include "game/rules/MinigameData.h"

namespace Game {

ENUM_VALUES(RaceType, Regular, Drag, Drift, Brake)
ENUM_VALUES(RaceGoalType, FinishFirst, TimeLimit, SlalomScore, CheckpointsDynamic, CheckpointsStatic, LimitDamage,
            DestroyRivals, Parrot, DriftPoints, DriftMetersContinuous, DriftZigZag, DriftMetersTotal, Autorace)
ENUM_VALUES(RaceStartType, Standing, Moving, CameraOnTail)
ENUM_VALUES(RaceMemberType, Player, Bot)
ENUM_VALUES(DonutsType, OnePoint, TwoPoints)
ENUM_VALUES(CarAction, DownLeft, UpLeft, DownRight, UpRight, TapNitro, TapDriftRight, TapGodModeOff, TapDriftLeft)

}  // namespace Game
