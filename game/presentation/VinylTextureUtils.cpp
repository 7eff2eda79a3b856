#include "game/presentation/VinylTextureUtils.h"

#include <algorithm>

#include "engine/core/Errors.h"
#include "engine/core/Log.h"
#include "engine/core/TextTools.h"
#include "engine/draw/FullScreen.h"
#include "engine/draw/Material.h"
#include "engine/draw/RenderTexture.h"
#include "game/data/CarData.h"
#include "game/data/Config.h"
#include "game/presentation/CarVinyl.h"
#include "game/presentation/KeptPictures.h"

namespace Game::VinylTextureUtils {

// Models of rivals come from outside.
static std::string NameOf(VinylTargetType target, const std::string& model) {
    auto fits = [](char c) {
        return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '-';
    };
    if (!std::ranges::all_of(model, fits)) throw Engine::FormatError("\"" + model + "\" is no car model");
    return Config::VINYL_TEXTURE_PREFIX + ToLower(Engine::EnumToText(target)) + "_" + model;
}

std::string GetVinylCacheUri(VinylTargetType target, const CarData& car) {
    return KeptPictures::FileOf(NameOf(target, car.Model), KeptPictures::LookOf(car));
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
    // Its room serves the other cars of a race as well.
    Ptr<Engine::RenderTexture> baked =
        Engine::RenderTexture::Temporary(size, size, Engine::RenderTexture::For::Pictures, 4);
    baseColor.a = 0;
    baked->Clear(baseColor);
    Engine::Material merge("Custom/Utils/MergeTextureColor");
    for (auto& vinyl : vinyls) {
        if (!vinyl->Texture()) continue;
        merge.Set("_MainTex", vinyl->Texture());
        merge.Set("_Color", vinyl->Colour());
        merge.Set("_RotateMatrix", vinyl->GetMatrix());
        merge.Set("_IsClamped", vinyl->Texture()->wrap == Engine::Wrap::Clamp ? 1.f : 0.f);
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
    Engine::Log::Info("Write (update) vinyl texture to cache. Model: " + car.Model);
    KeptPictures::Keep(NameOf(target, car.Model), KeptPictures::LookOf(car), texture);
}

Ptr<Texture> GetCachedTexture(const CarData& car, VinylTargetType target) {
    Ptr<Texture> texture = KeptPictures::Find(NameOf(target, car.Model), KeptPictures::LookOf(car));
    if (!texture) return nullptr;
    texture->wrap = Engine::Wrap::Clamp;
    texture->anisotropy = 4;
    Engine::Log::Info("Read vinyl texture from cache. Model: " + car.Model);
    return texture;
}

void ClearCachedTexture(const CarData& car, VinylTargetType target) { KeptPictures::Forget(NameOf(target, car.Model)); }

}  // namespace Game::VinylTextureUtils
