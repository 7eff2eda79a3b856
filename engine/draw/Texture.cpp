#include "engine/draw/Texture.h"

#include <SDL_image.h>
#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <future>
#include <memory>
#include <unordered_map>

#include "engine/core/Caches.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/draw/Quality.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"

namespace Engine {

namespace {

std::unordered_map<std::string, Ptr<Texture>>& Loaded() {
    static std::unordered_map<std::string, Ptr<Texture>> loaded;
    return loaded;
}

Ptr<Texture> Magenta() { return New<Texture>(4, 4, Color(1, 0, 1)); }

struct File {
    std::string name, bytes;  // no name: there is none
};

File Bytes(const std::string& name) {
    auto file = Resources::Find(ResourceKind::Picture, name);
    if (!file) {
        Log::Warning("there is no picture \"" + name + "\"");
        return {};
    }
    try {
        return {file->shown, Resources::Read(*file)};
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return {file->shown};
    }
}

Ptr<Texture> Decoded(const File& file) {
    if (file.name.empty()) return nullptr;
    try {
        return Png::Decode(file.bytes, file.name);
    } catch (const std::exception& error) {
        Log::Error(error.what());
        return Magenta();
    }
}

Ptr<Texture> Read(const std::string& name) { return Decoded(Bytes(name)); }

class CubeTexture : public Texture {
public:
    CubeTexture(int side, std::vector<uint8_t> faces) {
        width = height = side;
        isCube = true;
        wrap = Wrap::Clamp;
        pixels = std::move(faces);
    }
};

}  // namespace

Ptr<Texture> Texture::Load(const std::string& name) {
    auto& loaded = Loaded();
    if (auto found = loaded.find(name); found != loaded.end()) return found->second;
    // A name that is no picture may be that of a cube.
    Ptr<Texture> texture =
        !Resources::Find(ResourceKind::Picture, name) && Resources::Find(ResourceKind::Picture, name + "_px")
            ? LoadCube(name)
            : Read(name);
    if (texture) texture->name = name, texture->isShipped = true;
    return loaded[name] = texture;
}

Ptr<Texture> Texture::LoadCube(const std::string& name) {
    std::vector<std::future<Ptr<Texture>>> pictures;  // side by side: together they take as long as one
    for (const char* face : {"_px", "_nx", "_py", "_ny", "_pz", "_nz"})
        pictures.push_back(std::async(std::launch::async, [file = Bytes(name + face)] { return Decoded(file); }));
    std::vector<uint8_t> faces;
    int side = 0;
    for (auto& waiting : pictures) {
        Ptr<Texture> picture = waiting.get();
        if (!picture) return nullptr;
        if (side == 0) {
            side = picture->Width();
            faces.reserve(static_cast<size_t>(side) * side * 4 * pictures.size());
        }
        if (picture->Width() != side || picture->Height() != side) {
            Log::Error("the faces of the cube \"" + name + "\" differ in size");
            return nullptr;
        }
        for (int y = side - 1; y >= 0; --y)  // cubes count their rows from the top
            faces.insert(faces.end(), picture->Row(y), picture->Row(y) + static_cast<std::ptrdiff_t>(side) * 4);
    }
    Ptr<Texture> cube = New<CubeTexture>(side, std::move(faces));
    cube->name = name;
    return cube;
}

const Ptr<Texture>& Texture::White() {
    static Ptr<Texture> white = New<Texture>(1, 1, Color(1, 1, 1));
    return white;
}

void Texture::ForgetLoaded() { Loaded().clear(); }
static const bool forgetsTextures = Caches::OnForget(Cache::Textures, [] {
    std::erase_if(Loaded(), [](auto& known) { return known.second.Shared().use_count() == 1; });
});

Texture::Texture(int width, int height, Color fill) : width(std::max(width, 1)), height(std::max(height, 1)) {
    pixels.resize(static_cast<size_t>(this->width) * this->height * 4);
    if (fill == Color(0, 0, 0, 0)) return;
    uint8_t four[4];
    for (int i = 0; i < 4; ++i) four[i] = static_cast<uint8_t>(std::lround(Clamp01(Vector4(fill)[i]) * 255));
    for (size_t i = 0; i < pixels.size(); i += 4) std::memcpy(&pixels[i], four, 4);
}

Texture::~Texture() {
    if (id && Window::IsOpen()) glDeleteTextures(1, &id);
}

uint8_t* Texture::Row(int y) {
    if (y < 0 || y >= height)
        throw RangeError("a picture of " + std::to_string(height) + " rows has no row " + std::to_string(y));
    isShipped = false;
    if (pixels.empty()) ReadFromCard();
    return &pixels[static_cast<size_t>(y) * width * 4];
}

void Texture::ReadFromCard() {
    size_t face = static_cast<size_t>(width) * height * 4;
    pixels.resize(face * (isCube ? 6 : 1));
    GLint before = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    for (unsigned i = 0; i < (isCube ? 6u : 1u); ++i) {
        glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0,
                               isCube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X + i : GL_TEXTURE_2D, id, 0);
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, &pixels[i * face]);
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<GLuint>(before));
    glDeleteFramebuffers(1, &frame);
}

Color Texture::GetPixel(int x, int y) {
    const uint8_t* pixel = Row(y) + static_cast<std::ptrdiff_t>(std::clamp(x, 0, width - 1)) * 4;
    return Color::FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
}

void Texture::SetPixel(int x, int y, Color color) {
    uint8_t* pixel = Row(y) + static_cast<std::ptrdiff_t>(std::clamp(x, 0, width - 1)) * 4;
    for (int i = 0; i < 4; ++i) pixel[i] = static_cast<uint8_t>(std::lround(Clamp01(Vector4(color)[i]) * 255));
}

void Texture::Resize(int toWidth, int toHeight) {
    width = std::max(toWidth, 1), height = std::max(toHeight, 1);
    pixels.assign(static_cast<size_t>(width) * height * 4, 0);
    created = false;
}

void Texture::SetParameters() {
    GLenum target = isCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D;
    GLint edge = wrap == Wrap::Clamp ? GL_CLAMP_TO_EDGE : GL_REPEAT;
    GLint near = filter == Filter::Point ? GL_NEAREST : GL_LINEAR;
    glTexParameteri(target, GL_TEXTURE_WRAP_S, edge);
    glTexParameteri(target, GL_TEXTURE_WRAP_T, edge);
    glTexParameteri(target, GL_TEXTURE_MAG_FILTER, near);
    // Without a GPU one of the smaller copies must do: a mix of two takes twice as long, and nobody sees it.
    const GLint between = Quality::HasGpu() ? GL_LINEAR_MIPMAP_LINEAR : GL_LINEAR_MIPMAP_NEAREST;
    glTexParameteri(target, GL_TEXTURE_MIN_FILTER, filter == Filter::Trilinear ? between : near);
    if (anisotropy > 1 && Quality::HasGpu() && epoxy_has_gl_extension("GL_EXT_texture_filter_anisotropic"))
        glTexParameterf(target, GL_TEXTURE_MAX_ANISOTROPY_EXT, anisotropy);
}

void Texture::Create() {
    Window::EnsureOpen();
    if (!id) glGenTextures(1, &id);
    GLenum target = isCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D;
    glBindTexture(target, id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    SetParameters();  // first: the driver makes room for what they ask for
    for (int face = 0; face < (isCube ? 6 : 1); ++face)
        glTexImage2D(isCube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X + face : GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0,
                     GL_RGBA, GL_UNSIGNED_BYTE, pixels.data() + static_cast<size_t>(face) * width * height * 4);
    if (filter == Filter::Trilinear) glGenerateMipmap(target);
    created = true;
}

void Texture::Apply() {
    if (!created || !pixels.empty()) return Create();
    GLenum target = isCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D;
    glBindTexture(target, id);
    SetParameters();
    if (filter == Filter::Trilinear) glGenerateMipmap(target);
}

void Texture::Apply(int firstRow, int rows) {
    if (!created || isCube || filter == Filter::Trilinear) return Apply();
    glBindTexture(GL_TEXTURE_2D, id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, firstRow, width, rows, GL_RGBA, GL_UNSIGNED_BYTE, Row(firstRow));
}

unsigned Texture::Id() {
    if (!created) {
        GLint active = 0;
        Window::EnsureOpen();
        glGetIntegerv(GL_ACTIVE_TEXTURE, &active);
        glActiveTexture(GL_TEXTURE31);  // leaves the units alone that a draw is using
        Create();
        glActiveTexture(static_cast<GLenum>(active));
        if (isShipped) pixels = std::vector<uint8_t>();  // gives its memory back
    }
    return id;
}

void Texture::Bind(int unit) {
    unsigned own = Id();
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(isCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D, own);
}

}  // namespace Engine
