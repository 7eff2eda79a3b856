#pragma once

#include <any>
#include <string>
#include <unordered_map>

#include "engine/core/Errors.h"
#include "engine/core/Pointers.h"
#include "game/Game.h"

namespace Game {

// Loaded assets and rendered pictures by name. It forgets, it never destroys: what is shown lives on.
class CacheManager {
public:
    static bool ContainsKey(const std::string& key) { return Table().contains(key); }
    template <class T>
    static void AddObject(const std::string& key, const Ptr<T>& object) {
        Table()[key] = object ? std::any(object) : std::any();  // none is none of every type
    }
    static void RemoveObject(const std::string& key) { Table().erase(key); }
    static void Clear() { Table().clear(); }
    // None for a missing key; throws when the entry is of another type.
    template <class T>
    static Ptr<T> GetObject(const std::string& key) {
        auto found = Table().find(key);
        if (found == Table().end() || !found->second.has_value()) return nullptr;
        const Ptr<T>* object = std::any_cast<Ptr<T>>(&found->second);
        if (!object) throw RangeError("the cached \"" + key + "\" is of another type");
        return *object;
    }

private:
    static std::unordered_map<std::string, std::any>& Table();
};

}  // namespace Game
