#include "engine/scene/Layers.h"

#include <map>
#include <string>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/files/Resources.h"
#include "engine/scene/Template.h"

namespace Engine {

int LayerNumber(std::string_view name) {
    static const std::map<std::string, int, std::less<>> numbers = [] {
        std::map<std::string, int> read;
        const Resources::File* file = Resources::Find(ResourceKind::Data, "Layers");
        if (!file) throw ResourceError("there is no resource \"Layers\"");
        FromJson(Resources::Read(*file), read);
        for (auto& [layer, number] : read)
            if (number < 0 || number > 31) throw ResourceError(file->shown + ": " + layer + " is not within 0..31");
        return std::map<std::string, int, std::less<>>(read.begin(), read.end());
    }();
    auto found = numbers.find(name);
    return found == numbers.end() ? -1 : found->second;
}

static const ObjectAttribute attribute("layer", [](SceneObject& object, std::string_view text) {
    int number = LayerNumber(text);
    if (number < 0) throw RangeError("there is no layer \"" + std::string(text) + "\"");
    object.layer = number;
});

}  // namespace Engine
