#pragma once

#include <bit>
#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>

#include "engine/core/Errors.h"

// Numbers as plain bytes, the lowest first, on every device.
namespace Engine {

template <class T>
concept PlainNumber = std::is_arithmetic_v<T>;

namespace Details {
template <size_t Size>
using Bits =
    std::conditional_t<Size == 1, uint8_t,
                       std::conditional_t<Size == 2, uint16_t, std::conditional_t<Size == 4, uint32_t, uint64_t>>>;
}

class ByteWriter {
public:
    std::string bytes;
    template <PlainNumber T>
    void Write(T value) {
        auto bits = std::bit_cast<Details::Bits<sizeof(T)>>(value);
        for (size_t i = 0; i < sizeof(T); ++i) bytes += static_cast<char>(bits >> (8 * i) & 255);
    }
};

class ByteReader {
public:
    explicit ByteReader(std::string_view bytes) : rest(bytes) {}
    std::string_view Take(size_t count) {  // throws when there are less
        if (rest.size() < count) throw FormatError("the data ends too early");
        std::string_view taken = rest.substr(0, count);
        rest.remove_prefix(count);
        return taken;
    }
    template <PlainNumber T>
    T Read() {
        Details::Bits<sizeof(T)> bits = 0;
        std::string_view taken = Take(sizeof(T));
        for (size_t i = 0; i < sizeof(T); ++i)
            bits |= static_cast<decltype(bits)>(static_cast<decltype(bits)>(static_cast<uint8_t>(taken[i])) << (8 * i));
        return std::bit_cast<T>(bits);
    }
    size_t Left() const { return rest.size(); }

private:
    std::string_view rest;
};

}  // namespace Engine
