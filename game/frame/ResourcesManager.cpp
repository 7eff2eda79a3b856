#include "game/frame/ResourcesManager.h"

#include "engine/core/Errors.h"

namespace Game {

std::unordered_map<std::string, std::any>& CacheManager::Table() {
    static std::unordered_map<std::string, std::any> table;
    return table;
}

SceneObject& ResourcesManager::Make(const Ptr<Template>& source, SceneObject& parent, const std::string& path) {
    if (!source) throw ResourceError("there is no template \"" + path + "\"");
    return Instantiate(source, &parent);
}

}  // namespace Game
