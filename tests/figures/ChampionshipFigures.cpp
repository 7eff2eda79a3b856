#include <cstdio>
#include <functional>
#include <string>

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

// All cards of a rarity, at this level.
struct CardSet {
    const char* rarity;
    int level;
};
constexpr CardSet Sets[] = {{"none", 0}, {"common", 4}, {"rare", 4}, {"epic", 3}, {"legend", 4}};

void Own(const CardSet& set) {
    Profile().CarUpgradeCards.clear();
    for (auto& config : GlobalData::Configurations->CarUpgradeCards) {
        if (config->rarity != set.rarity) continue;
        auto card = New<CarCardData>();
        card->Id = config->id;
        card->Level = set.level;
        Profile().CarUpgradeCards.push_back(card);
    }
}

float PlaceOf(const ChampionshipConfig& championship, int cog, float seconds) {
    BoardCrowd crowd = BoardCrowd::For(Championships::BoardOf(std::to_string(championship.id), {}), {.carCog = cog});
    int place = 1;
    for (int i = 0; i < BoardCrowd::Size; ++i) place += crowd.Value(i) < seconds * 1000;
    return static_cast<float>(place);
}

}  // namespace

// Each championship in the first car that may enter, without cards and with better and better ones.
void PrintChampionships(int runs) {
    if (!runs) runs = 3;
    NewPlayer player;
    for (auto& championship : List<Ptr<ChampionshipConfig>>(GlobalData::Configurations->Championship)) {
        EntryRules rules = Entry::Of(*championship);
        auto model = First(GlobalData::Configurations->Cars, [&](auto& car) { return Entry::AllowsModel(rules, car); });
        if (!model) continue;
        auto& cars = User().Cars;
        auto own = First(cars, [&](auto& car) { return car.Model == model->id; });
        if (!own) cars.push_back(own = CarBuilding::ToCarData(*model));
        UpgradeRules::Choose(model->id);
        std::printf("  %d %s, %s, %s\n", championship->id, championship->raceType.c_str(), championship->track.c_str(),
                    model->id.c_str());
        auto drive = [&](const char* cards, const char* how, const std::function<Driver()>& driver) {
            auto car = New<CarData>(*own);
            car->UpgradeCards = Entry::BestCards(rules, *own);
            CarDataExtensions::ClearCogCache(*car);
            const int cog = CarDataExtensions::GetCog(*car);
            float seconds = 0, place = 0, share = 1 / static_cast<float>(runs);
            for (int i = 0; i < runs; ++i) {
                Result run = Drive(Championships::MakeRace(*championship, car), driver());
                seconds += share * run.seconds;
                place += share * PlaceOf(*championship, cog, run.seconds);
            }
            std::printf("    cards: %-7s %-11s rating %4d, par %4.1f s: %4.1f s, place %.0f\n", cards, how, cog,
                        Championships::ParTime(*championship, cog), seconds, place);
            std::fflush(stdout);
        };
        for (auto& set : Sets) {
            Own(set);
            if (set.level == 0) drive(set.rarity, "idle", [] { return Driver(Idle); });
            drive(set.rarity, "driven well", Champion);
        }
    }
}

}  // namespace Figures
