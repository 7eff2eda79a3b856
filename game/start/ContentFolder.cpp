#include "game/start/ContentFolder.h"

#include <filesystem>
#include <fstream>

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

std::string DamagedFile() {
    namespace fs = std::filesystem;
    std::string content = Engine::Resources::Roots()[0] + "/", made = Engine::Resources::Roots()[1] + "/";
    std::error_code fault;
    for (const std::string& root : {content, made})
        if (fs::is_empty(root, fault) || fault) return root;
    std::ifstream list(made + "files");
    std::string size, name;
    while (list >> size && list.ignore() && std::getline(list, name)) {
        bool isMade = size != "-";  // the others may be edited
        std::string path = (isMade ? made : content) + name;
        uintmax_t found = fs::file_size(path, fault);
        if (fault || (isMade && std::to_string(found) != size)) return path;
    }
    return "";
}

}  // namespace Game
