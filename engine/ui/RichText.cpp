#include "engine/ui/RichText.h"

#include <algorithm>
#include <charconv>
#include <optional>
#include <string>

#include "engine/core/Errors.h"
#include "engine/core/TextTools.h"
#include "engine/core/ValueTypes.h"

namespace Engine {

std::u32string FromUtf8(std::string_view text) {
    std::u32string out;
    out.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        auto byte = static_cast<unsigned char>(text[i]);
        int more = byte < 0x80 ? 0 : byte >= 0xF0 && byte < 0xF5 ? 3 : byte >= 0xE0 ? 2 : byte >= 0xC2 ? 1 : -1;
        if (byte >= 0xF5) more = -1;
        char32_t code = more <= 0 ? byte : byte & (0x3F >> more);
        bool whole = more >= 0 && i + more < text.size();
        for (int k = 1; whole && k <= more; ++k) {
            auto next = static_cast<unsigned char>(text[i + k]);
            whole = (next & 0xC0) == 0x80;
            code = code << 6 | (next & 0x3F);
        }
        const char32_t least[] = {0, 0x80, 0x800, 0x10000};
        whole = whole && code >= least[more] && code <= 0x10FFFF && (code < 0xD800 || code > 0xDFFF);
        out.push_back(whole ? code : 0xFFFD);
        i += whole ? more + 1 : 1;
    }
    return out;
}

std::string ToUtf8(std::u32string_view text) {
    std::string out;
    for (char32_t code : text) {
        if (code < 0x80)
            out += static_cast<char>(code);
        else {
            int more = code < 0x800 ? 1 : code < 0x10000 ? 2 : 3;
            const int lead[] = {0, 0xC0, 0xE0, 0xF0};
            out += static_cast<char>(lead[more] | code >> 6 * more);
            while (more--) out += static_cast<char>(0x80 | (code >> 6 * more & 0x3F));
        }
    }
    return out;
}

namespace {

// Also when the whole text was put into capitals.
std::optional<Color> ColourOf(const std::string& name) {
    std::string lower = ToLower(name), capital = lower;
    if (!capital.empty()) capital[0] = static_cast<char>(std::toupper(static_cast<unsigned char>(capital[0])));
    for (const std::string& one : {name, lower, capital}) try {
            return ParseColor(one);
        } catch (const FormatError&) {
        }
    return {};
}

struct Tag {
    std::string name, value;
    bool closes = false;
    size_t length = 0;  // with its brackets
};

std::optional<Tag> TagAt(std::u32string_view text) {
    constexpr size_t Longest = 40;
    auto end = text.substr(0, Longest).find(U'>');
    if (text.empty() || text[0] != U'<' || end == text.npos) return {};
    Tag tag;
    std::string inside = ToUtf8(text.substr(1, end - 1));
    tag.length = end + 1;
    tag.closes = inside.starts_with('/');
    if (tag.closes) inside.erase(0, 1);
    auto equals = inside.find('=');
    tag.name = ToLower(inside.substr(0, equals));
    if (equals != inside.npos) tag.value = inside.substr(equals + 1);
    if (tag.value.size() > 1 && tag.value.front() == '"' && tag.value.back() == '"')
        tag.value = tag.value.substr(1, tag.value.size() - 2);
    bool known = tag.name == "b" || tag.name == "i" || tag.name == "color" || tag.name == "size";
    bool wantsValue = !tag.closes && (tag.name == "color" || tag.name == "size");
    if (!known || wantsValue == tag.value.empty()) return {};
    return tag;
}

// The style inside the tag, or nothing when its value makes no sense.
std::optional<TextStyle> Inside(const Tag& tag, TextStyle style) {
    if (tag.name == "b") style.bold = true;
    if (tag.name == "i") style.italic = true;
    if (tag.name == "color") {
        auto colour = ColourOf(tag.value);
        if (!colour) return {};
        style.colour = *colour;
    }
    if (tag.name == "size") {
        constexpr float Smallest = 4, Largest = 200;
        auto [end, fault] = std::from_chars(tag.value.data(), tag.value.data() + tag.value.size(), style.size);
        if (fault != std::errc() || end != tag.value.data() + tag.value.size()) return {};
        if (!(style.size >= Smallest && style.size <= Largest)) return {};
    }
    return style;
}

bool IsClosedLater(std::u32string_view rest, const std::string& name) {
    for (size_t at = rest.find(U"</"); at != rest.npos; at = rest.find(U"</", at + 1))
        if (auto tag = TagAt(rest.substr(at)); tag && tag->closes && tag->name == name) return true;
    return false;
}

}  // namespace

StyledText StyledText::Plain(std::string_view text, const TextStyle& style) {
    StyledText out;
    out.styles.push_back(style);
    for (char32_t code : FromUtf8(text)) out.letters.push_back({code, 0});
    return out;
}

StyledText StyledText::Read(std::string_view utf8, const TextStyle& style) {
    if (utf8.find('<') == utf8.npos) return Plain(utf8, style);
    StyledText out;
    out.styles.push_back(style);
    struct Open {
        std::string name;
        uint16_t before;
    };
    std::vector<Open> open;
    uint16_t current = 0;
    std::u32string whole = FromUtf8(utf8);
    std::u32string_view text = whole;
    for (size_t i = 0; i < text.size(); ++i) {
        auto tag = text[i] == U'<' ? TagAt(text.substr(i)) : std::nullopt;
        if (tag && tag->closes && !open.empty() && open.back().name == tag->name) {
            current = open.back().before;
            open.pop_back();
            i += tag->length - 1;
            continue;
        }
        auto inside = tag && !tag->closes ? Inside(*tag, out.styles[current]) : std::nullopt;
        if (inside && out.styles.size() < 60000 && IsClosedLater(text.substr(i + tag->length), tag->name)) {
            open.push_back({tag->name, current});
            auto known = std::find(out.styles.begin(), out.styles.end(), *inside);
            current = static_cast<uint16_t>(known - out.styles.begin());
            if (known == out.styles.end()) out.styles.push_back(*inside);
            i += tag->length - 1;
            continue;
        }
        out.letters.push_back({text[i], current});
    }
    return out;
}

}  // namespace Engine
