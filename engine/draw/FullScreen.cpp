#include "engine/draw/FullScreen.h"

#include <epoxy/gl.h>

#include "engine/core/Errors.h"
#include "engine/draw/Mesh.h"
#include "engine/draw/RenderTexture.h"

namespace Engine {

void BeginPass(const Shader::Pass& pass, bool mirrored) {
    auto toggle = [](GLenum what, bool on) { on ? glEnable(what) : glDisable(what); };
    toggle(GL_BLEND, pass.blend != Blend::None);
    switch (pass.blend) {
        case Blend::None: break;
        case Blend::Alpha:
            glBlendFuncSeparate(GL_SRC_ALPHA, GL_ONE_MINUS_SRC_ALPHA, GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
            break;
        case Blend::Add: glBlendFunc(GL_ONE, GL_ONE); break;
        case Blend::Premultiplied: glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA); break;
        case Blend::Multiply: glBlendFunc(GL_DST_COLOR, GL_ZERO); break;
    }
    toggle(GL_CULL_FACE, pass.cull != Cull::None);
    glCullFace(pass.cull == Cull::Front ? GL_FRONT : GL_BACK);
    glFrontFace(mirrored ? GL_CCW : GL_CW);
    toggle(GL_DEPTH_TEST, pass.depth != Depth::Always || pass.write);
    glDepthFunc(pass.depth == Depth::Less ? GL_LEQUAL : pass.depth == Depth::Equal ? GL_EQUAL : GL_ALWAYS);
    glDepthMask(pass.write);
    glUseProgram(pass.program);
}

namespace FullScreen {

namespace {
// One triangle that covers everything; its uv runs from 0 to 1 over the picture.
Mesh& Cover() {
    static Ptr<Mesh> mesh = [] {
        auto made = New<Mesh>();
        made->vertices = {{-1, -1, 0}, {-1, 3, 0}, {3, -1, 0}};
        made->uv = {{0, 0}, {0, 2}, {2, 0}};
        made->triangles = {0, 1, 2};
        made->Changed();
        return made;
    }();
    return *mesh;
}
}  // namespace

void Draw(const Material& material, int pass) {
    if (!material.GetShader()) throw ResourceError("a full-screen material has no shader");
    const Shader::Pass& chosen = material.GetShader()->GetPass(pass);
    BeginPass(chosen);
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    material.Use(chosen);
    Cover().Draw();
}

void Copy(Texture& source) {
    static Ptr<Material> material = New<Material>("Custom/Utils/RenderFast");
    // The texture belongs to the caller; the material holds it only for this call.
    material->Set("_MainTex", Ptr<Texture>(std::shared_ptr<Texture>(&source, [](Texture*) {})));
    Draw(*material);
    material->Set("_MainTex", Ptr<Texture>());
}

void Blit(const Ptr<Texture>& source, RenderTexture& to, Material& material, int pass) {
    Target target(to);
    material.Set("_MainTex", source);
    Draw(material, pass);
    material.Set("_MainTex", Ptr<Texture>());
}

}  // namespace FullScreen

}  // namespace Engine
