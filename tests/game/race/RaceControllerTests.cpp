#include <chrono>
#include <iostream>

#include "engine/scene/Loop.h"
#include "game/car/CarControl.h"
#include "game/frame/EventManager.h"
#include "tests/game/race/RaceFixture.h"

using namespace Engine;
using namespace Game;

namespace {

TEST_F(RaceTest, IsDrivenToItsEnd) {
    RaceController& race = Begin(Describe(3));
    race.SetPhase(RacePhase::StartAnimation);
    race.SetPhase(RacePhase::Go);
    EventManager::DispatchEvent(EventTypeConstants::START_LIGHTS_GO);
    int gears = 0;
    for (int i = 0; i < 50 * 200 && race.Phase() == RacePhase::Go; ++i) {
        Loop::Advance(0.02f);
        if (i % 100 == 0) {
            for (auto& car : race.CarsList()) {
                auto& c = *car->controlComp;
                std::cout << i / 50 << "s t=" << c.trackProgressTime << " v=" << c.Speed()
                          << " g=" << c.currentGearIndex << " off=" << c.currentTrajectoryOffset << " n=" << c.isNitro
                          << " L" << c.offsetLeft << " R" << c.offsetRight << " | ";
            }
            std::cout << "\n";
        }
        gears = std::max(gears, race.PlayerCar()->controlComp->currentGearIndex);
    }
    for (auto& car : race.CarsList()) std::cout << car->controlComp->finishElapsedTime << "\n";
    EXPECT_EQ(race.Phase(), RacePhase::FinishStarted);
}

}  // namespace
