#pragma once

#include <cstdint>
#include <string_view>

namespace Engine {

// The 32 layers that objects stand on: their names (Layers.json), and which of them touch each
// other (Contacts.json).
class LayerTable {
public:
    static constexpr int Count = 32;
    static int Number(std::string_view name);     // throws RangeError
    static uint32_t Mask(std::string_view name);  // a bit for cameras and rays; throws RangeError
    static bool Touch(int a, int b);              // whether things on these layers touch each other
};

}  // namespace Engine
