#include "game/data/ResourceItem.h"

namespace Game {

FIELDS(ResourceItem, Id, Amount)

}  // namespace Game
