#include "engine/files/SafeFile.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstring>

#include "engine/core/Errors.h"

namespace Engine {

[[noreturn]] static void Fail(const char* what, const std::string& path) {
    throw ResourceError(std::string("can't ") + what + " " + path + ": " + std::strerror(errno));
}

namespace {
class Descriptor {
public:
    Descriptor(const std::string& path, int flags) : number(open(path.c_str(), flags | O_CLOEXEC, 0600)) {}
    ~Descriptor() {
        if (number >= 0) close(number);
    }
    Descriptor(const Descriptor&) = delete;
    Descriptor& operator=(const Descriptor&) = delete;
    operator int() const { return number; }

private:
    int number;
};
}  // namespace

static void Flush(const std::string& path, std::string_view bytes) {
    Descriptor file(path, O_WRONLY | O_CREAT | O_TRUNC);
    if (file < 0) Fail("write", path);
    while (!bytes.empty()) {
        ssize_t written = write(file, bytes.data(), bytes.size());
        if (written < 0 && errno == EINTR) continue;
        if (written <= 0) Fail("write", path);
        bytes.remove_prefix(written);
    }
    if (fsync(file) != 0) Fail("write", path);
}

void WriteSafely(const std::string& path, std::string_view bytes, const std::string& backup) {
    std::string side = path + ".new";
    try {
        Flush(side, bytes);
        // The old file gets a second name first, so that there is always one under the first.
        if (!backup.empty() && access(path.c_str(), F_OK) == 0) {
            std::string second = backup + ".new";
            unlink(second.c_str());
            bool linked = link(path.c_str(), second.c_str()) == 0 && rename(second.c_str(), backup.c_str()) == 0;
            unlink(second.c_str());  // stays when both names were one file already
            if (!linked && rename(path.c_str(), backup.c_str()) != 0) Fail("back up", path);  // no links here
        }
        if (rename(side.c_str(), path.c_str()) != 0) Fail("replace", path);
    } catch (...) {
        unlink(side.c_str());
        throw;
    }
    Descriptor folder(path.substr(0, path.rfind('/') + 1), O_RDONLY | O_DIRECTORY);
    if (folder >= 0) fsync(folder);  // so that the names survive a power cut too
}

std::optional<std::string> ReadWhole(const std::string& path) {
    Descriptor file(path, O_RDONLY);
    if (file < 0 && errno == ENOENT) return {};
    struct stat status;
    if (file < 0 || fstat(file, &status) != 0) Fail("read", path);
    std::string bytes(status.st_size, '\0');
    size_t got = 0;
    while (got < bytes.size()) {
        ssize_t more = read(file, bytes.data() + got, bytes.size() - got);
        if (more < 0 && errno == EINTR) continue;
        if (more < 0) Fail("read", path);
        if (more == 0) break;
        got += more;
    }
    bytes.resize(got);
    return bytes;
}

}  // namespace Engine
