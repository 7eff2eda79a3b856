#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/draw/Camera.h"
#include "engine/scene/Loop.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/TrajectoryController.h"
#include "game/data/GlobalData.h"
#include "game/rules/RaceGenerators.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/figures/Figures.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {
Ptr<CarData> OwnCar() { return UserProfileExtensions::GetActiveCar(User()); }

struct Sum {
    int runs = 0, won = 0, hits = 0, closePasses = 0;
    float margin = 0, least = 1000, most = -1000, seconds = 0, steady = 0, topSpeed = 0;
    void Add(const Result& run) {
        ++runs, won += run.isWon, hits += run.hits, closePasses += run.closePasses;
        margin += run.margin, seconds += run.seconds, steady += run.steadyShare;
        least = std::min(least, run.margin), most = std::max(most, run.margin);
        topSpeed = std::max(topSpeed, run.topSpeed);
    }
    void Print(const char* what) const {
        auto n = static_cast<float>(runs);
        std::printf(
            "  %-28s %2d of %2d won, %+5.1f s (%+.1f to %+.1f), %.1f s, %.1f hits, %.1f close passes, "
            "%3.0f km/h, steady %.0f %%\n",
            what, won, runs, margin / n, least, most, seconds / n, static_cast<float>(hits) / n,
            static_cast<float>(closePasses) / n, topSpeed * 3.6f, steady / n * 100);
        std::fflush(stdout);
    }
};
}  // namespace

void PrintFirstRace(int runs) {
    NewPlayer player;
    for (auto& [name, driver] : {std::pair<const char*, Driver>{"hints obeyed", ObeyHints}}) {
        Sum sum;
        for (int i = 0; i < (runs ? runs : 10); ++i)
            sum.Add(Drive(RaceGenerators::GenerateRaceTutorial(OwnCar()), driver));
        sum.Print(name);
    }
}

namespace {
// Metres on an empty road, so many seconds after GO; with a full bar of nitro on the way.
float Metres(bool withNitro, float seconds, float& largestDrop) {
    auto description = RaceGenerators::GenerateDebugRace("saltmere_1", OwnCar(), {});
    description->StartType = RaceStartType::Moving;
    RaceController& race = Begin(description);
    CarControl& me = *race.PlayerCar()->controlComp;
    float begun = me.trackProgressTime, before = me.Speed();
    bool isUsed = false;
    while (race.TrackTime() < seconds) {
        if (withNitro && !isUsed && race.TrackTime() > seconds / 2) {
            me.GetCarModifier<NitroCarModifier>()->RestoreFull();
            me.ActivateNitro();
            isUsed = true;
        }
        Advance(0.02f);
        largestDrop = std::max(largestDrop, before - me.Speed());
        before = me.Speed();
    }
    return (me.trackProgressTime - begun) * TrajectoryController::Instance()->TrackDistance();
}
}  // namespace

void PrintNitro(int) {
    NewPlayer player;
    float drop = 0, without = Metres(false, 30, drop);
    drop = 0;
    float with = Metres(true, 30, drop);
    std::printf("  a full bar wins %.0f m; largest drop of speed within a frame %.1f km/h\n", with - without,
                drop * 3.6f);
}

void PrintMotion(int seconds) {
    constexpr float UntilSteady = 25;
    NewPlayer player;
    auto description = RaceGenerators::GenerateDebugRace("saltmere_1", OwnCar(), {});
    description->StartType = RaceStartType::Moving;
    const SceneObject &car = Begin(description).PlayerCar()->controlComp->Object(), &eye = Camera::Main()->Object();
    Advance(UntilSteady);
    for (int rate : {30, 60, 144}) {
        struct Way {
            const SceneObject& object;
            Vector3 before = object.Position();
            float least = 1000, most = 0;
            void Measure() {
                float metres = Distance(object.Position(), std::exchange(before, object.Position()));
                least = std::min(least, metres), most = std::max(most, metres);
            }
        } ways[] = {{car}, {eye}};
        for (int picture = 0; picture < rate * (seconds ? seconds : 2); ++picture) {
            Loop::Advance(1 / static_cast<float>(rate));
            for (Way& way : ways) way.Measure();
        }
        std::printf("  %3d pictures a second: car %.3f to %.3f m, camera %.3f to %.3f m\n", rate, ways[0].least,
                    ways[0].most, ways[1].least, ways[1].most);
    }
}

void PrintSeries(int runs) {
    constexpr int AfterTheFirstRace = 100;  // league points
    NewPlayer player;
    UserProfileExtensions::SetResource(Profile(), ResourceIdConstants::LEAGUE_RATING_POINTS, AfterTheFirstRace);
    struct {
        const char* name;
        RaceOrigin origin;
    } const Series[] = {{"street race", RaceOrigin::CrowdRaces},
                        {"time trial", RaceOrigin::TimeTrials},
                        {"ghost run", RaceOrigin::GhostRaces},
                        {"drag and race", RaceOrigin::DragNRace}};
    for (auto& series : Series)
        for (int wins : {0, 6})
            for (bool isGood : {false, true}) {
                Sum sum;
                for (int i = 0; i < (runs ? runs : 3); ++i)
                    sum.Add(Drive(SeriesRace(series.origin, wins), isGood ? GoodDriver() : Driver(Idle)));
                char what[60];
                std::snprintf(what, sizeof what, "%s, %d wins, %s", series.name, wins, isGood ? "good" : "idle");
                sum.Print(what);
            }
}

}  // namespace Figures
