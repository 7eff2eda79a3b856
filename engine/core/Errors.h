#pragma once

#include <array>
#include <stdexcept>
#include <string>

namespace Engine {

// Base of the errors that the engine throws. The stack is taken where the error is thrown, because nothing can tell it
// later. Its names are looked up only for whoever asks: that takes some milliseconds, and most errors are caught.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& text);
    std::string StackTrace() const;

private:
    std::array<void*, 40> calls;
    int count;
};

// A reference was used while none.
class NoneError : public Error {
    using Error::Error;
};
// An index, key or name that does not exist.
class RangeError : public Error {
    using Error::Error;
};
// A text that is not what it should be.
class FormatError : public Error {
    using Error::Error;
};
// A broken file: the text names it and the place.
class ResourceError : public Error {
    using Error::Error;
};

// The calls that lead to whoever asks, one a line. Best effort.
std::string CurrentStackTrace();

}  // namespace Engine
