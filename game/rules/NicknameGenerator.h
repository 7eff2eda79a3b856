#pragma once

#include <string>

#include "game/Game.h"

namespace Game {

// Names for made-up drivers that look like what players call themselves: "xXxBoroxXx", "Pro-TALUM", "Meriss2000".
class NicknameGenerator {
public:
    static std::string GenerateNickname();
    static std::string GenerateFlag();  // of such a driver: the name of an avatar
    static std::string ToDecorateNickname(const std::string& name) { return DecorateAdditional(DecorateName(name)); }
    static std::string DecorateName(std::string name);               // some letters become capitals
    static std::string DecorateAdditional(const std::string& name);  // something before, behind or around it
};

}  // namespace Game
