#include "engine/core/TextTools.h"

#include <charconv>
#include <cmath>

#include "engine/core/Errors.h"

namespace Engine {

std::string_view Trim(std::string_view text) {
    constexpr std::string_view blanks = " \t\r\n\v\f";
    size_t first = text.find_first_not_of(blanks);
    return first == text.npos ? std::string_view() : text.substr(first, text.find_last_not_of(blanks) + 1 - first);
}

template <class T>
static bool Parse(std::string_view text, T& value) {
    text = Trim(text);
    if (text.starts_with('+') && !text.starts_with("+-")) text.remove_prefix(1);
    auto [end, fault] = std::from_chars(text.data(), text.data() + text.size(), value);
    return fault == std::errc() && end == text.data() + text.size();
}

int ParseInt(std::string_view text) {
    int value = 0;
    if (!Parse(text, value)) throw FormatError("\"" + std::string(text) + "\" is no whole number");
    return value;
}

float ParseFloatOr(std::string_view text, float otherwise) {
    float value = 0;
    return Parse(text, value) && std::isfinite(value) ? value : otherwise;
}

List<std::string> Split(std::string_view text, char separator) {
    List<std::string> pieces;
    for (size_t end; (end = text.find(separator)) != text.npos; text.remove_prefix(end + 1))
        pieces.emplace_back(text.substr(0, end));
    pieces.emplace_back(text);
    return pieces;
}

std::string ToLower(std::string_view text) {
    std::string lower(text);
    for (char& c : lower)
        if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
    return lower;
}

std::optional<List<std::string>> Match(std::string_view text, std::string_view pattern) {
    auto fits = [](char word, char c) {
        bool letter = c >= 'A' && c <= 'z', digit = c >= '0' && c <= '9';
        return (letter && word != '9') || (digit && word != 'A');
    };
    for (size_t start = 0; start <= text.size(); ++start) {
        List<std::string> words;
        size_t at = start;
        bool found = true;
        for (char part : pattern) {
            if (part == 'A' || part == '9' || part == 'N') {
                size_t first = at;
                while (at < text.size() && fits(part, text[at])) ++at;
                words.emplace_back(text.substr(first, at - first));
            } else if (at < text.size() && text[at] == part) {
                ++at;
            } else {
                found = false;
                break;
            }
        }
        if (found) return words;
    }
    return {};
}

std::string ToUpper(std::string_view text) {
    std::string upper(text);
    for (size_t i = 0; i < upper.size(); ++i) {
        auto byte = static_cast<unsigned char>(upper[i]);
        if (byte >= 'a' && byte <= 'z') upper[i] = static_cast<char>(byte - 'a' + 'A');
        if ((byte != 0xD0 && byte != 0xD1) || i + 1 == upper.size()) continue;
        int letter = (byte & 0x1F) << 6 | (static_cast<unsigned char>(upper[i + 1]) & 0x3F);
        if (letter >= 0x430 && letter <= 0x44F) letter -= 0x20;  // а to я
        if (letter == 0x451) letter = 0x401;                     // ё
        upper[i] = static_cast<char>(0xC0 | letter >> 6);
        upper[++i] = static_cast<char>(0x80 | (letter & 0x3F));
    }
    return upper;
}

}  // namespace Engine
