#include "game/rules/NicknameGenerator.h"

#include <algorithm>
#include <array>
#include <cctype>

#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/frame/Extensions.h"
#include "game/frame/MarkovNameGenerator.h"

namespace Game {

namespace {

constexpr std::array symmetricPrefAndEnd = {"_", "xXx", "xxx", "-", "-1-", "-i-", "==", "zzz", "=", "#", "."};
constexpr std::array prefix = {"pro-", "Pro", "Super", "i-", "I_AM_"};
constexpr std::array ending = {"777", "-X", "2000", "-TM", "-Z"};
constexpr float chanceBigSmallLiteral = 0.1f, chanceBigFirstAndEnd = 0.25f, chanceBigTwoLiterals = 0.1f;
constexpr float chanceSymmetricDecor = 0.25f, chancePrefix = 0.25f, chanceEnding = 0.25f;

template <size_t N>
std::string OneOf(const std::array<const char*, N>& texts) {
    return texts[static_cast<size_t>(Random::Range(0, static_cast<int>(N)))];
}

// The letters of the first places and, as many, of the last ones.
void CapitalizeEnds(std::string& name, size_t count) {
    for (size_t i = 0; i < name.size(); ++i)
        if (i < count || i + count >= name.size())
            name[i] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[i])));
}

}  // namespace

std::string NicknameGenerator::GenerateNickname() {
    static MarkovNameGenerator generator = MarkovNameGenerator::CreateDefault();
    return ToDecorateNickname(generator.GetNextName());
}

std::string NicknameGenerator::GenerateFlag() {
    List<std::string> flags;
    for (auto& avatar : GlobalData::Configurations->Avatars)
        if (avatar->group == AvatarConfig::FLAG_GROUP &&
            std::ranges::count(AvatarConfig::ALLOWED_BOTS_FLAGS, avatar->name) > 0)
            flags.push_back(avatar->name);
    return Extensions::GetRandom(flags);
}

std::string NicknameGenerator::DecorateName(std::string name) {
    float chance = Random::Range(0.f, 1.f);
    if (chance <= chanceBigSmallLiteral) {
        for (size_t i = 0; i < name.size(); i += 2)
            name[i] = static_cast<char>(std::toupper(static_cast<unsigned char>(name[i])));
    } else if (chance <= chanceBigSmallLiteral + chanceBigFirstAndEnd)
        CapitalizeEnds(name, 1);
    else if (chance <= chanceBigSmallLiteral + chanceBigFirstAndEnd + chanceBigTwoLiterals)
        CapitalizeEnds(name, 2);
    return name;
}

std::string NicknameGenerator::DecorateAdditional(const std::string& name) {
    float chance = Random::Range(0.f, 1.f);
    if (chance <= chanceSymmetricDecor) {
        std::string decor = OneOf(symmetricPrefAndEnd);
        return decor + name + decor;
    }
    if (chance <= chanceSymmetricDecor + chancePrefix) return OneOf(prefix) + name;
    if (chance <= chanceSymmetricDecor + chancePrefix + chanceEnding) return name + OneOf(ending);
    return name;
}

}  // namespace Game
