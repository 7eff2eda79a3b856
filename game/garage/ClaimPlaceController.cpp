#include "game/garage/ClaimPlaceController.h"

namespace Game {

FIELDS(ClaimPlaceController)

}  // namespace Game
