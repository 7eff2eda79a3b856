#include "game/presentation/KeptPictures.h"

#include <algorithm>
#include <filesystem>
#include <fstream>

#include "engine/core/Log.h"
#include "engine/files/SafeFile.h"
#include "game/data/GlobalSettings.h"
#include "game/frame/HashMD5.h"
#include "game/rules/CarDataExtensions.h"

namespace Game::KeptPictures {

namespace {

constexpr size_t HashLength = 32;

// With nothing but a hash behind the name: "b_m5" isn't "b".
bool IsOf(const std::string& file, const std::string& name) {
    auto isHex = [](char c) { return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'f'); };
    return file.size() == name.size() + 1 + HashLength && file.starts_with(name + "_") &&
           std::all_of(file.end() - HashLength, file.end(), isHex);
}

void Write(const std::string& file, const std::string& bytes) {
    std::ofstream out(file, std::ios::binary);
    out << bytes;
    out.close();
    if (out) return;
    std::error_code ignored;
    std::filesystem::remove(file, ignored);
    Log::Warning("A picture of a car can't be kept: " + file);
}

}  // namespace

std::string LookOf(const CarData& car) {
    // Raise it when cars, the studio or stickers look otherwise: players' kept pictures are made anew then.
    constexpr const char* version = "7";
    return HashMD5::Md5Sum(version + CarDataExtensions::GetVisualsMD5Hash(car));
}

std::string FileOf(const std::string& name, const std::string& look) {
    return GlobalSettings::PATH_CACHE_VISUAL + name + "_" + look;
}

bool Has(const std::string& name, const std::string& look) {
    std::error_code ignored;
    return std::filesystem::exists(FileOf(name, look), ignored);
}

Ptr<Texture> Find(const std::string& name, const std::string& look) {
    try {
        auto bytes = ReadWhole(FileOf(name, look));
        return bytes ? Png::Decode(*bytes, name) : nullptr;
    } catch (const std::exception& error) {
        Log::Warning(std::string("a picture of a car is made anew: ") + error.what());
        return nullptr;
    }
}

void Keep(const std::string& name, const std::string& look, Texture& picture) {
    Forget(name);
    std::error_code ignored;
    std::filesystem::create_directories(GlobalSettings::PATH_CACHE_VISUAL, ignored);
    Write(FileOf(name, look), Png::Encode(picture));
}

void Forget(const std::string& name) {
    std::error_code ignored;
    std::vector<std::filesystem::path> old;
    for (auto& entry : std::filesystem::directory_iterator(GlobalSettings::PATH_CACHE_VISUAL, ignored))
        if (IsOf(entry.path().filename().string(), name)) old.push_back(entry.path());
    for (auto& file : old) std::filesystem::remove(file, ignored);
}

}  // namespace Game::KeptPictures
