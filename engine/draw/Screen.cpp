#include "engine/draw/Screen.h"

#include <epoxy/gl.h>

#include <utility>

#include "engine/draw/FullScreen.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"

namespace Engine {

namespace {
Ptr<RenderTexture> picture;
bool isDrawnWhenRead = false, isMissing = false, isReading = false;
}  // namespace

void Screen::DrawWhenRead(bool value) {
    isDrawnWhenRead = value;
    isMissing = false;
}
bool Screen::IsDrawnWhenRead() { return isDrawnWhenRead; }
bool Screen::BeginDrawing() {
    isMissing = isDrawnWhenRead && !isReading;
    return !isMissing;
}

const Ptr<RenderTexture>& Screen::Picture() {
    Window::EnsureOpen();
    if (!picture) picture = New<RenderTexture>(Window::Width(), Window::Height(), 0, RenderTexture::For::Pictures);
    picture->Resize(Window::Width(), Window::Height());
    if (std::exchange(isMissing, false)) {
        isReading = true;
        Loop::Draw();
        isReading = false;
    }
    return picture;
}

void Screen::CopyToWindow() {
    glBindFramebuffer(GL_FRAMEBUFFER, 0);
    glViewport(0, 0, Window::Width(), Window::Height());
    FullScreen::Copy(*Picture());
}

}  // namespace Engine
