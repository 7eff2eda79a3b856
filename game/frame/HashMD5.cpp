#include "game/frame/HashMD5.h"

#include "engine/files/Crypto.h"
#include "engine/files/SafeFile.h"

namespace Game::HashMD5 {

std::string Md5Sum(const std::string& text) { return Engine::Md5(text); }

std::string Md5FileBase64(const std::string& path) {
    auto content = Engine::ReadWhole(path);
    if (!content) return "";
    std::string digits = Engine::Md5(*content), bytes;
    for (size_t i = 0; i < digits.size(); i += 2)
        bytes += static_cast<char>(std::stoi(digits.substr(i, 2), nullptr, 16));
    return Engine::ToBase64(bytes);
}

}  // namespace Game::HashMD5
