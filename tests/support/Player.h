#pragma once

#include "engine/input/Player.h"

using Engine::Player;
