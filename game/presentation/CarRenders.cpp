#include "game/presentation/CarRenders.h"
#include "engine/core/Errors.h"
#include "engine/files/SafeFile.h"
#include "game/data/Configurations.h"
#include "game/data/GlobalSettings.h"
#include "game/frame/CacheManager.h"
#include "game/frame/Colors.h"
#include "game/frame/Console.h"
#include "game/frame/HashMD5.h"
#include "game/frame/TextureUtils.h"
#include "game/presentation/PrerenderCarPlaceController.h"
#include "game/presentation/VinylTextureUtils.h"
#include "game/rules/CarContextManager.h"

#include <algorithm>
#include <filesystem>

// The small pictures of cars. They follow the car's id and are made once; whoever changes its look bakes it anew.
namespace Game::CarUtils {

namespace {

std::string NameOf(const CarData& car) { return "c_rend_" + HashMD5::Md5Sum("c_rend_" + car.Id); }
std::string FileOf(const CarData& car) { return GlobalSettings::PATH_CACHE_VISUAL + NameOf(car); }
Ptr<Texture> Plain(Color color) { return TextureUtils::CreateTexture(4, 4, color); }

Ptr<Texture> Render(const Ptr<CarData>& car) {
    if (!PrerenderCarPlaceController::IsInstantiated()) return nullptr;  // no scene with a studio is loaded
    return PrerenderCarPlaceController::Instance()->CreateCarRender(car, TextureResolution::_256);
}

// What the file holds; none when there is none, or one that can't be read.
Ptr<Texture> Read(const CarData& car) {
    try {
        auto bytes = ReadWhole(FileOf(car));
        return bytes ? Png::Decode(*bytes, NameOf(car)) : nullptr;
    } catch (const ResourceError& error) {
        Console::Warning(error.what());
        return nullptr;
    }
}

}  // namespace

void BakeCarRender(const Ptr<CarData>& car) {
    Ptr<Texture> picture = car ? Render(car) : nullptr;
    if (!picture) return;
    CacheManager::AddObject(NameOf(*car), picture);
    std::filesystem::create_directories(GlobalSettings::PATH_CACHE_VISUAL);
    WriteSafely(FileOf(*car), Png::Encode(*picture));
}

Ptr<Texture> GetCarRender(const Ptr<CarData>& car) {
    if (!car) return Plain(Colors::orange);
    std::string name = NameOf(*car);
    if (!CacheManager::ContainsKey(name)) {
        if (Ptr<Texture> kept = Read(*car))
            CacheManager::AddObject(name, kept);
        else
            BakeCarRender(car);
    }
    Ptr<Texture> picture = CacheManager::GetObject<Texture>(name);
    return picture ? picture : Plain(Colors::magenta);
}

Ptr<Texture> GetCarRenderNotCached(const Ptr<CarData>& car) {
    if (!car) return Plain(Colors::orange);
    Ptr<Texture> picture = Render(car);
    return picture ? picture : Plain(Colors::magenta);
}

bool IsCarImagesAvailable() {
    auto* all = CarContextManager::Instance();
    if (all->cars.empty()) all->CreateListCars();
    auto claimed = First(all->cars, [](auto& car) { return car.IsClaimed; });
    if (!claimed) return true;
    Ptr<CarData> car = claimed->GetCarData();
    return CacheManager::ContainsKey(NameOf(*car)) || std::filesystem::exists(FileOf(*car));
}

bool AvailableOnDriveVynils(VinylTargetType type, const CarData& carData) {
    return std::filesystem::exists(VinylTextureUtils::GetVinylCacheUri(type, carData.Model));
}

bool IsPainted(const CarData& carData) {
    return std::ranges::all_of(carData.Vinyls,
                               [&](auto& vinyl) { return AvailableOnDriveVynils(vinyl->TargetType, carData); });
}

}  // namespace Game::CarUtils
