#include <nlohmann/json.hpp>

#include "engine/core/ValueTypes.h"
#include "engine/files/Resources.h"

// The colours that documents and texts call by name stand in Ui/colours.json.
namespace Engine {

namespace {
void LoadPalette() {
    auto file = Resources::Find(ResourceKind::Data, "Ui/colours");
    if (!file) return;
    auto json = nlohmann::json::parse(Resources::Read(*file));
    for (auto& [name, colour] : json.items()) NameColor(name, ParseColor(colour.get<std::string>()));
}
const bool loads = [] { return NameColorsBy(LoadPalette), true; }();
}  // namespace

}  // namespace Engine
