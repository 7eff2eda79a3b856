#include "engine/draw/MeshRenderer.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiAtlas.h"

// A world canvas is a mesh of the scene like any other: things before it hide it. One renderer on its object for each
// texture that it needs.
namespace Engine {

namespace {

void Fill(MeshRenderer& renderer, const Canvas& canvas, const Canvas::Run& run) {
    if (!renderer.mesh) {
        renderer.mesh = New<Mesh>();
        renderer.material = New<Material>("Ui/World");
    }
    Mesh& mesh = *renderer.mesh;
    mesh.vertices.clear(), mesh.uv.clear(), mesh.colors.clear(), mesh.triangles.clear();
    for (size_t i = run.first; i < run.first + run.count; ++i) {
        const UiShape::Corner& corner = canvas.Corners()[i];
        mesh.triangles.push_back(static_cast<uint32_t>(mesh.vertices.size()));
        mesh.vertices.emplace_back(corner.position, 0);
        mesh.uv.push_back(corner.uv);
        mesh.colors.push_back(Mesh::Pack(corner.colour));
    }
    mesh.Changed();
    renderer.material->Set("_MainTex", run.texture);
}

void Update() {
    bool any = false;
    for (Canvas* canvas : Canvas::InOrder()) {
        if (canvas->kind != CanvasKind::World) continue;
        any = true;
        unsigned before = canvas->Version();
        canvas->Refresh();
        if (canvas->Version() == before) continue;
        std::vector<MeshRenderer*> renderers;
        for (Component* component : canvas->Object().Components())
            if (auto* renderer = As<MeshRenderer>(component)) renderers.push_back(renderer);
        while (renderers.size() < canvas->Runs().size()) renderers.push_back(&canvas->Object().Add<MeshRenderer>());
        for (size_t i = 0; i < renderers.size(); ++i) {
            renderers[i]->SetEnabled(i < canvas->Runs().size());
            renderers[i]->order = static_cast<int>(i);
            if (i < canvas->Runs().size()) Fill(*renderers[i], *canvas, canvas->Runs()[i]);
        }
    }
    if (any) UiAtlas::Shared().Apply();
}

const bool installed = [] { return Loop::On(Step::Layout, "world canvases", Update), true; }();

}  // namespace

}  // namespace Engine
