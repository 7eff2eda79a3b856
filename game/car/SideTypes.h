#pragma once

#include "engine/core/Type.h"

namespace Game {

enum class SideTypes { Front, Back, Left, Right };
ENUM(SideTypes)

}  // namespace Game
