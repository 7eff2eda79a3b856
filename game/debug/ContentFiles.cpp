#include "game/debug/ContentFiles.h"

#include <filesystem>

#include "engine/files/Resources.h"
#include "engine/files/SafeFile.h"

namespace Game::ContentFiles {

void Save(const std::string& name, const std::string& json) {
    auto roots = Engine::Resources::Roots();
    std::filesystem::path file = std::filesystem::path(roots.at(0)) / (name + ".json");
    std::error_code ignored;  // writing tells
    std::filesystem::create_directories(file.parent_path(), ignored);
    Engine::WriteSafely(file.string(), json + "\n");
    Engine::Resources::SetRoots(std::move(roots));
}

}  // namespace Game::ContentFiles
