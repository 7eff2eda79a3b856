#include <algorithm>
#include <cmath>
#include <cstdio>
#include <iterator>
#include <map>
#include <utility>

#include "engine/core/Caches.h"
#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "engine/physics/Physics.h"
#include "game/car/PlayerCarControl.h"
#include "game/frame/Layers.h"
#include "tests/figures/Figures.h"
#include "tests/figures/Life.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

constexpr Habits Player{"", 2, 9, false, 0, false};
constexpr int Weeks[] = {1, 4, 8};

// ----------------------------------------------------------------------------------------------------------- drivers

// Holds an arrow far too long, swings from one to the other, drifts anywhere, burns all nitro, and dozes.
Driver BadDriver() {
    return [until = 0.f, side = 0, swing = 0.f, turned = 0.f](RaceController& race) mutable {
        const float now = race.TrackTime();
        CarControl& me = *race.PlayerCar()->controlComp;
        if (now >= until) {
            until = now + Random::Range(0.3f, 5.f);
            side = Random::Range(-1, 2);
            swing = Random::Range(0, 3) == 0 ? Random::Range(0.1f, 1.f) : 0;
            if (Random::Range(0, 3) == 0) Drift(me, Random::Range(0, 2) == 1);
        }
        if (swing > 0 && now >= turned + swing) side = side > 0 ? -1 : 1, turned = now;
        Steer(side);
        Shift(race);
        if (side != 0) me.ActivateNitro();
    };
}

// ---------------------------------------------------------------------------------------------------------- watching

struct Tally {
    int races = 0, players = 0, rivals = 0;  // in how many of them such a car was beyond a wall
    float seconds = 0, farthest = 0;         // of all; metres
    float topSpeed = 0, drop = 0;  // m/s, of the player's car; between two pictures, neither by a hit nor by braking
    float inside = 0, longestInside = 0, shaking = 0, longestShaking = 0;  // seconds, of all cars; and at a stretch
    void Print() const {
        std::printf("%3d races: own car beyond the walls in %2d, rivals in %2d, %5.1f s, up to %5.1f m; ", races,
                    players, rivals, seconds, farthest);
        std::printf("%3.0f km/h at most, up to %4.1f lost at once; ", topSpeed * 3.6f, drop * 3.6f);
        std::printf("inside one another %5.1f s, up to %4.2f s, shaking %5.1f s, up to %4.2f s\n", inside,
                    longestInside, shaking, longestShaking);
    }
};

// Of the car's middle, behind the first wall that stands between it and the middle of the road.
float MetresBeyond(const CarControl& car) {
    Vector3 middle = RaceRun::Current()->Centre()->GetPointAtTime(car.trackProgressTime),
            way = car.MainPosition() - middle;
    way.y = 0;
    auto wall = Physics::Cast(middle + Up, way, Length(way), Layers::TRACK_BORDER.Mask());
    return wall ? Length(way) - wall->distance : 0;
}

// How far two cars reach into one another: the least way that would part them, in metres.
float Depth(const CarControl& one, const CarControl& other) {
    const Vector3 way = other.MainPosition() - one.MainPosition();
    if (Length(way) > 10) return -10;
    float least = 10;
    for (const CarControl* car : {&one, &other})
        for (Vector3 side : {Right, Forward}) {
            const Vector3 axis = car->MainRotation() * side;
            auto reach = [&](const CarControl& of) {
                return std::abs(Dot(of.MainRotation() * Right, axis)) * of.halfWidth +
                       std::abs(Dot(of.MainRotation() * Forward, axis)) * of.car->Size().z / 2;
            };
            least = std::min(least, reach(one) + reach(other) - std::abs(Dot(way, axis)));
        }
    return least;
}

// A car that has touched another one shakes when its way along the lane turns to and fro at least three times, each
// time within a moment.
class Shaking {
public:
    void Touch() { touched = time; }
    void Look(const CarControl& car, Tally& tally) {
        constexpr float Swing = 3, Moment = 0.3f, After = 1;  // degrees, seconds, seconds
        const Vector3 way = car.MainPosition() - std::exchange(place, car.MainPosition());
        time += Time::Delta();
        if (Length(way) < 0.1f || Length(way) > 4) return;  // it stands, or was put there
        const Vector3 onLane = Inverse(car.Trajectory->GetTransformByTime(car.trajectoryTime).rotation) * way;
        const float now = std::atan2(onLane.x, onLane.z) * RadiansToDegrees;
        if ((now - extreme) * side > 0) extreme = now;
        if ((extreme - now) * side < Swing) return;
        extreme = now;
        side = -side;
        turns = time - turned < Moment && time - touched < After ? turns + 1 : 1;
        if (turns == 1) begun = time;
        if (turns >= 3) {
            tally.shaking += time - (turns == 3 ? begun : turned);
            tally.longestShaking = std::max(tally.longestShaking, time - begun);
        }
        turned = time;
    }

private:
    Vector3 place{0};
    float time = 0, extreme = 0, side = 1, turned = -1, begun = 0, touched = -1;
    int turns = 0;
};

class Watcher {
public:
    Watcher(Tally& tally, Driver driver) : tally(tally), driver(std::move(driver)) {}
    ~Watcher() { ++tally.races, tally.players += isPlayerOut, tally.rivals += isRivalOut; }
    void Watch(RaceController& race) {
        CarControl& me = *race.PlayerCar()->controlComp;
        if (!std::exchange(isWatchingSteps, true)) race.StartTask([this, &race] { return WatchSteps(race); });
        Look(me, isPlayerOut);
        for (auto& rival : race.BotCars()) Look(*rival->controlComp, isRivalOut);
        LookAtSpeed(me);
        if (Time::Scale() < 1) ObeyHints(race);  // the first race waits for who does what it asks
        driver(race);
        speed = me.Speed();
    }

private:
    Task<> WatchSteps(RaceController& race) {
        for (; race.Phase() == RacePhase::Go; co_await NextFixedStep()) {
            List<Ptr<Car>> solid = race.CarsList();
            std::erase_if(solid,
                          [](auto& car) { return car->carDefaultSettings.isGhost || !car->sceneObject->IsActive(); });
            for (auto& car : solid) shaking[car.Get()].Look(*car->controlComp, tally);
            for (size_t i = 0; i < solid.size(); ++i)
                for (size_t k = 0; k < i; ++k) LookBetween(*solid[i], *solid[k]);
        }
    }
    void LookBetween(Car& one, Car& other) {
        constexpr float Seen = 0.2f, Touch = -0.1f;  // metres: nobody sees less
        float& seconds = inside[{&one, &other}];
        const float depth = Depth(*one.controlComp, *other.controlComp);
        const bool isInside = depth > Seen;
        if (depth > Touch)
            for (Car* car : {&one, &other}) shaking[car].Touch();
        seconds = isInside ? seconds + Time::Delta() : 0;
        if (isInside) tally.inside += Time::Delta();
        tally.longestInside = std::max(tally.longestInside, seconds);
    }
    void LookAtSpeed(const CarControl& me) {
        constexpr double Struck = 0.1;  // seconds
        const float braking = me.isBreak ? me.maxBreaking : 0,
                    most = std::max(braking, std::exchange(brakingBefore, braking));
        const float drop = speed - me.Speed() - most * Time::Delta();
        if (Time::Game() - me.lastSlowingHit > Struck) tally.drop = std::max(tally.drop, drop);
        tally.topSpeed = std::max(tally.topSpeed, me.Speed());
    }
    void Look(const CarControl& car, bool& isOut) {
        const float metres = car.Object().IsActive() ? MetresBeyond(car) : 0;
        if (metres <= 0) return;
        isOut = true;
        tally.seconds += Time::Delta();
        tally.farthest = std::max(tally.farthest, metres);
    }
    Tally& tally;
    Driver driver;
    float speed = 0, brakingBefore = 0;
    bool isPlayerOut = false, isRivalOut = false, isWatchingSteps = false;
    std::map<Car*, Shaking> shaking;
    std::map<std::pair<Car*, Car*>, float> inside;  // seconds, so far
};

}  // namespace

// All kinds of races, half of them driven well. Speed that is lost at once is lost by neither a hit nor the brakes.
void PrintWalls(int races) {
    if (!races) races = 100;
    Caches::KeepAll(true);  // half of the time goes into reading the same roads
    Random::Seed(static_cast<unsigned>(Seed));
    Life life(Player);
    for (int day = 1; day <= 7 * *std::rbegin(Weeks); ++day) {
        life.Live();
        if (day % 7 || !std::ranges::count(Weeks, day / 7)) continue;
        for (bool isGood : {true, false}) {
            Tally tally;
            Life::Aside([&] {
                for (int i = 0; i < races / 2; ++i) {
                    auto race = RaceOfAnyKind(i);
                    Watcher watcher(tally, isGood ? BestDriver(*race) : BadDriver());
                    DriveAlone(race, [&](RaceController& run) { watcher.Watch(run); });
                }
            });
            std::printf("  week %d, driven %-6s ", day / 7, isGood ? "well," : "badly,");
            tally.Print();
            std::fflush(stdout);
        }
    }
}

}  // namespace Figures
