#include "game/data/DataEnums.h"

namespace Game {

ENUM_VALUES(ExternalPartType, undefined, pillar, bumperF, bumperR, lightF, lightR, interior, mirrors, glass, exhaust,
            board, disk, tyre, brakeF, brakeR, frame, all)
ENUM_VALUES(ExternalPartAddParamType, alpha, rimSize, rimInnerColor, rimSpokeColor)
ENUM_VALUES(MaterialType, body, brakes, decor, exhaust, glass, interior, lights, lights_glass, number, rim)
ENUM_VALUES(PaintType, Undefined, Metallic, Matted, Chrome)
ENUM_VALUES(VinylSideType, Full, Top, Left, Right)
ENUM_VALUES(VinylTargetType, Body, Glass)
ENUM_VALUES(VinylCategory, undefined, image, stripe, text)
ENUM_VALUES(CarParameterType, ENGINE_POWER, NITRO_POWER, WEIGHT, GRIP, GEARBOX, CONTROL, SPEED_MAX, NITRO_MAX_TIME,
            NITRO_RESTORE, COLLISION)
ENUM_VALUES(ComplexityType, VERY_EASY, EASY, NORMAL, HARD, IMPOSSIBLE)
ENUM_VALUES(TimesOfDayTypes, Day, Evening, Night)
ENUM_VALUES(RatingType, Clans, Cars, Members)
ENUM_VALUES(TutorialStage, FIRST_RACE, OPEN_CRATE, CAREER_MISSION, COMPLETED)
ENUM_VALUES(PvpSlotEnum, Slot01, Slot02, Slot03)
namespace CarUtils {
ENUM_VALUES(WheelsColorType, WHITE_WHITE, BLACK_BLACK, WHITE_BLACK, BLACK_WHITE)
}  // namespace CarUtils

}  // namespace Game
