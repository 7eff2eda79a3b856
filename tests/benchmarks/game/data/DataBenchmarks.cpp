#include <benchmark/benchmark.h>

#include "engine/files/Resources.h"
#include "game/data/GlobalData.h"
#include "game/data/ProfileFiles.h"

using namespace Game;

namespace {

void UseShippedFiles() { Resources::SetRoots({SOURCE_FOLDER "/content", ASSETS_FOLDER}); }

// Reach: under 50 ms.
void LoadConfiguration(benchmark::State& state) {
    UseShippedFiles();
    for (auto _ : state) GlobalData::LoadConfigurations(true);
}
BENCHMARK(LoadConfiguration)->Unit(benchmark::kMillisecond);

// What a save costs the frame, for a player who has everything. Reach: under 2 ms.
void SaveOnMainThread(benchmark::State& state) {
    UseShippedFiles();
    GlobalData::LoadConfigurations(true);
    UserData user;
    ProfileData& profile = *user.UserProfileData;
    for (auto& resource : GlobalData::Configurations->Resources) profile.Resources[resource->id] = 1000;
    for (auto& card : GlobalData::Configurations->CarUpgradeCards) {
        auto owned = New<CarCardData>(CarCardDataBase{.Id = card->id, .Level = 5});
        for (auto& car : GlobalData::Configurations->Cars) owned->CarModels.push_back(car->id);
        profile.CarUpgradeCards.push_back(owned);
    }
    for (int i = 0; i < 40; ++i) {
        auto car = New<CarData>();
        for (int part = 0; part < 15; ++part)
            car->ExternalParts.push_back(New<ExternalPartData>("rim_003", ExternalPartType::disk));
        for (int paint = 0; paint < 6; ++paint)
            car->Materials.push_back(
                New<MaterialData>(MaterialType::body, PaintType::Metallic, List<std::string>{"White"}));
        for (int vinyl = 0; vinyl < 10; ++vinyl) car->Vinyls.push_back(New<VinylItem>());
        user.Cars.push_back(car);
    }
    size_t size = 0;
    for (auto _ : state) size = ProfileFiles::ToText(user).size();
    state.counters["bytes"] = static_cast<double>(size);
}
BENCHMARK(SaveOnMainThread)->Unit(benchmark::kMillisecond);

}  // namespace
