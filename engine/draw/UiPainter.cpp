#include <epoxy/gl.h>

#include <cstddef>
#include <unordered_map>

#include "engine/draw/FullScreen.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiTexture.h"

// Brings the canvases to the screen, after the 3D picture.
namespace Engine {

namespace {

struct Copy {  // a UI texture on the graphics card
    Weak<UiTexture> of;
    unsigned id = 0, version = 0;
};

class UiPainter {
public:
    static void Paint() {
        if (!Window::IsOpen()) return;
        static UiPainter painter;
        Canvas::SetScreenSize({static_cast<float>(Window::Width()), static_cast<float>(Window::Height())});
        Target target(*Screen::Picture());
        for (Canvas* canvas : Canvas::InOrder())
            if (canvas->kind != CanvasKind::World) painter.Draw(*canvas);
        painter.DropUnused();
    }

private:
    void Draw(Canvas& canvas) {
        canvas.Refresh();
        if (canvas.Runs().empty()) return;
        const Ptr<Shader> shader = Shader::Find("Ui/Canvas");
        if (!shader) return;
        const Shader::Pass& pass = shader->GetPass(0);
        BeginPass(pass);
        glDisable(GL_DEPTH_TEST);
        glDisable(GL_CULL_FACE);
        glUniform2f(glGetUniformLocation(pass.program, "Size"), static_cast<float>(Window::Width()),
                    static_cast<float>(Window::Height()));
        glUniform1i(glGetUniformLocation(pass.program, "Picture"), 0);
        Upload(canvas);
        for (const Canvas::Run& run : canvas.Runs()) {
            Bind(run.texture);
            glDrawArrays(GL_TRIANGLES, static_cast<GLint>(run.first), static_cast<GLsizei>(run.count));
        }
        glBindVertexArray(0);
    }

    void Upload(Canvas& canvas) {
        if (!array) {
            glGenVertexArrays(1, &array);
            glGenBuffers(1, &buffer);
        }
        using Corner = UiShape::Corner;
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(canvas.Corners().size() * sizeof(Corner)),
                     canvas.Corners().data(), GL_STREAM_DRAW);
        const size_t places[] = {offsetof(Corner, position), offsetof(Corner, uv), offsetof(Corner, colour)};
        const GLint sizes[] = {2, 2, 4};
        for (GLuint i = 0; i < 3; ++i) {
            glEnableVertexAttribArray(i);
            glVertexAttribPointer(i, sizes[i], GL_FLOAT, GL_FALSE, sizeof(Corner), reinterpret_cast<void*>(places[i]));
        }
    }

    void Bind(const Ptr<UiTexture>& texture) {
        Copy& copy = copies[texture.Get()];
        glActiveTexture(GL_TEXTURE0);
        if (!copy.id) {
            glGenTextures(1, &copy.id);
            copy.of = texture;
            copy.version = texture->Version() - 1;
        }
        glBindTexture(GL_TEXTURE_2D, copy.id);
        if (copy.version == texture->Version()) return;
        copy.version = texture->Version();
        for (GLenum edge : {GL_TEXTURE_WRAP_S, GL_TEXTURE_WRAP_T})
            glTexParameteri(GL_TEXTURE_2D, edge, GL_CLAMP_TO_EDGE);
        for (GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER})
            glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
        glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
        // Premultiplied, so that nothing dark shows at the edges of what is transparent.
        std::vector<uint8_t> pixels(
            texture->Row(0), texture->Row(0) + static_cast<std::ptrdiff_t>(texture->Width()) * texture->Height() * 4);
        for (size_t i = 0; i < pixels.size(); i += 4)
            for (size_t k = 0; k < 3; ++k)
                pixels[i + k] = static_cast<uint8_t>((pixels[i + k] * pixels[i + 3] + 127) / 255);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, texture->Width(), texture->Height(), 0, GL_RGBA, GL_UNSIGNED_BYTE,
                     pixels.data());
    }

    void DropUnused() {
        std::erase_if(copies, [](auto& entry) {
            if (entry.second.of) return false;
            glDeleteTextures(1, &entry.second.id);
            return true;
        });
    }

    std::unordered_map<const UiTexture*, Copy> copies;
    unsigned array = 0, buffer = 0;
};

const bool installed = [] { return Loop::On(Step::Canvases, "canvases", UiPainter::Paint), true; }();

}  // namespace

}  // namespace Engine
