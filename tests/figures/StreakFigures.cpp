#include <algorithm>
#include <cstdio>
#include <map>

#include "engine/core/Caches.h"
#include "engine/core/Random.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Life.h"

using namespace Engine;

namespace Figures {

namespace {

constexpr int Streaks = 8, Stretch = 10, Few = 2;

// One kind of race, in the order in which players meet it.
struct Course {
    int races[Streaks + 1] = {}, won[Streaks + 1] = {};  // the last one: all
    int windows = 0, poor = 0, perfect = 0;              // of so many in a row
    int longestLost = 0, longestWon = 0;

    void Add(const std::vector<DrivenRace>& life) {
        int lost = 0, inARow = 0;
        for (size_t i = 0; i < life.size(); ++i) {
            const bool isWon = life[i].isWon;
            const int streak = std::min(life[i].wins, Streaks - 1);
            for (int sum : {streak, Streaks}) ++races[sum], won[sum] += isWon;
            lost = isWon ? 0 : lost + 1, inARow = isWon ? inARow + 1 : 0;
            longestLost = std::max(longestLost, lost), longestWon = std::max(longestWon, inARow);
            if (i + Stretch > life.size()) continue;
            const auto first = life.begin() + static_cast<std::ptrdiff_t>(i);
            const auto good = std::count_if(first, first + Stretch, [](auto& race) { return race.isWon; });
            ++windows, poor += good <= Few, perfect += good == Stretch;
        }
    }
};

float Percent(int part, int all) { return 100 * static_cast<float>(part) / static_cast<float>(std::max(all, 1)); }

}  // namespace

// Averages hide a race that nobody wins after three others, one that nobody loses, and long runs of defeats. So whole
// lives are driven, race by race.
void PrintStreaks(int lives) {
    static constexpr struct {
        Habits habits;
        int days;
    } Players[] = {{{"eager", 3, 10, true, 0, false}, 16},
                   {{"casual", 1, 10, true, 0.25f, false}, 49},
                   {{"thrifty", 2, 9, false, 0, false}, 35},
                   {{"street", 2, 10, false, 0, true}, 30},
                   {{"touches nothing", 1, 10, false, 1, true}, 15},
                   {{.name = "only steers",
                     .sessions = 2,
                     .races = 10,
                     .spendsGold = false,
                     .dozes = 0,
                     .onlyStreetRaces = true,
                     .onlySteers = true},
                    6}};
    Caches::KeepAll(true);
    std::map<std::string, Course> courses;
    for (int i = 0; i < std::max(lives, 1); ++i)
        for (auto& [habits, days] : Players) {
            Random::Seed(static_cast<unsigned>(Seed + i));
            Life life(habits);
            for (int day = 0; day < days; ++day) life.Live(true);
            std::map<std::string, std::vector<DrivenRace>> kinds;
            const bool isOwnRow = habits.dozes == 1 || habits.onlySteers;
            for (auto& race : life.driven) kinds[isOwnRow ? habits.name : race.forecast.kind].push_back(race);
            for (auto& [kind, driven] : kinds) courses[kind].Add(driven);
        }
    std::printf("  %% won after       ");
    for (int wins = 0; wins < Streaks; ++wins) std::printf("%5d", wins);
    std::printf("  all  wins in a row; of %d races at most %d won, all won, %%; longest run lost, won\n", Stretch, Few);
    for (auto& [kind, course] : courses) {
        std::printf("  %-18s", kind.c_str());
        for (int wins = 0; wins <= Streaks; ++wins) std::printf("%5.0f", Percent(course.won[wins], course.races[wins]));
        std::printf("%8.1f%7.1f%7d%5d\n", Percent(course.poor, course.windows), Percent(course.perfect, course.windows),
                    course.longestLost, course.longestWon);
    }
}

}  // namespace Figures
