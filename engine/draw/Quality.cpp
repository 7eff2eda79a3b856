#include "engine/draw/Quality.h"

#include <epoxy/gl.h>

#include <string>

#include "engine/core/Math.h"
#include "engine/draw/Window.h"

namespace Engine {

namespace {
float share = 1;
int samples = 0, frameRate = 999;
bool fog = true, smoothsEdges = true, grading = true;
}  // namespace

Quality::Size Quality::ScreenSize() { return {Window::Width(), Window::Height()}; }
bool Quality::HasGpu() {
    Window::EnsureOpen();
    static const bool has = [] {
        const auto* name = reinterpret_cast<const char*>(glGetString(GL_RENDERER));
        const std::string renderer = name ? name : "";
        return renderer.find("llvmpipe") == std::string::npos && renderer.find("softpipe") == std::string::npos;
    }();
    return has;
}

void Quality::SetPictureShare(float value) { share = Clamp(value, 0.1f, 1.f); }
float Quality::PictureShare() { return share; }
void Quality::SetAntialiasing(int value) { samples = value; }
int Quality::Antialiasing() { return samples; }
void Quality::SetSmoothEdges(bool on) { smoothsEdges = on; }
bool Quality::SmoothsEdges() { return smoothsEdges; }
void Quality::SetGrading(bool on) { grading = on; }
bool Quality::Grading() { return grading; }
void Quality::SetFog(bool on) { fog = on; }
bool Quality::Fog() { return fog; }
void Quality::SetFrameRate(int cap) { frameRate = cap; }
int Quality::FrameRate() { return frameRate; }

}  // namespace Engine
