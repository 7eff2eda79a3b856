#include "game/frame/MD5HashGenerator.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Json.h"
#include "engine/files/Crypto.h"
#include "game/frame/Console.h"

namespace Game::MD5HashGenerator {

std::string GenerateKey(Engine::ValueRef value) {
    if (!value) throw Engine::NoneError("Null as parameter is not allowed");
    try {
        std::string digits = Engine::Md5(Engine::ToJson(value));
        std::transform(digits.begin(), digits.end(), digits.begin(), [](unsigned char c) { return std::toupper(c); });
        return digits;
    } catch (const std::exception& error) {
        Console::Error(std::string("Error occured during serialization. Message: ") + error.what());
        Console::Error(std::string("Hash has not been generated. ") + error.what());
        return "";
    }
}

}  // namespace Game::MD5HashGenerator
