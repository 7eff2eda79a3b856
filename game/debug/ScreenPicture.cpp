#include "game/debug/ScreenPicture.h"

#include "engine/ui/Image.h"
#include "game/frame/ResourcesManager.h"
#include "game/ui/UiController.h"

namespace Game {

FIELDS(ScreenPicture)
HANDLERS(ScreenPicture, OnClick)

SceneObject& ScreenPicture::Show(const Ptr<Texture>& picture) {
    SceneObject& shown =
        ResourcesManager::InstantiatePrefab(*UiController::Instance()->AlwaysOverlayCanvas, "Ui/Panels/Screenshot");
    shown.Get<RawImage>().SetTexture(picture);
    return shown;
}

void ScreenPicture::OnClick() { Object().Destroy(); }

}  // namespace Game
