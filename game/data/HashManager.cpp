#include "game/data/HashManager.h"

#include "engine/files/SafeFile.h"
#include "game/data/GlobalSettings.h"
#include "game/data/SerializeExtensions.h"

namespace Game {

static std::string Path() { return GlobalSettings::PATH_DATA + "hashm"; }

HashManager& HashManager::Instance() {
    static HashManager manager;
    return manager;
}

HashManager::HashManager() {
    if (std::optional<std::string> text = Engine::ReadWhole(Path()))
        Engine::FromJson(*text, hashes);
    else
        Save();
}

void HashManager::Save() const { Engine::WriteSafely(Path(), SerializeExtensions::Serialize(hashes, true)); }

void HashManager::SetHash(const std::string& key, const std::string& hash) {
    hashes[key] = hash;
    Save();
}

std::optional<std::string> HashManager::GetHash(const std::string& key) const {
    auto found = hashes.find(key);
    return found == hashes.end() ? std::nullopt : std::optional(found->second);
}

bool HashManager::EqualsHash(const std::string& key, const std::string& hash) const {
    return !hash.empty() && GetHash(key) == hash;
}

}  // namespace Game
