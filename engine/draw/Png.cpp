#include <SDL_image.h>
#include <zlib.h>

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
    const size_t start = to.size();
    to += type;
    to += data;
    Number(to, static_cast<uint32_t>(
                   crc32(0, reinterpret_cast<const Bytef*>(to.data() + start), static_cast<uInt>(to.size() - start))));
}

// Row by row: a copy of a large picture would be the most memory that the game ever takes.
std::string Pack(Texture& texture) {
    std::string packed;
    Bytef piece[1 << 16];
    z_stream stream{};
    if (deflateInit(&stream, 3) != Z_OK) throw Error("no memory to pack a picture");
    const std::unique_ptr<z_stream, decltype(&deflateEnd)> end(&stream, deflateEnd);
    auto pack = [&](const uint8_t* bytes, size_t count, int flush) {
        stream.next_in = const_cast<Bytef*>(bytes), stream.avail_in = static_cast<uInt>(count);
        do {
            stream.next_out = piece, stream.avail_out = sizeof piece;
            deflate(&stream, flush);
            packed.append(reinterpret_cast<const char*>(piece), sizeof piece - stream.avail_out);
        } while (stream.avail_out == 0);
    };
    const uint8_t filter = 0;                          // none
    for (int y = texture.Height() - 1; y >= 0; --y) {  // files begin at the top
        pack(&filter, 1, Z_NO_FLUSH);
        pack(texture.Peek(y), static_cast<size_t>(texture.Width()) * 4, Z_NO_FLUSH);
    }
    pack(nullptr, 0, Z_FINISH);
    return packed;
}

}  // namespace

std::string Encode(Texture& texture) {
    const std::string packed = Pack(texture);

    std::string file = "\x89PNG\r\n\x1a\n", header;
    Number(header, static_cast<uint32_t>(texture.Width()));
    Number(header, static_cast<uint32_t>(texture.Height()));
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
