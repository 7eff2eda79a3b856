/*
 * Draws the frame through the enabled cameras, takes photographs and converts between world and
 * screen positions. Enabled cameras stand in one shared list, which a step of the loop sorts and
 * renders: those with a target into it, the others one over another into a common picture that is
 * then finished onto the screen. For each camera the scene is drawn first, then its depths are
 * taken if an effect needs them, then the effects run in turn over the result.
 */
#include "engine/draw/Camera.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <array>

#include "engine/core/Guard.h"
#include "engine/draw/FloorMirror.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/PictureFinish.h"
#include "engine/draw/Quality.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"

namespace Engine {

ENUM_VALUES(Clear, Sky, Colour, Depth, Nothing)
FIELDS(Camera, fieldOfView, near, far, orthographic, orthographicSize, clear, background, layers, layerDistances, order,
       part, shift)
FIELDS(ImageEffect)
FIELDS(MaterialEffect, material)

namespace {
std::vector<Camera*> cameras;
// Shared by all cameras: made when an effect first needs depths, refilled for each camera that has
// such an effect, and dropped with the last camera or after a photograph.
Ptr<DepthTexture> depths;

void ForgetDepths() {
    if (!depths) return;
    depths = nullptr;
    Material::SetGlobal("_DepthTex", Ptr<Texture>());
}

std::vector<Camera*> InOrder() {
    // Sorts a copy, so the shared list keeps the order of enabling, which also decides between
    // cameras of equal order.
    auto list = cameras;
    std::stable_sort(list.begin(), list.end(), [](Camera* a, Camera* b) { return a->order < b->order; });
    return list;
}
}  // namespace

// The frame's picture: cameras in their order into the 3D picture, that one over the whole screen.
struct CameraStep {
    static void Run() {
        if (!Window::IsOpen() || !Screen::BeginDrawing()) return;
        RenderTexture& screen = *Screen::Picture();
        auto list = InOrder();
        // Cameras with a target go first, so the screen cameras can show those textures with this
        // frame's content.
        for (Camera* camera : list)
            if (camera->target) camera->Render(*camera->target);
        std::erase_if(list, [](Camera* camera) { return static_cast<bool>(camera->target); });
        if (list.empty()) return screen.Clear({0, 0, 0});  // the UI still draws
        auto size = [](int full) {
            // The cast rounds down, so a tiny window with a small share could reach 0; a picture
            // keeps at least one pixel each way.
            return std::max(1, static_cast<int>(static_cast<float>(full) * Quality::PictureShare()));
        };
        Ptr<RenderTexture> picture = RenderTexture::Temporary(size(Window::Width()), size(Window::Height()),
                                                              RenderTexture::For::Scenes, Quality::Antialiasing());
        // They share one picture, so a later camera's effects also change what the earlier ones
        // drew.
        for (Camera* camera : list) camera->Render(*picture);
        PictureFinish::Show(picture, screen);
    }
    // Initialising this flag before main is what registers Run; its value has no other use.
    static inline const bool installed = [] { return Loop::On(Step::Cameras, "cameras", Run), true; }();
};

void Camera::OnEnabled() { cameras.push_back(this); }
void Camera::OnDisabled() {
    std::erase(cameras, this);
    if (cameras.empty()) ForgetDepths();  // as large as the screen
}

Camera* Camera::Main() {
    Camera* main = nullptr;
    // With >= the camera enabled last wins among equal orders, which is also the one drawn on top.
    // Without a tagged camera the result is null.
    for (Camera* camera : cameras)
        if (camera->Object().tag == "MainCamera" && (!main || camera->order >= main->order)) main = camera;
    return main;
}

CameraView Camera::View(float aspect) const {
    CameraView view;
    view.LookFrom(Object().Position(), Object().Rotation());
    if (orthographic)
        view.Orthographic(orthographicSize, aspect, near, far);
    else
        view.Perspective(fieldOfView, aspect, near, far);
    // Shifted here rather than while drawing, so ToViewport and RayAt, which also go through View,
    // agree with the picture.
    view.projection[2][0] += shift.x;
    view.projection[2][1] += shift.y;
    view.mask = layers;
    view.sky = clear == Clear::Sky;
    return view;
}

float Camera::Aspect() const {
    float width = target ? static_cast<float>(target->Width()) : static_cast<float>(Window::Width());
    float height = target ? static_cast<float>(target->Height()) : static_cast<float>(Window::Height());
    return width * part.width / (height * part.height);
}

void Camera::DrawInto(RenderTexture& into) {
    auto width = static_cast<float>(into.Width()), height = static_cast<float>(into.Height());
    // The aspect follows the picture drawn into, not Aspect(), because a photograph may have
    // another shape than the window.
    CameraView view = View(width * part.width / (height * part.height));
    // Layers beyond the given distances stay 0, and entries past 32 are ignored. The view only
    // points at this local array, so it must not outlive the call.
    std::array<float, 32> distances{};
    std::copy_n(layerDistances.begin(), std::min<size_t>(32, layerDistances.size()), distances.begin());
    view.layerDistances = distances.data();
    for (FloorMirror* mirror : FloorMirror::Running()) mirror->Draw(view, into.Width(), into.Height());

    Target target(into);
    auto pixel = [](float value) { return static_cast<int>(value + 0.5f); };
    int x = pixel(part.x * width), y = pixel(part.y * height), w = pixel(part.width * width),
        h = pixel(part.height * height);
    glViewport(x, y, w, h);
    // glClear ignores the viewport but obeys the scissor; without it a camera with a small part
    // would wipe the whole picture. It obeys the depth mask too, so that must be on for depth to
    // be cleared.
    glEnable(GL_SCISSOR_TEST);
    glScissor(x, y, w, h);
    glDepthMask(GL_TRUE);
    glClearColor(background.r, background.g, background.b, background.a);
    // Depth keeps the colours of earlier cameras and draws over them; Nothing keeps their depth as
    // well, so their objects can still hide new ones.
    bool colour = clear == Clear::Sky || clear == Clear::Colour;
    if (clear != Clear::Nothing) glClear((colour ? GL_COLOR_BUFFER_BIT : 0u) | GL_DEPTH_BUFFER_BIT);
    glDisable(GL_SCISSOR_TEST);
    SceneRenderer::Draw(view);
}

std::vector<ImageEffect*> Camera::Effects() {
    std::vector<ImageEffect*> effects;
    for (Component* component : Object().Components())
        if (auto* effect = As<ImageEffect>(component); effect && effect->IsRunning() && effect->IsActive())
            effects.push_back(effect);
    return effects;
}

void Camera::TakeDepths(const std::vector<ImageEffect*>& effects, RenderTexture& scene) {
    if (std::ranges::none_of(effects, &ImageEffect::NeedsDepth)) return;
    if (!depths) depths = New<DepthTexture>();
    depths->Take(scene);
    Material::SetGlobal("_DepthTex", Ptr<Texture>(depths));
}

void Camera::Apply(const std::vector<ImageEffect*>& effects, RenderTexture& picture) {
    for (ImageEffect* effect : effects) {
        // An effect can't safely read the picture it writes, so it reads a copy, which already
        // holds the result of the effects before it. The inner block ends the copy's Target before
        // the effect starts.
        Ptr<RenderTexture> source =
            RenderTexture::Temporary(picture.Width(), picture.Height(), RenderTexture::For::Pictures);
        {
            Target target(*source);
            FullScreen::Copy(picture);
        }
        Guard([&] { effect->Apply(source, picture); });  // the others and the UI still draw
    }
}

void Camera::Render(RenderTexture& into) {
    DrawInto(into);
    const auto effects = Effects();
    TakeDepths(effects, into);
    Apply(effects, into);
}

// Samples and effects each take some 30 MB at full size, so they don't meet.
Ptr<Texture> Camera::Photograph(int width, int height) {
    constexpr int Samples = 4;
    RenderTexture::ForgetTemporary();
    Ptr<RenderTexture> picture = New<RenderTexture>(width, height, Samples);
    DrawInto(*picture);
    const auto effects = Effects();
    TakeDepths(effects, *picture);
    // The depths are taken before the samples go, and the samples go before the effects ask for
    // their own pictures.
    picture->ForgetSamples();
    RenderTexture::ForgetTemporary();
    // Remembered before the effects run, so ForgetAfter can drop the shaders compiled for them and
    // for the finish.
    const int compiled = Shader::CompiledCount();
    Apply(effects, *picture);
    RenderTexture finished(width, height, 0, RenderTexture::For::Pictures);
    PictureFinish::Show(picture, finished);
    Ptr<Texture> photograph = finished.ReadBack();
    Shader::ForgetAfter(compiled);
    picture = nullptr;
    ForgetDepths();
    RenderTexture::ForgetTemporary();
    return photograph;
}

Vector3 Camera::ToViewport(Vector3 world) const {
    CameraView view = View(Aspect());
    Vector4 point = view.projection * view.view * Vector4(world, 1);
    float ahead = (view.view * Vector4(world, 1)).z;
    // Avoids a division by zero for a point in the camera's own plane. Dividing by w gives -1 to 1
    // across the view, so 0 becomes 0.5, the middle. The returned z is taken before projection.
    float w = point.w == 0 ? 1e-6f : point.w;
    return {point.x / w * 0.5f + 0.5f, point.y / w * 0.5f + 0.5f, ahead};
}

Vector3 Camera::ToScreen(Vector3 world) const {
    Vector3 place = ToViewport(world);
    // The place within the camera's part becomes a place in the window: with part.x and part.width
    // 0.5, the middle lies at 0.75, or 1440 of 1920 pixels.
    return {(part.x + place.x * part.width) * static_cast<float>(Window::Width()),
            (part.y + place.y * part.height) * static_cast<float>(Window::Height()), place.z};
}

void Camera::RayAt(Vector2 pixel, Vector3& from, Vector3& direction) const {
    CameraView view = View(Aspect());
    Matrix4 back = Inverse(view.projection * view.view);
    Vector2 place = pixel / Vector2(Window::Width(), Window::Height()) * 2.f - 1.f;
    auto at = [&](float depth) {
        Vector4 point = back * Vector4(place, depth, 1);
        return Vector3(point) / point.w;
    };
    // Depths -1 and 1 are the near and far planes, so the ray starts on the near plane. Taking
    // both points suits orthographic cameras too, where the start moves with the pixel and the
    // direction doesn't.
    from = at(-1);
    direction = Normalized(at(1) - from);
}

void MaterialEffect::Apply(const Ptr<RenderTexture>& source, RenderTexture& target) {
    int count = material->GetShader()->PassCount();
    Ptr<RenderTexture> from = source;
    // Each pass reads the one before: three passes go from source to a first temporary, to a
    // second, to target. With no passes, target keeps the picture it had.
    for (int pass = 0; pass < count; ++pass) {
        bool last = pass == count - 1;
        Ptr<RenderTexture> next =
            last ? nullptr : RenderTexture::Temporary(target.Width(), target.Height(), RenderTexture::For::Pictures);
        FullScreen::Blit(from, last ? target : *next, *material, pass);
        from = next;
    }
}

}  // namespace Engine
