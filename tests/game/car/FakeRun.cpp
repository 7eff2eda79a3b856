#include "tests/game/car/FakeRun.h"

#include "game/car/CarControl.h"

FIELDS(FakeRun)

void FakeRun::Finish(Game::Car& car) {
    car.controlComp->isFinished = true;
    car.controlComp->finishElapsedTime = trackTime;
    SetPhase(Game::RacePhase::FinishStarted);
}
