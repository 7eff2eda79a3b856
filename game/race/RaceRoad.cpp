#include "game/race/RaceRoad.h"

#include "engine/draw/MeshRenderer.h"
#include "engine/draw/SceneRenderer.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(RaceRoad)

void RaceRoad::Show(const std::string& road) {
    if (object && road == shown) return;
    if (object) object->DestroyNow();
    object = ResourcesManager::InstantiatePrefab(Object(), "Prefabs/Roads/{0}", road);
    shown = road;
    SceneRenderer::Warm();  // still under the cover
    for (auto* renderer : object->FindAll<MeshRenderer>())
        if (renderer->mesh) renderer->mesh->LeaveToCard();
}

}  // namespace Game
