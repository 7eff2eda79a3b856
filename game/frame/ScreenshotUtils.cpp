#include "game/frame/ScreenshotUtils.h"

#include "engine/core/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/PictureFinish.h"
#include "engine/draw/Quality.h"

namespace Game::ScreenshotUtils {

Ptr<Texture> GetImage(const Ref<Camera>& camera) {
    constexpr int Samples = 4;
    if (!camera) throw NoneError("It's impossible to make a screenshot, <Camera> component is NULL!");
    auto [width, height] = Quality::ScreenSize();
    Ptr<RenderTexture> picture = New<RenderTexture>(width, height, Samples);
    camera->Render(*picture);
    RenderTexture finished(width, height, 0, RenderTexture::For::Pictures);
    PictureFinish::Show(picture, finished);
    return finished.ReadBack();
}

}  // namespace Game::ScreenshotUtils
