#include "game/frame/ScreenshotUtils.h"

#include "engine/core/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Quality.h"

namespace Game::ScreenshotUtils {

Ptr<Texture> GetImage(const Ref<Camera>& camera) {
    if (!camera) throw NoneError("It's impossible to make a screenshot, <Camera> component is NULL!");
    auto [width, height] = Quality::ScreenSize();
    return camera->Photograph(width, height);
}

}  // namespace Game::ScreenshotUtils
