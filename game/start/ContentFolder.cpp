#include "game/start/ContentFolder.h"

#include <filesystem>
#include <fstream>

#include "engine/files/Crypto.h"
#include "engine/files/Resources.h"
#include "engine/files/SafeFile.h"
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

static bool HasSum(const std::string& path, const std::string& sum) {
    try {
        return Engine::Md5(Engine::ReadWhole(path).value_or("")) == sum;
    } catch (const Engine::Error&) {
        return false;  // the disk itself is damaged there
    }
}

std::string DamagedFile(FilesBy what) {
    namespace fs = std::filesystem;
    std::string content = Engine::Resources::Roots()[0] + "/", made = Engine::Resources::Roots()[1] + "/";
    std::error_code fault;
    for (const std::string& root : {content, made})
        if (fs::is_empty(root, fault) || fault) return root;
    std::ifstream list(made + "files");
    std::string size, sum, name;
    while (list >> size) {
        bool isMade = size != "-";  // the others may be edited
        if (isMade) list >> sum;
        if (!std::getline(list.ignore(), name)) break;
        std::string path = (isMade ? made : content) + name;
        uintmax_t found = fs::file_size(path, fault);
        if (fault || (isMade && std::to_string(found) != size)) return path;
        if (isMade && what == FilesBy::Contents && !HasSum(path, sum)) return path;
    }
    return "";
}

}  // namespace Game
