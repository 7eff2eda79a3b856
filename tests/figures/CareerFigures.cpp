#include <algorithm>
#include <cmath>
#include <cstdio>
#include <map>
#include <string>

#include "engine/core/Random.h"
#include "game/car/PlayerCarControl.h"
#include "game/data/GlobalData.h"
#include "game/rules/CarDataExtensions.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/SeriesUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Life.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

constexpr RaceOrigin Driven[] = {RaceOrigin::CrowdRaces, RaceOrigin::TimeTrials, RaceOrigin::GhostRaces,
                                 RaceOrigin::DragNRace};

struct Tally {
    int races = 0, won = 0, close = 0;
    float margins = 0, ratings = 0;
    void Add(const Result& run, int rating) {
        constexpr float Least = 0.3f, Most = 3;  // seconds
        ++races, won += run.isWon;
        close += std::abs(run.margin) >= Least && std::abs(run.margin) <= Most;
        margins += run.margin, ratings += static_cast<float>(rating);
    }
    void Print(const std::string& what) const {
        auto n = static_cast<float>(std::max(races, 1));
        std::printf("  %-22s %3d of %3d won (%2.0f %%), %+.1f s, %2.0f %% by 0.3 to 3 s, rating %3.0f\n", what.c_str(),
                    won, races, 100 * static_cast<float>(won) / n, margins / n, 100 * static_cast<float>(close) / n,
                    ratings / n);
    }
};

// Street races, and every other time one of the kinds that are open.
RaceOrigin Choose(int race) {
    RaceOrigin other = Driven[race / 2 % 4];
    return race % 2 && UserProfileExtensions::IsRaceUnlocked(User(), other) ? other : RaceOrigin::CrowdRaces;
}

struct Learner {
    const char* name;
    float dozes;  // share of a race in which he does next to nothing
    bool takesPrizes;
};
constexpr Learner Learners[] = {
    {"driven well", 0, true},
    {"dozing a quarter of the time", 0.25f, true},
    {"dozing a third of the time, with all prizes left in the hub", 0.33f, false},
};

void Live(const Learner& learner, std::map<std::string, Tally>& tallies) {
    constexpr int Races = 25, Block = 5;
    NewPlayer player;
    player.takesPrizes = learner.takesPrizes;
    for (int race = 1; race <= Races; ++race) {
        Ptr<CarData> car = UserProfileExtensions::GetActiveCar(User());
        RaceOrigin series = race == 1 ? RaceOrigin::CrowdRaces : Choose(race);
        SeriesProgressData& progress = *SeriesUtils::GetProgress(series);
        SeriesUtils::Validate(progress);
        progress.ResetWins = true;
        int streak = progress.Wins;
        auto description = race == 1 ? RaceGenerators::GenerateRaceTutorial(car) : SeriesRace(series, streak);
        Result run = Drive(description, race == 1 ? Driver(ObeyHints) : Drowsy(*description, learner.dozes));
        int rating = CarDataExtensions::GetCog(car);
        int block = (race - 1) / Block * Block;
        char name[40];
        std::snprintf(name, sizeof name, "races %2d to %2d", block + 1, block + Block);
        for (const std::string& part : {std::string(name), "series " + EnumToText(series),
                                        "streak of " + std::to_string(streak), std::string("whole")})
            tallies[part].Add(run, rating);
        player.TendGarage();
    }
}

}  // namespace

// The first races of new players, each driven to its end, with all that they win and lose on the way.
void PrintCareer(int players) {
    if (!players) players = 4;
    for (auto& learner : Learners) {
        std::printf("  %s:\n", learner.name);
        std::map<std::string, Tally> tallies;
        for (int i = 0; i < players; ++i) {
            Random::Seed(static_cast<unsigned>(Seed + i));
            Live(learner, tallies);
        }
        for (auto& [name, tally] : tallies) tally.Print(name);
    }
}

}  // namespace Figures
