#pragma once

#include "engine/core/Type.h"
#include "game/Game.h"

namespace Game::ConvertUtils {

// The value of exactly that name; throws RangeError.
template <class Enumeration>
Enumeration ConvertToEnum(std::string_view name) {
    return EnumFromText<Enumeration>(name);
}
template <class Enumeration>
std::string ConvertToString(Enumeration value) {
    return EnumToText(value);
}
template <class Enumeration>
int GetCount() {  // of its values
    return static_cast<int>(EnumNames<Enumeration>::List().size());
}

}  // namespace Game::ConvertUtils
