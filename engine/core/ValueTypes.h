#pragma once

#include "engine/core/Math.h"
#include "engine/core/Type.h"

// The small values of Math.h as fields of listed types. JSON holds them as {"x":..,"y":..}, documents as "1 2 3";
// colours also as "#RRGGBB", "#RRGGBBAA" or by a name given with NameColor.
namespace Engine {

namespace Details {
template <class T>
const Record& ValueRecord();
template <>
const Record& ValueRecord<Vector2>();
template <>
const Record& ValueRecord<Vector3>();
template <>
const Record& ValueRecord<Vector4>();
template <>
const Record& ValueRecord<Quaternion>();
template <>
const Record& ValueRecord<Rect>();
template <>
const Record& ValueRecord<Color>();
std::string ColorText(const void* color);
void ColorFromText(void* color, std::string_view text);
template <class T>
constexpr Type ValueRecordType(const char* name) {
    return {.kind = Kind::Record, .size = sizeof(T), .record = ValueRecord<T>, .assign = Assign<T>, .name = name};
}
constexpr Type ColorType() {
    Type type = ValueRecordType<Color>("colour");
    type.toText = ColorText;
    type.fromText = ColorFromText;
    return type;
}
}  // namespace Details

template <>
struct TypeOf<Vector2> {
    static constexpr Type value = Details::ValueRecordType<Vector2>("x y");
};
template <>
struct TypeOf<Vector3> {
    static constexpr Type value = Details::ValueRecordType<Vector3>("x y z");
};
template <>
struct TypeOf<Vector4> {
    static constexpr Type value = Details::ValueRecordType<Vector4>("x y z w");
};
template <>
struct TypeOf<Quaternion> {
    static constexpr Type value = Details::ValueRecordType<Quaternion>("x y z w");
};
template <>
struct TypeOf<Rect> {
    static constexpr Type value = Details::ValueRecordType<Rect>("x y width height");
};
template <>
struct TypeOf<Color> {
    static constexpr Type value = Details::ColorType();
};

void NameColor(std::string name, Color color);
void NameColorsBy(void (*load)());        // asked once, before the first name is looked up
Color ParseColor(std::string_view text);  // throws FormatError
std::string ColorToText(Color color);     // "#RRGGBBAA"

}  // namespace Engine
