/*
 * Gives the small vector, rectangle and colour types their field tables, and turns colours into
 * text and back. ValueRecord hands out a constant table built from the members listed in
 * VALUE_RECORD. ParseColor tries the registered names first and hex digits second, while
 * ColorToText writes only the hex form, so a name doesn't survive a round trip.
 */
#include "engine/core/ValueTypes.h"

#include <charconv>
#include <cmath>
#include <cstdio>

#include "engine/core/Errors.h"

namespace Engine {

namespace Details {

#define VALUE_RECORD(Class, ...)                                                \
    template <>                                                                 \
    const Record& ValueRecord<Class>() {                                        \
        using TypeSelf = Class;                                                 \
        static constexpr Field fields[] = {TYPE_EACH(TYPE_FIELD, __VA_ARGS__)}; \
        static constexpr Record record{#Class, fields};                         \
        return record;                                                          \
    }
VALUE_RECORD(Vector2, x, y)
VALUE_RECORD(Vector3, x, y, z)
VALUE_RECORD(Vector4, x, y, z, w)
VALUE_RECORD(Quaternion, x, y, z, w)
VALUE_RECORD(Rect, x, y, width, height)
VALUE_RECORD(Color, r, g, b, a)

std::string ColorText(const void* color) { return ColorToText(*static_cast<const Color*>(color)); }
void ColorFromText(void* color, std::string_view text) { *static_cast<Color*>(color) = ParseColor(text); }

}  // namespace Details

namespace {
std::map<std::string, Color, std::less<>>& Names() {
    static std::map<std::string, Color, std::less<>> names;
    return names;
}
void (*loadNames)() = nullptr;
}  // namespace

void NameColor(std::string name, Color color) { Names()[std::move(name)] = color; }

void NameColorsBy(void (*load)()) { loadNames = load; }

Color ParseColor(std::string_view text) {
    // The pointer is emptied before the call, so the loader runs once and may itself call
    // ParseColor without starting over.
    if (auto load = std::exchange(loadNames, nullptr)) load();
    if (auto named = Names().find(text); named != Names().end()) return named->second;
    unsigned value = 0;
    if (text.size() == 7 || text.size() == 9) {
        auto [end, fault] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
        if (text[0] == '#' && fault == std::errc() && end == text.data() + text.size()) {
            // Six digits get an opaque alpha: "#80FF00" reads as 0x80FF00, becomes 0x80FF00FF and
            // gives the bytes 128, 255, 0, 255.
            if (text.size() == 7) value = value << 8 | 255;
            return Color::FromBytes(value >> 24, value >> 16 & 255, value >> 8 & 255, value & 255);
        }
    }
    throw FormatError("\"" + std::string(text) + "\" is no colour: #RRGGBB, #RRGGBBAA or a name was expected");
}

std::string ColorToText(Color color) {
    // Clamping keeps a channel within two digits, so the text fills nine characters and the final
    // zero; 0.5 becomes 127.5, rounds to 128 and prints as 80.
    auto byte = [](float value) { return static_cast<int>(std::lround(Clamp01(value) * 255)); };
    char text[10];
    std::snprintf(text, sizeof text, "#%02X%02X%02X%02X", byte(color.r), byte(color.g), byte(color.b), byte(color.a));
    return text;
}

}  // namespace Engine
