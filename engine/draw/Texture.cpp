#include "engine/draw/Texture.h"

#include <epoxy/gl.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <fstream>
#include <unordered_map>
#include <utility>

#include "engine/core/Ahead.h"
#include "engine/core/Caches.h"
#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/draw/Quality.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Window.h"
#include "engine/files/Resources.h"

namespace Engine {

ENUM_VALUES(Wrap, Clamp, Repeat, Mirror)

namespace {

std::unordered_map<std::string, Ptr<Texture>>& LoadedTextures() {
    static std::unordered_map<std::string, Ptr<Texture>> loaded;
    return loaded;
}

// From the first bytes of the file: who loads it may ask for its size at once, while others read the rest. One
// pixel when they don't tell a sensible one.
Pixels SizeOf(const Resources::File& file) {
    constexpr int SizeAt = 16, Largest = 8192;
    uint8_t head[SizeAt + 8] = {};
    std::ifstream(file.path, std::ios::binary).read(reinterpret_cast<char*>(head), sizeof head);
    auto number = [](const uint8_t* b) { return b[0] << 24 | b[1] << 16 | b[2] << 8 | b[3]; };
    int width = number(head + SizeAt), height = number(head + SizeAt + 4);
    bool isPng = std::memcmp(head, "\x89PNG", 4) == 0;
    return isPng && std::min(width, height) > 0 && std::max(width, height) <= Largest ? Pixels{width, height, {}}
                                                                                      : Pixels{1, 1, {}};
}

class ShippedTexture : public Texture {
public:
    explicit ShippedTexture(const std::vector<const Resources::File*>& files) {
        isCube = files.size() > 1;
        if (isCube) wrap = Wrap::Clamp;
        for (auto* file : files) {
            auto read = [file = *file, fromTop = isCube] {
                return Png::Read(Resources::Read(file), file.shown, fromTop);
            };
            reads.emplace_back(read);
        }
        if (!Screen::IsDrawnWhenRead()) BeginReading();  // else most are never seen
        Pixels size = SizeOf(*files.front());
        width = size.width, height = size.height;
        if (width * height == 1) FinishReading();
    }

    void Forget() override {
        if (!isWritten) ForgetPixels();
    }

private:
    void BeginReading() {
        for (auto& read : reads) faces.emplace_back(read);
    }
    void FinishReading() override {
        if (created || !pixels[0].empty()) return;
        if (faces.empty()) BeginReading();
        auto reading = std::exchange(faces, {});
        for (size_t i = 0; i < reading.size(); ++i) {
            try {
                Pixels read = reading[i].Take();
                if (i == 0) width = read.width, height = read.height;
                if (read.width != width || read.height != height)
                    throw ResourceError("the faces of the cube \"" + name + "\" differ in size");
                pixels[i] = std::move(read.rgba);
            } catch (const std::exception& error) {
                Log::Error(error.what());
                const uint8_t magenta[] = {255, 0, 255, 255};
                for (int k = 0; k < width * height; ++k) pixels[i].insert(pixels[i].end(), magenta, magenta + 4);
            }
        }
    }
    std::vector<std::function<Pixels()>> reads;
    std::vector<Ahead<Pixels>> faces;
};

}  // namespace

Ptr<Texture> Texture::Load(const std::string& name) {
    auto& loaded = LoadedTextures();
    if (auto found = loaded.find(name); found != loaded.end()) return found->second;
    // A name that is no picture may be that of a cube.
    const auto* file = Resources::Find(ResourceKind::Picture, name);
    if (!file && Resources::Find(ResourceKind::Picture, name + "_px")) return loaded[name] = LoadCube(name);
    if (!file) Log::Warning("there is no picture \"" + name + "\"");
    Ptr<Texture> texture = file ? New<ShippedTexture>(std::vector{file}) : nullptr;
    if (texture) texture->name = name;
    // Those of the UI: where they are small, one edge would shine through at the other.
    if (texture && name.starts_with("Sprites/")) texture->wrap = Wrap::Clamp;
    return loaded[name] = texture;
}

Ptr<Texture> Texture::LoadCube(const std::string& name) {
    std::vector<const Resources::File*> files;
    for (const char* face : {"_px", "_nx", "_py", "_ny", "_pz", "_nz"}) {
        files.push_back(Resources::Find(ResourceKind::Picture, name + face));
        if (files.back()) continue;
        Log::Warning("there is no picture \"" + name + face + "\"");
        return nullptr;
    }
    Ptr<Texture> cube = New<ShippedTexture>(files);
    cube->name = name;
    return cube;
}

const Ptr<Texture>& Texture::White() {
    static Ptr<Texture> white = New<Texture>(1, 1, Color(1, 1, 1));
    return white;
}

void Texture::ForgetLoaded() { LoadedTextures().clear(); }
static const bool forgetsTextures = Caches::OnForget(Cache::Textures, [] {
    std::erase_if(LoadedTextures(), [](auto& known) { return known.second.Shared().use_count() == 1; });
});

Texture::Texture(Pixels read) : width(read.width), height(read.height) { pixels[0] = std::move(read.rgba); }

Texture::Texture(int width, int height, Color fill)
    : width(std::max(width, 1)), height(std::max(height, 1)), isWritten(true) {
    pixels[0].resize(static_cast<size_t>(this->width) * this->height * 4);
    if (fill == Color(0, 0, 0, 0)) return;
    uint8_t four[4];
    for (int i = 0; i < 4; ++i) four[i] = static_cast<uint8_t>(std::lround(Clamp01(Vector4(fill)[i]) * 255));
    for (size_t i = 0; i < pixels[0].size(); i += 4) std::memcpy(&pixels[0][i], four, 4);
}

Texture::~Texture() {
    if (id && Window::IsOpen()) glDeleteTextures(1, &id);
}

uint8_t* Texture::Row(int y) {
    isWritten = true;
    return const_cast<uint8_t*>(Peek(y));
}

const uint8_t* Texture::Peek(int y) {
    if (y < 0 || y >= height)
        throw RangeError("a picture of " + std::to_string(height) + " rows has no row " + std::to_string(y));
    FinishReading();
    if (pixels[0].empty()) ReadFromCard();
    return &pixels[0][static_cast<size_t>(y) * width * 4];
}

void Texture::ReadFromCard() {
    glFinish();  // Mesa 22.3 without a GPU doesn't always wait for what is still being drawn
    GLint before = 0;
    glGetIntegerv(GL_READ_FRAMEBUFFER_BINDING, &before);
    GLuint frame = 0;
    glGenFramebuffers(1, &frame);
    glBindFramebuffer(GL_READ_FRAMEBUFFER, frame);
    for (unsigned i = 0; i < (isCube ? 6u : 1u); ++i) {
        glFramebufferTexture2D(GL_READ_FRAMEBUFFER, GL_COLOR_ATTACHMENT0,
                               isCube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X + i : GL_TEXTURE_2D, id, 0);
        pixels[i].resize(static_cast<size_t>(width) * height * 4);
        glReadPixels(0, 0, width, height, GL_RGBA, GL_UNSIGNED_BYTE, pixels[i].data());
    }
    glBindFramebuffer(GL_READ_FRAMEBUFFER, static_cast<GLuint>(before));
    glDeleteFramebuffers(1, &frame);
}

Color Texture::GetPixel(int x, int y) {
    const uint8_t* pixel = Peek(y) + static_cast<std::ptrdiff_t>(std::clamp(x, 0, width - 1)) * 4;
    return Color::FromBytes(pixel[0], pixel[1], pixel[2], pixel[3]);
}

void Texture::SetPixel(int x, int y, Color color) {
    uint8_t* pixel = Row(y) + static_cast<std::ptrdiff_t>(std::clamp(x, 0, width - 1)) * 4;
    for (int i = 0; i < 4; ++i) pixel[i] = static_cast<uint8_t>(std::lround(Clamp01(Vector4(color)[i]) * 255));
}

void Texture::Resize(int toWidth, int toHeight) {
    FinishReading();
    width = std::max(toWidth, 1), height = std::max(toHeight, 1);
    pixels[0].assign(static_cast<size_t>(width) * height * 4, 0);
    created = false;
}

namespace {

// Each pixel is the mean of four. The driver would do it with shaders of its own, and first make those.
Pixels Halved(const uint8_t* from, int width, int height) {
    if (width <= 1 && height <= 1) return {};
    Pixels half{std::max(width / 2, 1), std::max(height / 2, 1), {}};
    half.rgba.resize(static_cast<size_t>(half.width) * half.height * 4);
    // With an odd size the two in the middle of what it covers.
    auto first = [](int i, int whole, int halved) {
        return std::max(((2 * i + 1) * whole - halved) / (2 * halved), 0);
    };
    std::vector<int> columns(half.width);
    for (int x = 0; x < half.width; ++x) columns[x] = first(x, width, half.width);
    const int beside = width > 1 ? 4 : 0;
    uint8_t* to = half.rgba.data();
    for (int y = 0; y < half.height; ++y) {
        const uint8_t* row = from + static_cast<std::ptrdiff_t>(first(y, height, half.height)) * width * 4;
        const std::ptrdiff_t below = height > 1 ? static_cast<std::ptrdiff_t>(width) * 4 : 0;
        for (int x = 0; x < half.width; ++x, to += 4) {
            const uint8_t* pixel = row + columns[x] * 4;
            uint32_t four[4], even = 0x00020002, odd = 0x00020002;  // two bytes at a time, with room to add
            std::memcpy(&four[0], pixel, 4);
            std::memcpy(&four[1], pixel + beside, 4);
            std::memcpy(&four[2], pixel + below, 4);
            std::memcpy(&four[3], pixel + below + beside, 4);
            for (uint32_t one : four) even += one & 0x00ff00ff, odd += one >> 8 & 0x00ff00ff;
            const uint32_t mean = (even >> 2 & 0x00ff00ff) | (odd >> 2 & 0x00ff00ff) << 8;
            std::memcpy(to, &mean, 4);
        }
    }
    return half;
}

}  // namespace

void Texture::SetParameters() {
    GLenum target = isCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D;
    GLint edge = wrap == Wrap::Clamp ? GL_CLAMP_TO_EDGE : wrap == Wrap::Mirror ? GL_MIRRORED_REPEAT : GL_REPEAT;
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
    FinishReading();
    if (!id) glGenTextures(1, &id);
    GLenum target = isCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D;
    glBindTexture(target, id);
    glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
    SetParameters();  // first: the driver makes room for what they ask for
    for (int face = 0; face < (isCube ? 6 : 1); ++face) {
        GLenum place = isCube ? GL_TEXTURE_CUBE_MAP_POSITIVE_X + face : GL_TEXTURE_2D;
        auto send = [&](int level, int wide, int high, const uint8_t* rgba) {
            glTexImage2D(place, level, GL_RGBA8, wide, high, 0, GL_RGBA, GL_UNSIGNED_BYTE, rgba);
        };
        const uint8_t* whole = pixels[face].data();
        send(0, width, height, whole);
        if (filter != Filter::Trilinear) continue;
        Pixels half = Halved(whole, width, height);
        for (int level = 1; !half.rgba.empty(); ++level) {
            send(level, half.width, half.height, half.rgba.data());
            half = Halved(half.rgba.data(), half.width, half.height);
        }
    }
    created = true;
    hasSmaller = filter == Filter::Trilinear;
}

void Texture::Apply() {
    if (!created) return;  // the card gets it with the first drawing
    if (!pixels[0].empty()) return Create();
    GLenum target = isCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D;
    glBindTexture(target, id);
    SetParameters();
    if (filter != Filter::Trilinear || std::exchange(hasSmaller, true)) return;
    glGenerateMipmap(target);
}

unsigned Texture::Id() {
    if (!created) {
        GLint active = 0;
        Window::EnsureOpen();
        glGetIntegerv(GL_ACTIVE_TEXTURE, &active);
        glActiveTexture(GL_TEXTURE31);  // leaves the units alone that a draw is using
        Create();
        glActiveTexture(static_cast<GLenum>(active));
        if (!isWritten) ForgetPixels();
    }
    return id;
}

void Texture::Bind(int unit) {
    unsigned own = Id();
    glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(unit));
    glBindTexture(isCube ? GL_TEXTURE_CUBE_MAP : GL_TEXTURE_2D, own);
}

}  // namespace Engine
