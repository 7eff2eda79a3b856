#include "game/frame/ScreenshotUtils.h"

#include "engine/core/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Quality.h"

namespace Game::ScreenshotUtils {

Ptr<Texture> GetImage(const Ref<Camera>& camera) {
    constexpr int Samples = 8;
    if (!camera) throw NoneError("It's impossible to make a screenshot, <Camera> component is NULL!");
    auto [width, height] = Quality::ScreenSize();
    RenderTexture picture(width, height, Samples);
    camera->Render(picture);
    return picture.ReadBack();
}

}  // namespace Game::ScreenshotUtils
