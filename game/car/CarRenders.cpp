#include "game/car/CarRenders.h"
#include "game/car/PrerenderCarPlaceController.h"
#include "game/data/Config.h"
#include "game/data/Configurations.h"
#include "game/frame/CacheManager.h"
#include "game/frame/Colors.h"
#include "game/frame/HashMD5.h"
#include "game/frame/TextureUtils.h"
#include "game/presentation/KeptPictures.h"
#include "game/presentation/VinylTextureUtils.h"
#include "game/rules/CarContextManager.h"

#include <algorithm>
#include <filesystem>

// The small pictures of cars. They follow the car's id and its look, so a changed car gets a new one by itself.
namespace Game::CarRenders {

namespace {

using KeptPictures::LookOf;

std::string NameOf(const CarData& car) {
    return Config::CAR_RENDER_PREFIX + HashMD5::Md5Sum(Config::CAR_RENDER_PREFIX + car.Id);
}
std::string KeyOf(const CarData& car) { return NameOf(car) + "_" + LookOf(car); }
Ptr<Texture> Plain(Color color) { return TextureUtils::CreateTexture(4, 4, color); }

Ptr<Texture> Render(const Ptr<CarData>& car) {
    if (!PrerenderCarPlaceController::IsInstantiated()) return nullptr;  // no scene with a studio is loaded
    return PrerenderCarPlaceController::Instance()->CreateCarRender(car, TextureResolution::_256);
}

}  // namespace

void BakeCarRender(const Ptr<CarData>& car) {
    Ptr<Texture> picture = car ? Render(car) : nullptr;
    if (!picture) return;
    CacheManager::AddObject(KeyOf(*car), picture);
    KeptPictures::Keep(NameOf(*car), LookOf(*car), *picture);
}

Ptr<Texture> GetCarRender(const Ptr<CarData>& car) {
    if (!car) return Plain(Colors::orange);
    std::string key = KeyOf(*car);
    if (!CacheManager::ContainsKey(key)) {
        if (Ptr<Texture> kept = KeptPictures::Find(NameOf(*car), LookOf(*car)))
            CacheManager::AddObject(key, kept);
        else
            BakeCarRender(car);
    }
    Ptr<Texture> picture = CacheManager::GetObject<Texture>(key);
    return picture ? picture : Plain(Colors::magenta);
}

Ptr<Texture> GetCarRenderNotCached(const Ptr<CarData>& car) {
    if (!car) return Plain(Colors::orange);
    Ptr<Texture> picture = Render(car);
    return picture ? picture : Plain(Colors::magenta);
}

bool HasCarRender(const CarData& car) {
    return CacheManager::ContainsKey(KeyOf(car)) || KeptPictures::Has(NameOf(car), LookOf(car));
}

bool IsCarImagesAvailable() {
    auto* all = CarContextManager::Instance();
    if (all->cars.empty()) all->CreateListCars();
    auto claimed = First(all->cars, [](auto& car) { return car.IsClaimed; });
    return !claimed || HasCarRender(*claimed->GetCarData());
}

bool AvailableOnDriveVynils(VinylTargetType type, const CarData& carData) {
    return std::filesystem::exists(VinylTextureUtils::GetVinylCacheUri(type, carData));
}

bool IsPainted(const CarData& carData) {
    return std::ranges::all_of(carData.Vinyls,
                               [&](auto& vinyl) { return AvailableOnDriveVynils(vinyl->TargetType, carData); });
}

}  // namespace Game::CarRenders
