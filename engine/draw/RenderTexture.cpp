#include "engine/draw/RenderTexture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <utility>

#include "engine/core/Caches.h"
#include "engine/core/Time.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/Quality.h"
#include "engine/draw/Window.h"

namespace Engine {

RenderTexture::RenderTexture(int wide, int high, int samples, For use) : samples(samples), use(use) {
    width = std::max(wide, 1), height = std::max(high, 1);
    wrap = Wrap::Clamp;
    filter = Filter::Bilinear;
}

RenderTexture::~RenderTexture() { Free(); }

void RenderTexture::Free() {
    if (!frame || !Window::IsOpen()) return;
    ForgetSamples();
    if (depth) glDeleteRenderbuffers(1, &depth);
    glDeleteFramebuffers(1, &frame);
    frame = depth = 0;
}

void RenderTexture::ForgetSamples() {
    if (!sampledFrame) return;
    glDeleteFramebuffers(1, &sampledFrame);
    glDeleteRenderbuffers(1, &sampled);
    if (depth) glDeleteRenderbuffers(1, &depth);
    depth = sampled = sampledFrame = 0;
}

void RenderTexture::Resize(int wide, int high) {
    wide = std::max(wide, 1), high = std::max(high, 1);
    if (wide == width && high == height) return;
    Free();
    width = wide, height = high;
    created = false;
}

void RenderTexture::Create() {
    Window::EnsureOpen();
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    if (!id) glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    SetParameters();
    glGenFramebuffers(1, &frame);
    GLint most = 0;
    glGetIntegerv(GL_MAX_SAMPLES, &most);
    const int given = samples > 1 ? std::min(samples, most) : 0;
    if (use == For::Scenes) {
        glGenRenderbuffers(1, &depth);
        glBindRenderbuffer(GL_RENDERBUFFER, depth);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, given, GL_DEPTH_COMPONENT24, width, height);
    }
    if (given) {
        glGenRenderbuffers(1, &sampled);
        glBindRenderbuffer(GL_RENDERBUFFER, sampled);
        glRenderbufferStorageMultisample(GL_RENDERBUFFER, given, GL_RGBA8, width, height);
        glGenFramebuffers(1, &sampledFrame);
        glBindFramebuffer(GL_FRAMEBUFFER, sampledFrame);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, sampled);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
    } else {
        glBindFramebuffer(GL_FRAMEBUFFER, frame);
        glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth);
    }
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, id, 0);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
    created = true;
}

void RenderTexture::Resolve() {
    if (!sampledFrame) return;
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, sampledFrame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_COLOR_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
}

void RenderTexture::Clear(Color color) {
    Target target(*this);
    glClearColor(color.r, color.g, color.b, color.a);
    glDepthMask(GL_TRUE);
    glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
}

const uint8_t* RenderTexture::Peek(int y) {
    Id();
    return Texture::Peek(y);
}

Ptr<Texture> RenderTexture::ReadBack() {
    Peek(0);
    return New<Texture>(Pixels{width, height, std::exchange(pixels[0], {})});
}

namespace {
struct FreeTexture {
    std::unique_ptr<RenderTexture> texture;
    int64_t since;  // frame
};
std::vector<FreeTexture> pool;

// A driver without a GPU works on several pictures at once. In each of its places for them it keeps what was drawn into
// and all that was read for it, deleted or not, until it needs the place again: here, since small pictures wait behind
// a large one.
void EmptyPlaces() {
    constexpr int Places = 16, Large = 1024;
    RenderTexture large(Large, Large, 0, RenderTexture::For::Pictures), small[2] = {{1, 1}, {1, 1}};
    large.Clear({0, 0, 0});
    for (int i = 0; i < Places; ++i) small[i % 2].Clear({0, 0, 0});
    Target into(small[0]);
    FullScreen::Copy(small[1]);  // it also keeps the textures of the last draw
}

const bool forgetsPictures = Caches::OnForget(Cache::Pictures, RenderTexture::ForgetTemporary);
}  // namespace

void RenderTexture::ForgetTemporary() {
    pool.clear();
    if (Window::IsOpen() && !Quality::HasGpu()) EmptyPlaces();
}

Ptr<RenderTexture> RenderTexture::Temporary(int width, int height, For use, int samples) {
    constexpr int64_t Kept = 60;  // frames: what each frame needs stays, the large ones of a single picture go
    std::erase_if(pool, [](const FreeTexture& free) { return Time::FrameCount() - free.since > Kept; });
    std::unique_ptr<RenderTexture> taken;
    for (size_t i = 0; i < pool.size() && !taken; ++i) {
        const RenderTexture& free = *pool[i].texture;
        if (free.width != width || free.height != height || free.samples != samples || free.use != use) continue;
        taken = std::move(pool[i].texture);
        pool.erase(pool.begin() + static_cast<std::ptrdiff_t>(i));
    }
    if (!taken) taken = std::make_unique<RenderTexture>(width, height, samples, use);
    return Ptr<RenderTexture>(std::shared_ptr<RenderTexture>(taken.release(), [](RenderTexture* texture) {
        pool.push_back({std::unique_ptr<RenderTexture>(texture), Time::FrameCount()});
    }));
}

void DepthTexture::Create() {
    if (!id) glGenTextures(1, &id);
    glBindTexture(GL_TEXTURE_2D, id);
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, width, height, 0, GL_DEPTH_COMPONENT, GL_UNSIGNED_INT,
                 nullptr);
    wrap = Wrap::Clamp, filter = Filter::Point;  // depths can't be mixed
    SetParameters();
    created = true;
}

void DepthTexture::Take(RenderTexture& from) {
    from.Id();
    if (width != from.width || height != from.height) width = from.width, height = from.height, created = false;
    Id();
    GLint before = 0;
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &before);
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_DRAW_FRAMEBUFFER, frame);
    glFramebufferTexture2D(GL_DRAW_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, id, 0);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, from.sampledFrame ? from.sampledFrame : from.frame);
    glBlitFramebuffer(0, 0, width, height, 0, 0, width, height, GL_DEPTH_BUFFER_BIT, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(before));
    glDeleteFramebuffers(1, &frame);
}

Target::Target(RenderTexture& texture) : texture(texture) {
    texture.Id();
    glGetIntegerv(GL_FRAMEBUFFER_BINDING, &frame);
    glGetIntegerv(GL_VIEWPORT, viewport);
    glBindFramebuffer(GL_FRAMEBUFFER, texture.sampledFrame ? texture.sampledFrame : texture.frame);
    glViewport(0, 0, texture.Width(), texture.Height());
}

Target::~Target() {
    texture.Resolve();
    texture.ForgetPixels();  // that were read back before
    glBindFramebuffer(GL_FRAMEBUFFER, static_cast<GLuint>(frame));
    glViewport(viewport[0], viewport[1], viewport[2], viewport[3]);
}

Vector2 Target::Size() {
    GLint viewport[4];
    glGetIntegerv(GL_VIEWPORT, viewport);
    return {static_cast<float>(viewport[2]), static_cast<float>(viewport[3])};
}

}  // namespace Engine
