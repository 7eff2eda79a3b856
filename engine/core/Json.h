#pragma once

#include <string>
#include <string_view>

#include "engine/core/Type.h"

// Records as JSON, straight from their field tables. Keys stand in the order of declaration, the base's first;
// enumerations are numbers; what is none is null, an empty text too. When reading, a missing key keeps the value that
// the constructor gave, an unknown one is skipped, names of enumeration values are understood too. A fault names the
// path to the value and, for broken text, the line.
namespace Engine {

enum class JsonStyle { Compact, Indented };  // indented by two blanks

std::string ToJson(ValueRef value, JsonStyle style = JsonStyle::Compact);
void FromJson(const Type& type, void* value, std::string_view text);  // throws FormatError

// Of a text that nobody has read yet, a broken one too.
struct JsonShape {
    int depth = 0;  // the most lists and records inside each other
    int count = 0;  // all of them
};
JsonShape ShapeOfJson(std::string_view text);

template <class T>
std::string ToJson(const T& value, JsonStyle style = JsonStyle::Compact) {
    return ToJson(Borrow(value), style);
}
template <class T>
void FromJson(std::string_view text, T& value) {
    FromJson(*TypePointer<T>, &value, text);
}
template <class T>
T FromJson(std::string_view text) {
    T value{};
    FromJson(*TypePointer<T>, &value, text);
    return value;
}

}  // namespace Engine
