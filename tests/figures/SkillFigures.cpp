#include <cstdio>

#include "engine/core/Random.h"
#include "game/car/PlayerCarControl.h"
#include "game/data/GlobalData.h"
#include "game/rules/RaceBooking.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

void DriftInBends(RaceController& race) {
    CarControl& me = *race.PlayerCar()->controlComp;
    if (me.CanDrift() && !me.isDrifting) Drift(me, me.CanDriftRight);
}
// As if he had driven the first race and street races, and won three of four.
void Tune(NewPlayer& player, int races) {
    for (int i = 0; i < races; ++i) {
        auto race = i == 0 ? RaceGenerators::GenerateRaceTutorial(UserProfileExtensions::GetActiveCar(User()))
                           : SeriesRace(RaceOrigin::CrowdRaces, 0);
        RaceBooking::Book(*race, {.isWon = i % 4 != 3, .isFinished = true, .seconds = 45});
        player.TendGarage();
    }
}

}  // namespace

void PrintSkills(int runs) {
    constexpr int Races = 8, Streaks = 7;  // drag races open after so many
    struct {
        const char* name;
        RaceOrigin series;
        Driver (*driver)();
        int won[Streaks] = {};
        float margin[Streaks] = {};
    } players[] = {{"drag, shifts", RaceOrigin::DragRacers, [] { return Driver(Shift); }},
                   {"drag, tyres, nitro", RaceOrigin::DragRacers, ShiftWell},
                   {"drift, in bends", RaceOrigin::DriftTrains, [] { return Driver(DriftInBends); }},
                   {"drift, swings", RaceOrigin::DriftTrains, [] { return Driver(Swing); }}};
    if (runs == 0) runs = 3;
    for (int i = 0; i < runs; ++i) {
        NewPlayer player;
        Random::Seed(static_cast<unsigned>(Seed + i));
        Tune(player, Races);
        for (auto& row : players)
            for (int wins = 0; wins < Streaks; ++wins) {
                auto race = SeriesRace(row.series, wins);
                race->StartMinigame = false;
                Result result = Drive(race, row.driver());
                row.won[wins] += result.isWon;
                row.margin[wins] += result.margin / static_cast<float>(runs);
            }
    }
    for (auto& row : players)
        for (int wins = 0; wins < Streaks; ++wins)
            std::printf("  %-20s %d wins: %d of %d won, %+.1f s\n", row.name, wins, row.won[wins], runs,
                        row.margin[wins]);
}

}  // namespace Figures
