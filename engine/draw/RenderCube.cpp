#include "engine/draw/RenderCube.h"

#include <epoxy/gl.h>

#include "engine/draw/RenderTexture.h"
#include "engine/draw/SceneRenderer.h"
#include "engine/draw/Window.h"

namespace Engine {

RenderCube::RenderCube(int side) {
    width = height = std::max(side, 1);
    isCube = true;
    wrap = Wrap::Clamp;
    filter = Filter::Bilinear;
}

void RenderCube::Create() {
    Window::EnsureOpen();
    if (!id) glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_CUBE_MAP, id);
    for (unsigned face = 0; face < 6; ++face)
        glTexImage2D(GL_TEXTURE_CUBE_MAP_POSITIVE_X + face, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     nullptr);
    SetParameters();
    created = true;
}

void RenderCube::Draw(Vector3 from, CameraView view, float near, float far, unsigned faces) {
    struct Face {
        Vector3 forward, up;
    };
    const Face all[] = {{Right, Up}, {-Right, Up}, {Up, -Forward}, {-Up, Forward}, {Forward, Up}, {-Forward, Up}};
    Id();
    ForgetPixels();  // of an earlier picture
    view.Perspective(90, 1, near, far);
    view.forReflections = true;
    Ptr<RenderTexture> picture = RenderTexture::Temporary(width, height, RenderTexture::For::Scenes);
    unsigned frame = 0;
    glGenFramebuffers(1, &frame);
    for (unsigned i = 0; i < 6; ++i) {
        if (!(faces >> i & 1)) continue;
        view.LookFrom(from, LookRotation(all[i].forward, all[i].up));
        picture->Clear({0, 0, 0});
        Target target(*picture);
        SceneRenderer::Draw(view);
        // Cubes count their rows from the top. What is drawn into now is also what is read.
        GLint before = 0;
        glGetIntegerv(GL_DRAW_FRAMEBUFFER_BINDING, &before);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
        glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_CUBE_MAP_POSITIVE_X + i, id, 0);
        glBlitFramebuffer(0, 0, width, height, 0, height, width, 0, GL_COLOR_BUFFER_BIT, GL_NEAREST);
        glBindFramebuffer(GL_DRAW_FRAMEBUFFER, static_cast<GLuint>(before));
    }
    glDeleteFramebuffers(1, &frame);
    if (filter == Filter::Trilinear) {
        glBindTexture(GL_TEXTURE_CUBE_MAP, id);
        glGenerateMipmap(GL_TEXTURE_CUBE_MAP);
    }
}

}  // namespace Engine
