#include <map>

#include "engine/core/ValueTypes.h"
#include "engine/files/JsonFile.h"

// The colours that documents and texts call by name stand in Ui/colours.json.
namespace Engine {

namespace {
void LoadPalette() {
    for (auto& [name, colour] : TryJsonFile<std::map<std::string, Color>>("Ui/colours")) NameColor(name, colour);
}
const bool loads = [] { return NameColorsBy(LoadPalette), true; }();
}  // namespace

}  // namespace Engine
