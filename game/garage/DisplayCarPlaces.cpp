#include "game/garage/DisplayCarPlaces.h"

namespace Game {

FIELDS(CarPlaceLevelUpController)
FIELDS(CarPlaceShowcaseController)
FIELDS(TestDriveCarPlaceController)
FIELDS(EventCarPlaceController)

}  // namespace Game
