#include "game/race/RaceRoad.h"

#include "engine/draw/CameraView.h"
#include "engine/draw/MeshRenderer.h"
#include "game/frame/ResourcesManager.h"

namespace Game {

FIELDS(RaceRoad)

// The card has its meshes now, and nobody else reads them: their lists are as large again.
static void KeepOnCard(SceneObject& road) {
    for (auto* renderer : road.FindAll<MeshRenderer>()) {
        if (!renderer->mesh) continue;
        Mesh& mesh = *renderer->mesh;
        auto free = [](auto&... lists) { (std::decay_t<decltype(lists)>().swap(lists), ...); };  // assigning keeps it
        free(mesh.vertices, mesh.normals, mesh.tangents, mesh.uv, mesh.uv2, mesh.colors);
    }
}

void RaceRoad::Show(const std::string& road) {
    if (object && road == shown) return;
    if (object) object->DestroyNow();
    object = ResourcesManager::InstantiatePrefab(Object(), "Prefabs/Roads/{0}", road);
    shown = road;
    if (SceneRenderer::Warm()) KeepOnCard(*object);  // still under the cover
}

}  // namespace Game
