#pragma once

#include <stdexcept>
#include <string>

namespace Engine {

// Base of the errors that the engine throws. The stack is taken where the error is thrown, because nothing can
// tell it later.
class Error : public std::runtime_error {
public:
    explicit Error(const std::string& text);
    const std::string& StackTrace() const { return stack; }

private:
    std::string stack;
};

class NoneError : public Error {
    using Error::Error;
};  // a reference was used while none
class RangeError : public Error {
    using Error::Error;
};  // an index, key or name that does not exist
class FormatError : public Error {
    using Error::Error;
};  // a text that is not what it should be
class ResourceError : public Error {
    using Error::Error;
};  // a broken file: the text names it and the place

// The calls that lead here, one a line. Best effort.
std::string CurrentStackTrace(int skip = 1);

}  // namespace Engine
