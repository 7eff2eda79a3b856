#include <SDL_image.h>
#include <zlib.h>

#include <algorithm>
#include <fstream>
#include <memory>

#include "engine/core/Errors.h"
#include "engine/draw/Texture.h"

namespace Engine::Png {

namespace {

void Number(std::string& to, uint32_t value) {
    for (int shift = 24; shift >= 0; shift -= 8) to += static_cast<char>(value >> shift);
}

void Chunk(std::string& to, const std::string& type, const std::string& data) {
    Number(to, static_cast<uint32_t>(data.size()));
    std::string body = type + data;
    to += body;
    Number(to, static_cast<uint32_t>(
                   crc32(0, reinterpret_cast<const Bytef*>(body.data()), static_cast<uInt>(body.size()))));
}

}  // namespace

std::string Encode(Texture& texture) {
    int width = texture.Width(), height = texture.Height();
    std::string rows;
    rows.reserve(static_cast<size_t>(height) * (width * 4 + 1));
    for (int y = height - 1; y >= 0; --y) {  // files begin at the top; each row with its filter, none
        rows += '\0';
        rows.append(reinterpret_cast<const char*>(texture.Peek(y)), static_cast<size_t>(width) * 4);
    }
    uLongf size = compressBound(static_cast<uLong>(rows.size()));
    std::string packed(size, '\0');
    compress2(reinterpret_cast<Bytef*>(packed.data()), &size, reinterpret_cast<const Bytef*>(rows.data()),
              static_cast<uLong>(rows.size()), 3);
    packed.resize(size);

    std::string file = "\x89PNG\r\n\x1a\n", header;
    Number(header, static_cast<uint32_t>(width));
    Number(header, static_cast<uint32_t>(height));
    header += std::string("\x08\x06\0\0\0", 5);  // 8 bits, RGBA
    Chunk(file, "IHDR", header);
    Chunk(file, "IDAT", packed);
    Chunk(file, "IEND", "");
    return file;
}

Pixels Read(const std::string& bytes, const std::string& name, bool fromTop) {
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface read(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), static_cast<int>(bytes.size())), 1), SDL_FreeSurface);
    if (read && read->format->format != SDL_PIXELFORMAT_RGBA32)
        read.reset(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!read) {
        std::string fault = SDL_GetError();
        SDL_TLSCleanup();  // keeps the text for each thread, also after its end
        throw ResourceError(name + " is no picture: " + fault);
    }
    const auto* from = static_cast<const uint8_t*>(read->pixels);
    Pixels pixels{read->w, read->h, {}};
    pixels.rgba.reserve(static_cast<size_t>(read->w) * read->h * 4);
    for (int y = 0; y < read->h; ++y) {
        const uint8_t* row = from + static_cast<std::ptrdiff_t>(fromTop ? y : read->h - 1 - y) * read->pitch;
        pixels.rgba.insert(pixels.rgba.end(), row, row + static_cast<std::ptrdiff_t>(read->w) * 4);
    }
    return pixels;
}

Ptr<Texture> Decode(const std::string& bytes, const std::string& name) { return New<Texture>(Read(bytes, name)); }

void Save(Texture& texture, const std::string& path) {
    std::string bytes = Encode(texture);
    std::ofstream file(path, std::ios::binary);
    file.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
    if (!file.flush()) throw ResourceError("can't write " + path);
}

}  // namespace Engine::Png
