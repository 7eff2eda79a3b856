#include <benchmark/benchmark.h>

#include "engine/files/Resources.h"
#include "game/data/GlobalData.h"
#include "game/rules/CarDataExtensions.h"

using namespace Game;

namespace {

// The rating of 100 cars with six cards each, nothing remembered. Reach: under 2 ms.
void RateHundredCars(benchmark::State& state) {
    Resources::SetRoots({SOURCE_FOLDER "/content", ASSETS_FOLDER});
    GlobalData::LoadConfigurations(true);
    GlobalData::UserProfile = New<UserData>();
    const auto& configuration = *GlobalData::Configurations;
    for (const auto& card : configuration.CarUpgradeCards)
        Profile().CarUpgradeCards.push_back(New<CarCardData>(CarCardDataBase{.Id = card->id, .Level = 1}));
    List<Ptr<CarData>> cars;
    for (int i = 0; i < 100; ++i) {
        cars.push_back(New<CarData>());
        cars.back()->Model = configuration.Cars[i % configuration.Cars.size()]->id;
        cars.back()->Stars = 1;
        for (int slot = 0; slot < 6; ++slot)
            cars.back()->UpgradeCards[slot] =
                configuration.CarUpgradeCards[(i * 6 + slot) % configuration.CarUpgradeCards.size()]->id;
    }
    int64_t sum = 0;
    for (auto _ : state)
        for (const auto& car : cars) sum += CarDataExtensions::GetCog(car, true);
    state.counters["rating"] = static_cast<double>(sum / 100 / static_cast<int64_t>(state.iterations()));
}
BENCHMARK(RateHundredCars)->Unit(benchmark::kMillisecond);

}  // namespace
