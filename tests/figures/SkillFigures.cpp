#include <cmath>
#include <cstdio>

#include "engine/scene/Scene.h"
#include "game/car/Car.h"
#include "game/car/PlayerCarControl.h"
#include "game/frame/EventManager.h"
#include "game/race/RaceDragController.h"
#include "tests/figures/Figures.h"
#include "tests/figures/NewPlayer.h"
#include "tests/figures/Races.h"

using namespace Engine;
using namespace Game;

namespace Figures {

namespace {

void Shift(RaceController& race) {
    CarControl& me = *race.PlayerCar()->controlComp;
    auto* panel = Scenes::FindFirst<RaceDragController>();
    if (panel && ContextOf<RaceDragContext>(panel->Object())->IsTimeToShift)
        me.ApplyTransmission(me.currentGearIndex + 1);
}
void ShiftWithNitro(RaceController& race) {
    constexpr float GoodMoment = 4;  // seconds after GO
    Shift(race);
    if (race.TrackTime() > GoodMoment) race.PlayerCar()->controlComp->ActivateNitro();
}

void Drift(CarControl& me, float side) {
    me.car->Dispatch(side > 0 ? EventTypeConstants::DRIFT_RIGHT : EventTypeConstants::DRIFT_LEFT);
}
void DriftInBends(RaceController& race) {
    CarControl& me = *race.PlayerCar()->controlComp;
    if (me.CanDrift() && !me.isDrifting) Drift(me, me.CanDriftRight ? 1 : -1);
}
void Swing(RaceController& race) {
    constexpr float Wide = 30;  // degrees
    CarControl& me = *race.PlayerCar()->controlComp;
    if (!me.isDrifting || std::abs(me.driftingForcedAngle) > Wide) Drift(me, me.driftingForcedAngle > 0 ? -1 : 1);
}

}  // namespace

// The tyres stay cold: a player who warms them is faster.
void PrintSkills(int runs) {
    constexpr struct {
        const char* name;
        RaceOrigin series;
        void (*drive)(RaceController&);
    } Players[] = {{"drag, shifts", RaceOrigin::DragRacers, Shift},
                   {"drag, shifts, nitro", RaceOrigin::DragRacers, ShiftWithNitro},
                   {"drift, in bends", RaceOrigin::DriftTrains, DriftInBends},
                   {"drift, swings", RaceOrigin::DriftTrains, Swing}};
    NewPlayer player;
    if (runs == 0) runs = 3;
    for (auto& driver : Players)
        for (int wins : {0, 1, 2, 3, 4, 5, 6}) {
            int won = 0;
            float margin = 0;
            for (int i = 0; i < runs; ++i) {
                auto race = SeriesRace(driver.series, wins);
                race->StartMinigame = false;
                Result result = Drive(race, driver.drive);
                won += result.isWon;
                margin += result.margin / static_cast<float>(runs);
            }
            std::printf("  %-20s %d wins: %d of %d won, %+.1f s\n", driver.name, wins, won, runs, margin);
            std::fflush(stdout);
        }
}

}  // namespace Figures
