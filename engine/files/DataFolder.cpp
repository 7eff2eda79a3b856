#include "engine/files/DataFolder.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <filesystem>

#include "engine/core/Errors.h"

namespace Engine {

namespace {

namespace fs = std::filesystem;
std::string folder;

struct Lock {  // on the folder itself; the system lets go of it however the process ends
    std::string path;
    int file = -1;
    void Release() {
        if (file >= 0) close(file);
        file = -1;
        path.clear();
    }
} lock;

fs::path FromDevice() {
    auto variable = [](const char* name) -> fs::path {
        const char* text = std::getenv(name);
        return text ? text : "";
    };
    if (fs::path own = variable("FOUR_LANES_WEST_DATA"); !own.empty()) return own;
    // A relative path there counts as none: it would lie somewhere else with every start.
    if (fs::path shared = variable("XDG_DATA_HOME"); shared.is_absolute()) return shared / "four-lanes-west";
    if (fs::path home = variable("HOME"); home.is_absolute()) return home / ".local/share/four-lanes-west";
    return fs::temp_directory_path() / "four-lanes-west";
}

}  // namespace

const std::string& DataFolder::Path() {
    if (folder.empty()) Set(FromDevice());
    return folder;
}

bool DataFolder::Claim() {
    if (lock.path == Path()) return true;
    lock.Release();
    int file = open(Path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
    if (file >= 0 && flock(file, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) {
        close(file);
        return false;
    }
    lock = {Path(), file};  // some network disks know no locks: then everybody may play
    return true;
}

void DataFolder::Set(const std::string& path) {
    if (path.empty()) return folder.clear();
    std::error_code fault;
    fs::path whole = fs::absolute(path).lexically_normal();
    fs::create_directories(whole, fault);
    if (!fs::is_directory(whole))
        throw ResourceError("The game keeps its progress in " + whole.string() + ", but this folder can't be made.");
    folder = whole.string();
    while (folder.size() > 1 && folder.back() == '/') folder.pop_back();
}

}  // namespace Engine
