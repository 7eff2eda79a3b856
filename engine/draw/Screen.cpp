#include "engine/draw/Screen.h"

#include <epoxy/gl.h>

#include "engine/draw/FullScreen.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Window.h"

namespace Engine {

namespace {
Ptr<RenderTexture> picture;
bool isResting = false;
}  // namespace

const Ptr<RenderTexture>& Screen::Picture() {
    Window::EnsureOpen();
    if (!picture) picture = New<RenderTexture>(Window::Width(), Window::Height());
    picture->Resize(Window::Width(), Window::Height());
    return picture;
}

void Screen::CopyToWindow() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, Window::Width(), Window::Height());
    FullScreen::Copy(*Picture());
}

void Screen::SetResting(bool on) { isResting = on; }
bool Screen::IsResting() { return isResting; }
void Screen::Release() { picture = nullptr; }

}  // namespace Engine
