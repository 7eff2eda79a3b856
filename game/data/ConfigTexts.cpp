#include "game/data/ConfigTexts.h"

namespace Game {

FIELDS(LocalizationConfig, id, rus, eng)
FIELDS(ConstantConfig, id, value)

}  // namespace Game
