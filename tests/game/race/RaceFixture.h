#pragma once

#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "game/car/TrajectoryController.h"
#include "game/data/GlobalData.h"
#include "game/race/CutsceneRaceController.h"
#include "game/race/RaceController.h"
#include "game/rules/CarBuilding.h"
#include "game/ui/UiController.h"
#include "tests/support/GameRun.h"

// A race on a real road, without its screen: the test sets the phases.
class RaceTest : public testing::Test {
protected:
    RaceTest() {
        using namespace Game;
        GameRun::Until([] { return GameRun::IsOn(ScreenType::CarClaim); });
        UiController::Instance()->GetCurrentScreen()->Object().SetActive(false);  // its stage goes with the hub
        User().Cars = {NewCar(0)};
        Profile().ActiveCarModel = User().Cars[0]->Model;
    }

    static Game::Ptr<Game::CarData> NewCar(int model) {
        return Game::CarBuilding::ToCarData(*Game::GlobalData::Configurations->Cars[static_cast<size_t>(model)]);
    }

    // The player on the second lane, so many rivals with their replays beside and ahead of him.
    static Game::Ptr<Game::RaceData> Describe(int rivals) {
        using namespace Game;
        auto race = New<RaceData>();
        race->Track = New<TrackData>();
        race->Track->Scene = "Saltmere";
        race->Track->Road = "saltmere_1";
        race->Members.push_back(RaceMember::Make(User().Cars[0], RaceMemberType::Player));
        race->Members.back()->TrajectoryId = "lane_2";
        for (int i = 0; i < rivals; ++i) {
            auto member = RaceMember::Make(NewCar(i + 1), RaceMemberType::Bot);
            member->TrajectoryId = "lane_" + std::to_string(i == 0 ? 1 : i + 2);
            member->Replay = member->TrajectoryId + "_race_01";
            race->Members.push_back(member);
        }
        return race;
    }

    static Game::RaceController& Begin(const Game::Ptr<Game::RaceData>& race) {
        Engine::Scenes::Load(race->Track->SceneName());
        GameRun::Until([&] { return Engine::Scenes::IsLoaded(race->Track->SceneName()); });
        Engine::Scenes::FindFirst<Game::CutsceneRaceController>()->Object().SetActive(false);
        auto& controller = *Game::RaceController::Instance();
        controller.Init(race);
        return controller;
    }

    GameRun run;
};
