#include "engine/core/Format.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdio>

#include "engine/core/DateTime.h"
#include "engine/core/Errors.h"

namespace Engine {

namespace {

[[noreturn]] void Refuse(std::string_view form, const char* what) {
    throw FormatError("\"" + std::string(form) + "\" is no form for " + what);
}

double ToNumber(ValueRef value) {
    double number = 0;
    Convert(*TypePointer<double>, &number, value);
    return number;
}

std::string Fixed(double number, int decimals) {
    char text[400];
    std::snprintf(text, sizeof text, "%.*f", decimals, number);  // halves to even where they are exact
    return text;
}

std::string Grouped(std::string text) {
    auto end = std::min(text.find('.'), text.size());
    for (size_t first = text.starts_with('-') ? 1 : 0; end > first + 3;) text.insert(end -= 3, ",");
    return text;
}

// "00.0#" and the like: at least so many whole digits, so many decimals, # only where needed.
std::string Custom(double number, std::string_view form) {
    auto point = form.find('.');
    std::string_view whole = form.substr(0, point), part = point == form.npos ? "" : form.substr(point + 1);
    if (whole.find_first_not_of("0#") != whole.npos || part.find_first_not_of("0#") != part.npos)
        Refuse(form, "a number");
    std::string text = Fixed(std::abs(number), static_cast<int>(part.size()));
    for (size_t i = part.size(); i-- > 0 && part[i] == '#' && text.back() == '0';) text.pop_back();
    if (text.back() == '.') text.pop_back();
    size_t digits = std::min(text.find('.'), text.size());
    size_t least = static_cast<size_t>(std::count(whole.begin(), whole.end(), '0'));
    if (digits < least) text.insert(0, least - digits, '0');
    bool isZero = text.find_first_not_of("0.") == text.npos;
    return (number < 0 && !isZero ? "-" : "") + text;
}

std::string NumberAs(ValueRef value, std::string_view form) {
    if (form[0] == '+') {
        std::string text = FormatValue(value, form.substr(1));
        if (text[0] == '-') return "−" + text.substr(1);
        return (text.find_first_of("123456789") == text.npos ? "" : "+") + text;
    }
    bool isWhole = value.type->kind == Kind::Int || value.type->kind == Kind::Enum;
    char kind = static_cast<char>(std::toupper(static_cast<unsigned char>(form[0])));
    std::string_view rest = form.substr(1);
    if (!std::isalpha(static_cast<unsigned char>(form[0]))) return Custom(ToNumber(value), form);
    int digits = -1;
    if (!rest.empty()) FromText(*TypePointer<int>, &digits, rest);
    if ((kind == 'D' || kind == 'X') && isWhole) {
        int64_t number = 0;
        Convert(*TypePointer<int64_t>, &number, value);
        char text[64];
        std::snprintf(text, sizeof text,
                      kind == 'D'                                         ? "%0*lld"
                      : std::isupper(static_cast<unsigned char>(form[0])) ? "%0*llX"
                                                                          : "%0*llx",
                      std::max(digits, 1) + (kind == 'D' && number < 0), static_cast<long long>(number));
        return text;
    }
    if (kind == 'F') return Fixed(ToNumber(value), digits < 0 ? 2 : digits);
    if (kind == 'N') return Grouped(Fixed(ToNumber(value), digits < 0 ? 2 : digits));
    Refuse(form, isWhole ? "a whole number" : "a number");
}

std::string DateAs(DateTime date, std::string_view form) {
    static constexpr std::array Months = {"January", "February", "March",     "April",   "May",      "June",
                                          "July",    "August",   "September", "October", "November", "December"};
    static constexpr std::array Russian = {"января", "февраля", "марта",    "апреля",  "мая",    "июня",
                                           "июля",   "августа", "сентября", "октября", "ноября", "декабря"};
    const bool inRussian = form.starts_with("ru ");
    if (inRussian) form.remove_prefix(3);
    auto parts = date.Calendar();
    auto clock = [&](int64_t unit, int64_t wrap) { return static_cast<int>(date.ticks / unit % wrap); };
    std::string text;
    for (size_t i = 0; i < form.size();) {
        size_t count = 1;
        while (i + count < form.size() && form[i + count] == form[i]) ++count;
        auto number = [&](int value) { text += Custom(value, std::string(std::min<size_t>(count, 4), '0')); };
        switch (form[i]) {
            case 'd': number(parts.day); break;
            case 'M':
                count > 3 ? void(text += (inRussian ? Russian : Months)[static_cast<size_t>(parts.month - 1)])
                          : number(parts.month);
                break;
            case 'y': count > 2 ? number(parts.year) : number(parts.year % 100); break;
            case 'H': number(clock(TimeSpan::PerHour, 24)); break;
            case 'm': number(clock(TimeSpan::PerMinute, 60)); break;
            case 's': number(clock(TimeSpan::PerSecond, 60)); break;
            default: text.append(count, form[i]);
        }
        i += count;
    }
    return text;
}

}  // namespace

std::string FormatValue(ValueRef value, std::string_view form) {
    if (form.empty()) return ToText(value);
    if (value.type == TypePointer<DateTime>) return DateAs(*static_cast<const DateTime*>(value.data), form);
    Kind kind = value.type->kind;
    if (kind == Kind::Int || kind == Kind::Float || kind == Kind::Enum) return NumberAs(value, form);
    return ToText(value);  // texts have one form only
}

std::string FormatValues(std::string_view pattern, const std::vector<ValueRef>& arguments) {
    std::string text;
    for (size_t i = 0; i < pattern.size(); ++i) {
        char c = pattern[i];
        if ((c == '{' || c == '}') && i + 1 < pattern.size() && pattern[i + 1] == c) {
            text += c;
            ++i;
            continue;
        }
        if (c != '{') {
            text += c;
            continue;
        }
        auto end = pattern.find('}', i);
        if (end == pattern.npos) throw FormatError("\"" + std::string(pattern) + "\" has an open brace");
        std::string_view inside = pattern.substr(i + 1, end - i - 1), number = inside.substr(0, inside.find(':'));
        size_t index = 0;
        FromText(*TypePointer<size_t>, &index, number);
        if (index >= arguments.size())
            throw FormatError("\"" + std::string(pattern) + "\" asks for more than its " +
                              std::to_string(arguments.size()) + " values");
        text += FormatValue(arguments[index], number.size() < inside.size() ? inside.substr(number.size() + 1) : "");
        i = end;
    }
    return text;
}

}  // namespace Engine
