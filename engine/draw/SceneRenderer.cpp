#include "engine/draw/SceneRenderer.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <climits>
#include <cmath>
#include <glm/gtc/type_ptr.hpp>
#include <iterator>

#include "engine/core/Guard.h"
#include "engine/core/Time.h"
#include "engine/draw/Environment.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Quality.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/scene/Scene.h"

namespace Engine {

namespace {

struct Frame {  // the block of the shaders, as in Common.glsl
    Matrix4 viewProjection, view, projection;
    Vector4 cameraPosition, cameraForward, screenSize, time, sunDirection, sunColor, ambientAbove, ambientBelow,
        horizon, fog, exposure;
};

// Moves the far side to infinity: depth then is distance less a constant, and both are rounded alike. Else a plate on a
// wall flickers kilometres from the middle of the world, where each is rounded by more than the plate stands out, anew
// for each place of the camera. `Sees` still leaves out what is too far.
Matrix4 WithSteadyDepth(Matrix4 projection) {
    const bool isPerspective = projection[2][3] != 0;
    if (!isPerspective) return projection;
    projection[3][2] *= 2 / (projection[2][2] + 1);
    projection[2][2] = 1;
    return projection;
}

void SetFrame(const CameraView& view) {
    static const LightPreset daylight;
    const Environment* environment = Environment::Current();
    const LightPreset& light = environment && environment->light ? *environment->light : daylight;
    Vector2 size = Target::Size();
    const Matrix4 projection = WithSteadyDepth(view.projection);
    Frame frame{projection * view.view,
                view.view,
                projection,
                Vector4(view.position, view.mirrored),
                Vector4(view.forward, 0),
                Vector4(size, 1 / size.x, 1 / size.y),
                Vector4(static_cast<float>(Time::Game()), static_cast<float>(Time::Real()), Time::Delta(), 0),
                Vector4(Normalized(light.SunDirection), 0),
                Vector4(light.SunColor, 1),
                Vector4(light.AmbientAbove, 1),
                Vector4(light.AmbientBelow, 1),
                Vector4(light.Horizon, 1),
                Vector4(Vector3(light.Fog), Quality::Fog() ? light.Fog.w : 0),
                Vector4(light.Exposure, view.forReflections, 0)};
    static unsigned buffer = 0;
    if (!buffer) glGenBuffers(1, &buffer);
    glBindBuffer(GL_UNIFORM_BUFFER, buffer);
    glBufferData(GL_UNIFORM_BUFFER, sizeof frame, &frame, GL_DYNAMIC_DRAW);
    glBindBufferBase(GL_UNIFORM_BUFFER, 0, buffer);
}

struct Item {
    MeshRenderer* renderer;
    const Material* material;
    Queue queue;
    float distance;
};

int triangles = 0;

bool IsBelow(const SceneObject* object, const SceneObject* above) {
    for (; object; object = object->Parent())
        if (object == above) return true;
    return false;
}

bool Sees(const CameraView& view, const MeshRenderer& renderer, float& distance) {
    const SceneObject& object = renderer.Object();
    if (!renderer.mesh || renderer.mesh->TriangleCount() == 0 || !renderer.material ||
        !renderer.material->GetShader() || object.IsDoomed())
        return false;
    int layer = object.layer >= 0 && object.layer < 32 ? object.layer : 0;  // others come from names that don't exist
    if (!(view.mask >> layer & 1)) return false;
    const Bounds& bounds = renderer.WorldBounds();
    distance = Distance(bounds.Centre(), view.position);
    float limit = view.layerDistances ? view.layerDistances[layer] : 0;
    if (limit > 0 && distance - Length(bounds.Size()) / 2 > limit) return false;
    return renderer.ShownFrom(view.position) && view.Sees(bounds.min, bounds.max) &&
           !(view.without && IsBelow(&object, view.without));
}

std::vector<DrawListener*> listeners;

// Whoever is told may draw with other cameras, and make or destroy objects.
void TellListeners(const CameraView& view) {
    for (DrawListener* listener : std::vector(listeners)) {
        if (std::find(listeners.begin(), listeners.end(), listener) == listeners.end()) continue;
        auto* component = dynamic_cast<Component*>(listener);
        auto* renderer = component && component->IsRunning() ? component->Find<MeshRenderer>() : nullptr;
        float distance = 0;
        if (renderer && renderer->IsRunning() && Sees(view, *renderer, distance))
            Guard([&] { listener->OnBeforeDrawn(view); });
    }
}

// Near things from front to back, so that what they hide isn't painted; farther ones ring by ring and there by
// material, since each change of it costs the driver time.
bool ComesFirst(const Item& a, const Item& b) {
    constexpr float Near = 25;
    auto ring = [](float distance) { return distance < Near ? -1 : std::ilogb(distance / Near); };
    int first = ring(a.distance), second = ring(b.distance);
    if (first != second) return first < second;
    return first < 0 ? a.distance < b.distance : a.material < b.material;
}

std::vector<Item> Collect(const CameraView& view) {
    std::vector<Item> items;
    for (MeshRenderer* renderer : MeshRenderer::Running()) {
        float distance = 0;
        if (!Sees(view, *renderer, distance)) continue;
        const Material& material = *renderer->material;
        items.push_back({renderer, &material, material.GetShader()->GetPass(0).queue, distance});
    }
    std::stable_sort(items.begin(), items.end(), [](const Item& a, const Item& b) {
        if (a.queue != b.queue) return a.queue < b.queue;
        if (a.queue >= Queue::Ground && a.renderer->order != b.renderer->order)
            return a.renderer->order < b.renderer->order;
        return a.queue >= Queue::Ground ? a.distance > b.distance : ComesFirst(a, b);
    });
    return items;
}

// `last` is the material that the driver still has in use.
void DrawMesh(Mesh& mesh, const Material& material, const Matrix4& world, bool mirrored, int most = INT_MAX,
              const Material* last = nullptr) {
    Shader& shader = *material.GetShader();
    for (int i = 0; i < shader.PassCount(); ++i) {
        const Shader::Pass& pass = shader.GetPass(i);
        if (&material != last || shader.PassCount() > 1) {
            BeginPass(pass, mirrored);
            material.Use(pass);
        }
        glUniformMatrix4fv(pass.objectToWorld, 1, GL_FALSE, glm::value_ptr(world));
        mesh.Draw(most);
        triangles += mesh.TriangleCount();
    }
}

Mesh& SkyBox() {
    static Ptr<Mesh> box = [] {
        auto mesh = New<Mesh>();
        for (int i = 0; i < 8; ++i) mesh->vertices.push_back(Vector3(i & 1 ? 1 : -1, i & 2 ? 1 : -1, i & 4 ? 1 : -1));
        // Seen from inside.
        mesh->triangles = {0, 3, 2, 0, 1, 3, 5, 6, 7, 5, 4, 6, 4, 2, 6, 4, 0, 2,
                           1, 7, 3, 1, 5, 7, 2, 7, 6, 2, 3, 7, 4, 1, 0, 4, 5, 1};
        mesh->Changed();
        return mesh;
    }();
    return *box;
}

void DrawSky(const CameraView& view) {
    const Environment* environment = Environment::Current();
    if (!view.sky || !environment || !environment->sky || !environment->sky->GetShader()) return;
    constexpr float Half = 90;  // metres: beyond the near side of every camera
    DrawMesh(SkyBox(), *environment->sky, Transform(view.position, NoRotation, Vector3(Half)), view.mirrored);
}

}  // namespace

DrawListener::DrawListener() { listeners.push_back(this); }
DrawListener::~DrawListener() { std::erase(listeners, this); }

int SceneRenderer::Triangles() { return triangles; }

void SceneRenderer::Draw(const CameraView& view) {
    Window::EnsureOpen();
    TellListeners(view);
    triangles = 0;
    SetFrame(view);
    bool skyDrawn = false;
    const Material* last = nullptr;
    // Without a GPU other threads fill the pixels: from now and then on they do it while this one goes on.
    constexpr int Portion = 10000;  // triangles
    int next = Quality::HasGpu() ? INT_MAX : Portion;
    for (const Item& item : Collect(view)) {
        if (triangles > next) glFlush(), next = triangles + Portion;
        if (!skyDrawn && item.queue >= Queue::Ground)
            DrawSky(view), skyDrawn = true, last = nullptr;  // only where nothing stands
        DrawMesh(*item.renderer->mesh, *item.material, item.renderer->World(), view.mirrored, INT_MAX, last);
        last = item.material;
    }
    if (!skyDrawn) DrawSky(view);
    glDepthMask(GL_TRUE);
    glBindVertexArray(0);
}

// Stands in for particles, lines and trails that haven't begun: they have these lists, too.
static Mesh& Speck() {
    static Ptr<Mesh> speck = [] {
        auto mesh = New<Mesh>();
        mesh->vertices.resize(3), mesh->normals.resize(3), mesh->uv.resize(3), mesh->uv2.resize(3);
        mesh->colors.resize(3);
        mesh->triangles = {0, 1, 2};
        mesh->Changed();
        return mesh;
    }();
    return *speck;
}

// Drivers finish a shader, a texture and a mesh only when something is drawn with them: one triangle of each thing.
void SceneRenderer::Warm(const SceneObject* whole) {
    if (Screen::IsDrawnWhenRead()) return;
    Window::EnsureOpen();
    Ptr<RenderTexture> small = RenderTexture::Temporary(4, 4, RenderTexture::For::Scenes, Quality::Antialiasing());
    Target target(*small);
    CameraView view;
    SetFrame(view);
    DrawSky(view);
    auto renderers = Scenes::FindAll<MeshRenderer>();
    if (whole) std::ranges::copy(whole->FindAll<MeshRenderer>(true), std::back_inserter(renderers));
    for (MeshRenderer* renderer : renderers) {
        if (!renderer->material || !renderer->material->GetShader()) continue;
        const bool isEmpty = !renderer->mesh || renderer->mesh->TriangleCount() == 0;
        DrawMesh(isEmpty ? Speck() : *renderer->mesh, *renderer->material, renderer->World(), false, 1);
    }
    glDepthMask(GL_TRUE);
    glBindVertexArray(0);
}

namespace {
const bool warmsScenes = [] {
    Scenes::OnLoaded([] {
        if (Window::IsOpen()) SceneRenderer::Warm();
    });
    return true;
}();
}  // namespace

}  // namespace Engine
