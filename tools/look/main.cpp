#include <chrono>
#include <cmath>
#include <cstdio>
#include <cstdlib>
#include <iostream>

#include "engine/core/Errors.h"
#include "engine/draw/Camera.h"
#include "engine/draw/MeshRenderer.h"
#include "engine/draw/Quality.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "engine/files/SafeFile.h"
#include "engine/scene/Loop.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"

using namespace Engine;

// A model and what is made of some bring no camera. Theirs sees all of them, from the front and a little above.
void AddCamera(const std::vector<MeshRenderer*>& meshes) {
    constexpr float Tilt = 15, Aside = 215, Lens = 30;  // degrees
    Bounds all = meshes.front()->WorldBounds();
    for (auto* mesh : meshes) all.Include(mesh->WorldBounds().min), all.Include(mesh->WorldBounds().max);
    const Quaternion view = Euler({Tilt, Aside, 0});
    const float radius = Length(all.Size()) / 2;
    SceneObject& eye = SceneObject::Make("Camera");
    eye.SetPosition(all.Centre() - view * Forward * (radius / std::sin(Lens / 2 * DegreesToRadians)));
    eye.SetRotation(view);
    Camera& camera = eye.Add<Camera>();
    camera.fieldOfView = Lens;
    camera.clear = Clear::Colour;
    camera.background = Color(0.4f, 0.4f, 0.4f);
}

// Draws a document or a model to a picture, to see what one works on without starting the game:
//     look <resource name or file.xml> <picture.png> [width height [share of the 3D picture]]
// Also tells what a frame costs. Run it in the project's folder.
static int Draw(int count, char** arguments) {
    std::string name = arguments[1];
    Resources::SetRoots({"content", "build/assets"});
    Window::EnsureOpen();
    if (count > 4) Window::Resize(std::atoi(arguments[3]), std::atoi(arguments[4]));
    if (count > 5) Quality::SetPictureShare(static_cast<float>(std::atof(arguments[5])));
    Ptr<Template> source;
    if (name.ends_with(".xml")) {
        auto text = ReadWhole(name);
        if (!text) throw ResourceError("there is no file " + name);
        source = Template::Parse(name, name, *text);
    } else
        source = Template::Load(name);
    if (!source) return 1;
    SceneObject& made = Instantiate(source);
    if (made.Find<RectTransform>() && !made.FindInChildren<Canvas>()) {  // an element, a dialog: they bring no canvas
        SceneObject& canvas = SceneObject::Make("Canvas");
        canvas.Add<Canvas>();
        made.SetParent(&canvas, false);
    }
    Loop::Advance(0.02f, 3);
    if (Scenes::FindAll<Camera>().empty() && Scenes::FindAll<RectTransform>().empty()) {
        if (MeshRenderer::Running().empty()) {
            std::cerr << name << ": nothing of it can be seen by itself\n";
            return 1;
        }
        AddCamera(MeshRenderer::Running());
    }

    constexpr int Frames = 20;
    auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < Frames; ++i) {
        Loop::Advance(0.02f);
        Screen::Picture()->ReadBack();  // waits until it is drawn
    }
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    std::printf("%.1f ms a frame, %d triangles\n", seconds * 1000 / Frames, SceneRenderer::Triangles());
    Png::Save(*Screen::Picture()->ReadBack(), arguments[2]);
    return 0;
}

static bool IsSize(const char* argument) {
    constexpr int Largest = 8192;  // pixels
    const int pixels = std::atoi(argument);
    return pixels > 0 && pixels <= Largest;
}

int main(int count, char** arguments) {
    const bool isSized = count == 3 || (count >= 5 && IsSize(arguments[3]) && IsSize(arguments[4]));
    if (!isSized || count > 6 || (count == 6 && !(std::atof(arguments[5]) > 0))) {
        std::cerr << "look <resource name or file.xml> <picture.png> [width height [share]]\n";
        return 2;
    }
    int result = 1;
    try {
        result = Draw(count, arguments);
    } catch (const std::exception& error) {
        std::cerr << error.what() << "\n";
    }
    std::fflush(stdout);
    std::_Exit(result);  // the driver needs no goodbye
}
