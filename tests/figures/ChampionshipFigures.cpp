#include <cstdio>

#include "game/data/GlobalData.h"
#include "game/online/BoardCrowd.h"
#include "game/rules/CarBuilding.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/Championships.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/EntryRules.h"
#include "game/rules/UpgradeRules.h"
#include "tests/figures/Figures.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

// Shifts when the needle is in the green, too.
Driver Champion() {
    return [drive = GoodDriver()](RaceController& race) {
        drive(race);
        Shift(race);
    };
}

}  // namespace

// Each championship in the first car that may enter, as it comes from the maker.
void PrintChampionships(int) {
    NewPlayer player;
    for (auto& championship : List<Ptr<ChampionshipConfig>>(GlobalData::Configurations->Championship)) {
        EntryRules rules = Entry::Of(*championship);
        auto model = First(GlobalData::Configurations->Cars, [&](auto& car) { return Entry::AllowsModel(rules, car); });
        if (!model) continue;
        auto& cars = User().Cars;
        auto car = First(cars, [&](auto& own) { return own.Model == model->id; });
        if (!car) cars.push_back(car = CarBuilding::ToCarData(*model));
        UpgradeRules::Choose(model->id);
        int cog = CarDataExtensions::GetCog(car);
        std::printf("  %d %-9s %-11s rating %3d, par %5.1f s:", championship->id, championship->raceType.c_str(),
                    championship->track.c_str(), cog, Championships::ParTime(*championship, cog));
        for (auto& [name, driver] : {std::pair<const char*, Driver>{"idle", Idle}, {"driven well", Champion()}}) {
            Result run = Drive(Championships::MakeRace(*championship, car), driver);
            BoardCrowd crowd =
                BoardCrowd::For(Championships::BoardOf(std::to_string(championship->id), {}), {.carCog = cog});
            int place = 1;
            for (int i = 0; i < BoardCrowd::Size; ++i) place += crowd.Value(i) < run.seconds * 1000;
            std::printf("  %s %5.1f s, place %d", name, run.seconds, place);
        }
        std::printf("\n");
        std::fflush(stdout);
    }
}

}  // namespace Figures
