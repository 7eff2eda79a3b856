#include "game/car/SideTypes.h"

namespace Game {

ENUM_VALUES(SideTypes, Front, Back, Left, Right)

}  // namespace Game
