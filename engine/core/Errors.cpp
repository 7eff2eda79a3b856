#include "engine/core/Errors.h"

#include <cxxabi.h>
#include <execinfo.h>

#include <cstdlib>
#include <memory>

#include "engine/core/List.h"

namespace Engine {

namespace {
// "program(_ZN4Game3Foo+0x12) [0x...]" becomes "Game::Foo + 0x12".
std::string Readable(const std::string& line) {
    auto open = line.find('('), plus = line.find('+', open), close = line.find(')', open);
    if (open == line.npos || plus == line.npos || close == line.npos || plus == open + 1) return line;
    int status = 0;
    std::string name = line.substr(open + 1, plus - open - 1);
    std::unique_ptr<char, void (*)(void*)> clear(abi::__cxa_demangle(name.c_str(), nullptr, nullptr, &status),
                                                 std::free);
    return (clear ? clear.get() : name) + (" + " + line.substr(plus + 1, close - plus - 1));
}

std::string NamesOf(void* const* calls, int count) {
    if (count <= 0) return "";
    std::unique_ptr<char*, void (*)(void*)> lines(backtrace_symbols(calls, count), std::free);
    std::string text;
    for (int i = 0; lines && i < count; ++i) text += Readable(lines.get()[i]) + "\n";
    return text;
}
}  // namespace

std::string CurrentStackTrace() {
    constexpr int Skipped = 2;  // this function, and who asks
    void* calls[40];
    return NamesOf(calls + Skipped, backtrace(calls, 40) - Skipped);
}

Error::Error(const std::string& text)
    : std::runtime_error(text), count(backtrace(calls.data(), static_cast<int>(calls.size()))) {}

std::string Error::StackTrace() const { return NamesOf(calls.data() + 1, count - 1); }  // but for the constructor

void ThrowIndex(std::size_t index, std::size_t size) {
    throw RangeError("index " + std::to_string(static_cast<long long>(index)) + " of a list of " +
                     std::to_string(size));
}

}  // namespace Engine
