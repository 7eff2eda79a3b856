#pragma once

#include "game/data/GlobalData.h"
#include "game/frame/GameDateTime.h"
#include "game/race/RaceController.h"
#include "game/rules/UserProfileExtensions.h"
#include "tests/support/GameRun.h"
#include "tests/support/Looks.h"
#include "tests/support/Player.h"

// A player who knows the game opens the competitions and drives, with nothing but a finger.
class CompetitionRun {
public:
    static void Save(const std::string& name) { Looks::Save("competition/" + name); }

    static void ReachLevel(int index) {
        auto& levels = Game::GlobalData::Configurations->Levels;
        auto level = Game::First(levels, [&](auto& entry) { return entry.index == index; });
        Game::UserProfileExtensions::SetResource(Game::Profile(), Game::ResourceIdConstants::EXPERIENCE, level->minExp);
    }

    static bool ReachHub(int level) {
        if (!GameRun::Until([] { return GameRun::IsOn(Game::ScreenType::Map); })) return false;
        Game::Profile().TutorialProgress = Game::TutorialStage::COMPLETED;
        ReachLevel(level);
        return true;
    }

    static void Press(const std::string& path, float seconds = 0.5f) {
        Engine::Player::Press(path);
        GameRun::Wait(seconds);
    }

    // From the start minigame to the finish line, which is near. Races of the day may be of any kind.
    static bool Drive() {
        using namespace Game;
        auto phase = [] { return RaceController::Instance()->Phase(); };
        bool isStarted = GameRun::Until([&] {
            if (phase() == RacePhase::StartMinigame && Engine::Player::Sees("RaceTyreMinigame/Start"))
                Engine::Player::Press("RaceTyreMinigame/Start");
            else if (phase() < RacePhase::Steady)
                Engine::Player::Press(Engine::Key::Space);
            return phase() == RacePhase::Go;
        });
        if (!isStarted) return false;
        if (Engine::Player::Sees("RaceStartLights/Go")) Engine::Player::Press("RaceStartLights/Go");
        GameRun::Wait(1);
        CarControl& player = *RaceController::Instance()->PlayerCar()->controlComp;
        player.SetPositionAndRotation(player.finishTime - 0.01f);
        return true;
    }
};
