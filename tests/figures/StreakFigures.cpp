#include <cstdio>
#include <iterator>

#include "engine/core/Caches.h"
#include "engine/core/Random.h"
#include "game/data/GlobalData.h"
#include "game/rules/LeagueUtils.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Life.h"

using namespace Engine;
using namespace Game;

namespace Figures {

// The average of a week hides a race that nobody wins after three others, and one that nobody loses. League points
// follow the results, as they always do, so all of it together is won about two times of three. (Drift trains are never
// lost.)
void PrintStreaks(int players) {
    constexpr int Weeks[] = {2, 3, 6, 8}, Streaks = 8, Long = 6;
    constexpr int Settling = 10;  // races, until the points are where driving brings them
    constexpr Habits Thrifty{"", 2, 9, false, 0, false};
    struct {
        const char* name;
        RaceOrigin series;
        int won[Streaks] = {}, wonByIdle = 0;
    } kinds[] = {{"street race", RaceOrigin::CrowdRaces},
                 {"ghost run", RaceOrigin::GhostRaces},
                 {"time trial", RaceOrigin::TimeTrials},
                 {"drag race", RaceOrigin::DragRacers},
                 {"drag and race", RaceOrigin::DragNRace}};
    constexpr int Kinds = std::size(kinds);
    if (!players) players = 20;
    Caches::KeepAll(true);
    for (int i = 0; i < players; ++i) {
        Random::Seed(static_cast<unsigned>(Seed + i));
        Life life(Thrifty);
        for (int day = 0; day < 7 * Weeks[i % std::ssize(Weeks)]; ++day) life.Live();
        Life::Aside([&] {
            for (int turn = 0; turn < Settling + Kinds * Streaks; ++turn) {  // each kind at each streak
                auto& kind = kinds[turn % Kinds];
                auto race = SeriesRace(kind.series, turn % Streaks);
                const bool isWon = DriveAlone(race, BestDriver(*race)).isWon;
                if (turn >= Settling) kind.won[turn % Streaks] += isWon;
                auto league = LeagueUtils::GetCurrentLeague();
                UserProfileExtensions::AddResources(
                    User(), {{"league_rating_points", isWon ? league->ratingWin : league->ratingLoose}});
            }
            for (auto& kind : kinds) kind.wonByIdle += DriveAlone(SeriesRace(kind.series, Long), Idle).isWon;
        });
    }
    std::printf("  %% won after       ");
    for (int wins = 0; wins < Streaks; ++wins) std::printf("%5d", wins);
    std::printf("  wins in a row; by who touches nothing after %d\n", Long);
    for (auto& kind : kinds) {
        std::printf("  %-18s", kind.name);
        for (int won : kind.won) std::printf("%5d", 100 * won / players);
        std::printf("%8d\n", 100 * kind.wonByIdle / players);
    }
}

}  // namespace Figures
