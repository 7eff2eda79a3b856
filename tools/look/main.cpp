#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <fstream>
#include <iostream>
#include <sstream>

#include "engine/draw/Quality.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"
#include "engine/scene/Loop.h"
#include "engine/scene/Template.h"

using namespace Engine;

// Draws a document to a picture, to see what one works on without starting the game:
//     look <resource name or file.xml> <picture.png> [width height [share of the 3D picture]]
// Also tells what a frame costs. Run it in the project's folder.
int main(int count, char** arguments) {
    if (count < 3) {
        std::cerr << "look <resource name or file.xml> <picture.png> [width height [share]]\n";
        return 2;
    }
    std::string name = arguments[1];
    Resources::SetRoots({"content", "build/assets"});
    Window::EnsureOpen();
    if (count > 4) Window::Resize(std::atoi(arguments[3]), std::atoi(arguments[4]));
    if (count > 5) Quality::SetPictureShare(static_cast<float>(std::atof(arguments[5])));
    Ptr<Template> source;
    if (name.ends_with(".xml")) {
        std::ostringstream text;
        text << std::ifstream(name).rdbuf();
        source = Template::Parse(name, name, text.str());
    } else
        source = Template::Load(name);
    if (!source) return 1;
    Instantiate(source);
    Loop::Advance(0.02f, 3);

    constexpr int Frames = 20;
    auto start = std::chrono::steady_clock::now();
    for (int i = 0; i < Frames; ++i) {
        Loop::Advance(0.02f);
        Screen::Picture()->ReadBack();  // waits until it is drawn
    }
    double seconds = std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count();
    std::printf("%.1f ms a frame, %d triangles\n", seconds * 1000 / Frames, SceneRenderer::Triangles());
    Png::Save(*Screen::Picture()->ReadBack(), arguments[2]);
    std::fflush(stdout);
    std::_Exit(0);  // the driver needs no goodbye
}
