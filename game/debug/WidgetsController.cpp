#include "game/debug/WidgetsController.h"

#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(WidgetsController, picture)
HANDLERS(WidgetsController, OnPicture)

void WidgetsController::OnPicture() {
    source->Source = ResourcesManager::Load<Texture>("Sprites/Avatars/{0}", "avatar_default");
}

}  // namespace Game
