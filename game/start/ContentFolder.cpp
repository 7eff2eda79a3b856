#include "game/start/ContentFolder.h"

#include <filesystem>

#include "engine/files/Resources.h"
#include "engine/input/Device.h"

namespace Game {

bool FindContent() {
    namespace fs = std::filesystem;
    for (fs::path folder = fs::weakly_canonical(Engine::Device::ProgramFolder()); folder != folder.root_path();
         folder = folder.parent_path())
        if (fs::exists(folder / "content")) {
            fs::path made = fs::exists(folder / "assets") ? folder / "assets" : folder / "build" / "assets";
            Engine::Resources::SetRoots({(folder / "content").string(), made.string()});
            return true;
        }
    return false;
}

}  // namespace Game
