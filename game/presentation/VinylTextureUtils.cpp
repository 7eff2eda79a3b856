#include "game/presentation/VinylTextureUtils.h"

#include <algorithm>
#include <filesystem>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/TextTools.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/Material.h"
#include "engine/draw/RenderTexture.h"
#include "engine/files/SafeFile.h"
#include "game/data/CarData.h"
#include "game/data/Config.h"
#include "game/data/GlobalSettings.h"
#include "game/presentation/CarVinyl.h"

namespace Game::VinylTextureUtils {

std::string GetVinylCacheUri(VinylTargetType target, const std::string& model) {
    auto fits = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    };
    if (!std::ranges::all_of(model, fits)) throw Engine::FormatError("\"" + model + "\" is no car model");
    return GlobalSettings::PATH_CACHE_VISUAL + Config::VINYL_TEXTURE_PREFIX + ToLower(Engine::EnumToText(target)) +
           "_" + model;
}

const Ptr<Texture>& ClearTexture() {
    static const Ptr<Texture> clear = Engine::New<Texture>(4, 4);
    return clear;
}

Ptr<Texture> MergeAllVinyls(const std::vector<Ptr<CarVinyl>>& vinyls, Engine::Color baseColor,
                            float scaleBakeResolution) {
    constexpr float FullSize = 1024;
    if (vinyls.empty()) return ClearTexture();
    int size = static_cast<int>(FullSize * scaleBakeResolution);
    Ptr<Engine::RenderTexture> baked = Engine::RenderTexture::Temporary(size, size, 4);
    baseColor.a = 0;
    baked->Clear(baseColor);
    Engine::Material merge("Custom/Utils/MergeTextureColor");
    for (auto& vinyl : vinyls) {
        if (!vinyl->Texture()) continue;
        merge.Set("_MainTex", vinyl->Texture());
        merge.Set("_Color", vinyl->Colour());
        merge.Set("_RotateMatrix", vinyl->GetMatrix());
        Engine::Target into(*baked);
        Engine::FullScreen::Draw(merge);
    }
    Ptr<Texture> picture = baked->ReadBack();
    picture->wrap = Engine::Wrap::Clamp;
    picture->anisotropy = 4;
    picture->Apply();
    return picture;
}

void CacheTexture(const CarData& car, VinylTargetType target, Texture& texture) {
    std::filesystem::create_directories(GlobalSettings::PATH_CACHE_VISUAL);
    Engine::Log::Info("<color=orange>Write (update) vinyl texture to cache. Model: " + car.Model + "</color>");
    Engine::WriteSafely(GetVinylCacheUri(target, car.Model), Engine::Png::Encode(texture));
}

Ptr<Texture> GetCachedTexture(const CarData& car, VinylTargetType target) {
    std::string file = GetVinylCacheUri(target, car.Model);
    try {
        auto bytes = Engine::ReadWhole(file);
        if (!bytes) return nullptr;
        Ptr<Texture> texture = Engine::Png::Decode(*bytes, file);
        texture->wrap = Engine::Wrap::Clamp;
        Engine::Log::Info("<color=green>Read vinyl texture from cache. Model: " + car.Model + "</color>");
        return texture;
    } catch (const std::exception& error) {
        Engine::Log::Warning(std::string("the vinyls are baked anew: ") + error.what());
        return nullptr;
    }
}

void ClearCachedTexture(const CarData& car, VinylTargetType target) {
    std::filesystem::remove(GetVinylCacheUri(target, car.Model));
}

}  // namespace Game::VinylTextureUtils
