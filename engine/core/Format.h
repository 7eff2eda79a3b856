#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/core/Type.h"

// Composite texts: "{0}", "{1:00}", "{0:D2}". Whole numbers: D, D2, X2, N0; others: 0, 00, 000, 0.0, 0.00, F2, f3, N3;
// a plus before any of these shows a change, as players read it: +5, −5 with a true minus sign, 0;
// dates: dd MM yyyy HH H mm ss MMMM (March; after "ru " марта), in any order and with other signs between them. The
// decimal sign is a point whatever the device says; halves go to the even number. "{{" is a brace. A number that has no
// argument, or a form that its type does not know, throws FormatError.
namespace Engine {

std::string FormatValues(std::string_view pattern, const std::vector<ValueRef>& arguments);

template <class... Arguments>
std::string Format(std::string_view pattern, const Arguments&... arguments) {
    // Texts in place: a literal has no type of its own.
    auto own = [](const auto& argument) {
        if constexpr (std::is_convertible_v<decltype(argument), std::string_view>)
            return std::string(std::string_view(argument));
        else
            return argument;
    };
    return [&](const auto&... kept) {
        return FormatValues(pattern, std::vector<ValueRef>{Borrow(kept)...});
    }(own(arguments)...);
}

std::string FormatValue(ValueRef value, std::string_view form);

}  // namespace Engine
