#include "game/presentation/VinylTextureUtils.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "game/data/Config.h"
#include "game/data/GlobalSettings.h"
#include "game/data/TextTools.h"

namespace Game::VinylTextureUtils {

std::string GetVinylCacheUri(VinylTargetType target, const std::string& model) {
    auto fits = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    };
    if (!std::ranges::all_of(model, fits)) throw Engine::FormatError("\"" + model + "\" is no car model");
    return GlobalSettings::PATH_CACHE_VISUAL + Config::VINYL_TEXTURE_PREFIX + ToLower(Engine::EnumToText(target)) +
           "_" + model;
}

const Engine::Ptr<Engine::Texture>& ClearTexture() {
    static const Engine::Ptr<Engine::Texture> clear = Engine::New<Engine::Texture>(4, 4);
    return clear;
}

}  // namespace Game::VinylTextureUtils
