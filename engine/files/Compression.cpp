#include "engine/files/Compression.h"

#include <zlib.h>

#include <algorithm>

#include "engine/core/Errors.h"

namespace Engine {

constexpr int GzipWindow = 15 + 16;  // the largest window, with gzip's own header

static z_stream Over(std::string_view bytes) {
    z_stream stream{};
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<char*>(bytes.data()));
    stream.avail_in = static_cast<uInt>(bytes.size());
    return stream;
}

std::string Gzip(std::string_view bytes) {
    z_stream stream = Over(bytes);
    if (deflateInit2(&stream, Z_DEFAULT_COMPRESSION, Z_DEFLATED, GzipWindow, 8, Z_DEFAULT_STRATEGY) != Z_OK)
        throw Error("can't compress");
    std::string result(deflateBound(&stream, stream.avail_in), '\0');
    stream.next_out = reinterpret_cast<Bytef*>(result.data());
    stream.avail_out = static_cast<uInt>(result.size());
    int end = deflate(&stream, Z_FINISH);
    result.resize(stream.total_out);
    deflateEnd(&stream);
    if (end != Z_STREAM_END) throw Error("can't compress");
    return result;
}

std::string Gunzip(std::string_view bytes, size_t limit) {
    z_stream stream = Over(bytes);
    if (inflateInit2(&stream, GzipWindow) != Z_OK) throw Error("can't unpack");
    std::string result;
    int state = Z_OK;
    while (state == Z_OK && result.size() <= limit) {
        size_t before = result.size();
        result.resize(before + std::max<size_t>(64 << 10, bytes.size() * 4));
        stream.next_out = reinterpret_cast<Bytef*>(result.data() + before);
        stream.avail_out = static_cast<uInt>(result.size() - before);
        state = inflate(&stream, Z_NO_FLUSH);
        result.resize(result.size() - stream.avail_out);
    }
    inflateEnd(&stream);
    if (state != Z_STREAM_END || result.size() > limit) throw FormatError("the compressed data is damaged");
    return result;
}

}  // namespace Engine
