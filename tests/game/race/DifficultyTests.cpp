#include <gtest/gtest.h>

#include "engine/core/Random.h"
#include "engine/draw/Window.h"
#include "game/data/GlobalData.h"
#include "game/rules/ClaimRules.h"
#include "tests/figures/Races.h"
#include "tests/support/GameRun.h"

using namespace Game;

// Who touches nothing after GO must lose, or winning means nothing. `tests/figures` tells by how much.
TEST(Difficulty, NobodyWinsWithoutDriving) {
    GameRun run;
    GameRun::Until([] { return GameRun::IsOn(ScreenType::CarClaim); });
    ClaimRules::Claim(GlobalData::Configurations->Cars.front()->id);
    Engine::Window::Resize(160, 90);
    for (RaceOrigin series :
         {RaceOrigin::CrowdRaces, RaceOrigin::TimeTrials, RaceOrigin::GhostRaces, RaceOrigin::DragNRace})
        for (int wins : {0, 6}) {
            Engine::Random::Seed(5);
            Figures::Result result = Figures::Drive(Figures::SeriesRace(series, wins), Figures::Idle);
            EXPECT_FALSE(result.isWon) << EnumToText(series) << " at " << wins << " wins, ahead by " << result.margin;
        }
    Engine::Window::Resize(1280, 720);
}
