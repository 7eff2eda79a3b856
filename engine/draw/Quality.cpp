#include "engine/draw/Quality.h"

#include "engine/core/Math.h"
#include "engine/draw/Window.h"

namespace Engine {

namespace {
float share = 1;
int samples = 0, frameRate = 999;
bool fog = true;
}  // namespace

Quality::Size Quality::ScreenSize() { return {Window::Width(), Window::Height()}; }
void Quality::SetPictureShare(float value) { share = Clamp(value, 0.1f, 1.f); }
float Quality::PictureShare() { return share; }
void Quality::SetAntialiasing(int value) { samples = value; }
int Quality::Antialiasing() { return samples; }
void Quality::SetFog(bool on) { fog = on; }
bool Quality::Fog() { return fog; }
void Quality::SetFrameRate(int cap) { frameRate = cap; }
int Quality::FrameRate() { return frameRate; }

}  // namespace Engine
