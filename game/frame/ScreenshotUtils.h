#pragma once

#include "engine/draw/Texture.h"
#include "game/Game.h"

namespace Engine {
class Camera;
}

namespace Game::ScreenshotUtils {

Ptr<Texture> GetImage(const Ref<Camera>& camera);  // what it sees now, at the size of the screen; throws for none

}  // namespace Game::ScreenshotUtils
