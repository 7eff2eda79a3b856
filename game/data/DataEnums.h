#pragma once

#include "engine/core/Type.h"

// Enumerations of the saved records and of the configuration. Files hold their numbers, so numbers never change.
namespace Game {

enum class ExternalPartType {
    undefined = 0,
    pillar = 1,
    bumperF = 6,
    bumperR = 7,
    lightF = 14,
    lightR = 15,
    interior = 16,
    mirrors = 17,
    glass = 19,
    exhaust = 20,
    board = 22,
    disk = 23,
    tyre = 24,
    brakeF = 25,
    brakeR = 26,
    frame = 27,
    all = 999
};
ENUM(ExternalPartType)

enum class ExternalPartAddParamType { alpha, rimSize, rimInnerColor, rimSpokeColor };
ENUM(ExternalPartAddParamType)

enum class MaterialType { body, brakes, decor, exhaust, glass, interior, lights, lights_glass, number, rim };
ENUM(MaterialType)

enum class PaintType { Undefined, Metallic, Matted, Chrome };
ENUM(PaintType)

enum class VinylSideType { Full, Top, Left, Right };
ENUM(VinylSideType)

enum class VinylTargetType { Body, Glass };
ENUM(VinylTargetType)

enum class VinylCategory { undefined, image, stripe, text };
ENUM(VinylCategory)

enum class CarParameterType {
    ENGINE_POWER,
    NITRO_POWER,
    WEIGHT,
    GRIP,
    GEARBOX,
    CONTROL,
    SPEED_MAX,
    NITRO_MAX_TIME,
    NITRO_RESTORE,
    COLLISION
};
ENUM(CarParameterType)

enum class ComplexityType { VERY_EASY = 1, EASY, NORMAL, HARD, IMPOSSIBLE };
ENUM(ComplexityType)

enum class TimesOfDayTypes { Day, Evening, Night };
ENUM(TimesOfDayTypes)

enum class RatingType { Clans, Cars, Members };
ENUM(RatingType)

enum class TutorialStage { FIRST_RACE = 0, OPEN_CRATE = 200, CAREER_MISSION = 300, COMPLETED = 100000 };
ENUM(TutorialStage)

enum class PvpSlotEnum { Slot01, Slot02, Slot03 };
ENUM(PvpSlotEnum)

namespace CarUtils {
enum class WheelsColorType { WHITE_WHITE, BLACK_BLACK, WHITE_BLACK, BLACK_WHITE };  // rim, then spokes
ENUM(WheelsColorType)
}  // namespace CarUtils

}  // namespace Game
