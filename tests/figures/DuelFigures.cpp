#include <algorithm>
#include <cstdio>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/EntryRules.h"
#include "game/rules/PvpUtils.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UpgradeRules.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Life.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

struct Score {
    int races = 0, won = 0;
    void Add(bool isWon) { ++races, won += isWon; }
    void Print(const std::string& name) const { std::printf("  %s %d/%d", name.c_str(), won, races); }
};

struct Racer {
    const char* name;
    std::function<Driver(const RaceData&)> drive;
    Score all;
    std::map<std::string, Score> by;  // kind, wins in a row, cards
    int row = 0;                      // wins
    float minutes = 0;
    std::map<std::string, int> earned;
};

std::vector<Racer> MakeRacers() {
    return {{"drives well", [](auto& race) { return Drowsy(race, 0); }},
            {"dozes half of the time", [](auto& race) { return Drowsy(race, 0.5f); }},
            {"touches nothing", [](auto&) { return Driver(Idle); }}};
}

// One of those that are offered, in the car that the dialog proposes; each third time without cards.
void Duel(Racer& racer, bool isBare) {
    constexpr float Between = 0.4f;  // minutes, until the next one begins
    Profile().PvpWins = racer.row;
    PvpUtils::MakeOffer();
    Ptr<PvpSlot> slot = Profile().PvpSlots[Random::Range(0, 3)];
    Profile().PvpLastSlot = slot;
    auto car = New<CarData>(*UserProfileExtensions::GetCar(User(), slot->carData->Model));
    car->UpgradeCards = isBare ? List<std::string>(Entry::Slots) : Entry::BestCards(PvpUtils::RulesOf(*slot), *car);
    CarDataExtensions::ClearCogCache(*car);
    UpgradeRules::Choose(car->Model);
    auto race = RaceGenerators::GeneratePvpRace(*slot, car);
    race->StartMinigame = false;
    Result result = DriveAlone(race, racer.drive(*race));
    racer.all.Add(result.isWon);
    racer.by[slot->raceType].Add(result.isWon);
    racer.by[std::to_string(std::min(racer.row, 6)) + " in a row"].Add(result.isWon);
    racer.by[isBare ? "bare" : "cards"].Add(result.isWon);
    racer.row = result.isWon ? racer.row + 1 : 0;
    racer.minutes += result.seconds / 60 + Between;
    racer.earned[slot->rate.Id] += result.isWon ? slot->rate.Amount : -slot->rate.Amount;
}

}  // namespace

// In chains of wins as they come, with what a thrifty player owns after so many days.
void PrintDuels(int runs) {
    if (!runs) runs = 30;
    Random::Seed(static_cast<unsigned>(Seed));
    const Habits thrifty{"thrifty", 2, 9, false, 0, false};
    Life life(thrifty);
    std::vector<Racer> racers = MakeRacers();
    int day = 0;
    for (int until : {0, 4, 14, 28, 42, 56}) {
        for (; day < until; ++day) life.Live();
        std::printf("  after %d days:", day);
        for (Racer& racer : racers) {
            const Score before = racer.all;
            for (int i = 0; i < runs; ++i) Duel(racer, i % 3 == 2);
            Score{racer.all.races - before.races, racer.all.won - before.won}.Print(racer.name);
        }
        std::printf("\n");
        std::fflush(stdout);
    }
    for (Racer& racer : racers) {
        racer.all.Print(racer.name);
        std::printf(", a minute %+.1f gold and %+.0f silver\n   ",
                    static_cast<float>(racer.earned["gold"]) / racer.minutes,
                    static_cast<float>(racer.earned["silver"]) / racer.minutes);
        for (auto& [name, score] : racer.by) score.Print(name);
        std::printf("\n");
    }
}

// Each step in its own car.
void PrintTestDrives(int runs) {
    if (!runs) runs = 5;
    Random::Seed(static_cast<unsigned>(Seed));
    NewPlayer player;
    std::vector<Racer> racers = MakeRacers();
    for (auto& step : List<Ptr<TestDriveConfig>>(GlobalData::Configurations->TestDrive)) {
        std::printf("  %2d %-20s", step->nWin, step->car.c_str());
        for (Racer& racer : racers) {
            Score score;
            for (int i = 0; i < runs; ++i) {
                auto race = RaceGenerators::GenerateRace(step);
                score.Add(DriveAlone(race, racer.drive(*race)).isWon);
            }
            racer.all.races += score.races, racer.all.won += score.won;
            score.Print(racer.name);
        }
        std::printf("\n");
        std::fflush(stdout);
    }
    std::printf("  all                    ");
    for (Racer& racer : racers) racer.all.Print(racer.name);
    std::printf("\n");
}

}  // namespace Figures
