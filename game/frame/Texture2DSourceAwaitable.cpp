#include "game/frame/Texture2DSourceAwaitable.h"

namespace Game {

FIELDS(Texture2DSourceAwaitable, Source)

}  // namespace Game
