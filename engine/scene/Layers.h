#pragma once

#include <string_view>

namespace Engine {

// The 32 layers of scene objects have names: the table is the resource "Layers". In documents: layer="Track".
int LayerNumber(std::string_view name);  // -1 when there is none of that name

}  // namespace Engine
