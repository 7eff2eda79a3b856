#include <epoxy/gl.h>

#include <cstddef>
#include <vector>

#include "engine/draw/FullScreen.h"
#include "engine/draw/RenderTexture.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/scene/Loop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/UiAtlas.h"

// Brings the canvases to the screen, after the 3D picture.
namespace Engine {

namespace {

// The triangles of one canvas on the graphics card; sent again only when they changed.
class CanvasBuffer {
public:
    explicit CanvasBuffer(Canvas& canvas) : canvas(canvas) {
        glGenVertexArrays(1, &array);
        glGenBuffers(1, &buffer);
        glBindVertexArray(array);
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        using Corner = UiShape::Corner;
        const size_t places[] = {offsetof(Corner, position), offsetof(Corner, uv), offsetof(Corner, colour)};
        const GLint sizes[] = {2, 2, 4};
        for (GLuint i = 0; i < 3; ++i) {
            glEnableVertexAttribArray(i);
            glVertexAttribPointer(i, sizes[i], GL_FLOAT, GL_FALSE, sizeof(Corner), reinterpret_cast<void*>(places[i]));
        }
    }
    void Free() {
        glDeleteVertexArrays(1, &array);
        glDeleteBuffers(1, &buffer);
    }
    void Bind() {
        glBindVertexArray(array);
        if (version == canvas->Version()) return;
        version = canvas->Version();
        glBindBuffer(GL_ARRAY_BUFFER, buffer);
        glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(canvas->Corners().size() * sizeof(UiShape::Corner)),
                     canvas->Corners().data(), GL_DYNAMIC_DRAW);
    }
    Ref<Canvas> canvas;

private:
    unsigned array = 0, buffer = 0, version = 0;
};

std::vector<CanvasBuffer> buffers;

CanvasBuffer& BufferOf(Canvas& canvas) {
    std::erase_if(buffers, [](CanvasBuffer& one) { return !one.canvas && (one.Free(), true); });
    for (CanvasBuffer& one : buffers)
        if (one.canvas.Get() == &canvas) return one;
    return buffers.emplace_back(canvas);
}

void Draw(Canvas& canvas) {
    if (canvas.Runs().empty()) return;
    static const Ptr<Material> material = New<Material>("Ui/Canvas");
    static const PropertyId Size = "Size", Picture = "Picture", IsPremultiplied = "IsPremultiplied";
    if (!material->GetShader()) return;
    const Shader::Pass& pass = material->GetShader()->GetPass(0);
    BeginPass(pass);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    material->Set(Size, Vector4(Canvas::ScreenSize(), 0, 0));
    BufferOf(canvas).Bind();
    for (const Canvas::Run& run : canvas.Runs()) {
        // What was drawn over a clear ground has its colours multiplied already.
        const bool isDrawn = dynamic_cast<const RenderTexture*>(run.texture.Get());
        material->Set(IsPremultiplied, isDrawn ? 1.f : 0.f);
        material->Set(Picture, run.texture);
        material->Use(pass);
        glDrawArrays(GL_TRIANGLES, static_cast<GLint>(run.first), static_cast<GLsizei>(run.count));
    }
    material->Set(Picture, Ptr<Texture>());
    glBindVertexArray(0);
}

void Paint() {
    if (!Window::IsOpen()) return;
    auto canvases = Canvas::InOrder();
    std::erase_if(canvases, [](Canvas* canvas) { return canvas->kind == CanvasKind::World; });  // meshes of the scene
    // Again when the letters of a later one made the atlas begin anew, or grow.
    unsigned letters = 0;
    for (int tries = 0; tries < 4 && letters != UiAtlas::Shared().Generation(); ++tries) {
        letters = UiAtlas::Shared().Generation();
        for (Canvas* canvas : canvases) canvas->Refresh();
    }
    UiAtlas::Shared().Apply();
    if (!Screen::BeginDrawing()) return;
    Target target(*Screen::Picture());
    for (Canvas* canvas : canvases) Draw(*canvas);
}

const bool installed = [] { return Loop::On(Step::Canvases, "canvases", Paint), true; }();

}  // namespace

}  // namespace Engine
