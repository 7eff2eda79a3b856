#pragma once

#include <string>
#include <type_traits>

#include "engine/core/Format.h"
#include "engine/scene/Template.h"
#include "engine/ui/Sprite.h"
#include "game/Game.h"
#include "game/frame/CacheManager.h"
#include "game/frame/Console.h"

namespace Game {

// Built-in content by path pattern: Load<Sprite>("Sprites/Avatars/{0}", flag). Names from outside are safe: they are
// only ever looked up in the index of what the game ships.
class ResourcesManager {
public:
    template <class... Parameters>
    static std::string ToPath(const std::string& pattern, const Parameters&... parameters) {
        if constexpr (sizeof...(parameters) == 0)
            return pattern;
        else
            return Format(pattern, parameters...);
    }
    template <class T>
    static std::string ToPathDefault() {
        return std::is_base_of_v<Sprite, T> ? "Sprites/outofimage" : "";
    }

    // A missing sprite becomes a default picture; anything else is none, with a warning.
    template <class T, class... Parameters>
    static Ptr<T> Load(const std::string& pattern, const Parameters&... parameters) {
        std::string path = pattern.empty() ? ToPathDefault<T>() : ToPath(pattern, parameters...);
        Ptr<T> found = Exists<T>(path) ? T::Load(path) : Ptr<T>();
        if (!found && !ToPathDefault<T>().empty()) found = T::Load(ToPathDefault<T>());
        if (!found) Console::Warning("Loading from resources failed, path: " + path);
        return found;
    }
    // Through the cache, which remembers misses too.
    template <class T, class... Parameters>
    static Ptr<T> LoadCache(const std::string& pattern, const Parameters&... parameters) {
        if (pattern.empty()) return nullptr;
        std::string path = ToPath(pattern, parameters...);
        if (CacheManager::ContainsKey(path)) return CacheManager::GetObject<T>(path);
        Ptr<T> found = Exists<T>(path) ? T::Load(path) : Ptr<T>();
        if (!found)
            Console::Warning("Loading from resources failed! Resource path URI: <b><i>\"" + path + "\"</i></b>");
        CacheManager::AddObject(path, found);
        return found;
    }

    // A copy of a template below the parent; throws when there is no such template.
    template <class... Parameters>
    static SceneObject& InstantiatePrefab(SceneObject& parent, const std::string& pattern,
                                          const Parameters&... parameters) {
        return Make(Load<Template>(pattern, parameters...), parent, ToPath(pattern, parameters...));
    }
    template <class... Parameters>
    static SceneObject& InstantiateCachePrefab(SceneObject& parent, const std::string& pattern,
                                               const Parameters&... parameters) {
        return Make(LoadCache<Template>(pattern, parameters...), parent, ToPath(pattern, parameters...));
    }

private:
    template <class T>
    static bool Exists(const std::string& path) {  // spares the engine's own warning
        if constexpr (requires { T::Exists(path); })
            return T::Exists(path);
        else
            return !path.empty();
    }
    static SceneObject& Make(const Ptr<Template>& source, SceneObject& parent, const std::string& path);
};

}  // namespace Game
