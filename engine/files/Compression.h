#pragma once

#include <string>
#include <string_view>

// One gzip member, in memory.
namespace Engine {

std::string Gzip(std::string_view bytes);
// Throws FormatError for damaged data, and for more than the limit: a small file can hold gigabytes of zeros.
std::string Gunzip(std::string_view bytes, size_t limit = 256 << 20);

}  // namespace Engine
