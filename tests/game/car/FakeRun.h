#pragma once

#include "engine/scene/Component.h"
#include "game/car/Car.h"
#include "game/car/RaceRun.h"
#include "game/car/Trajectory.h"
#include "game/rules/RaceData.h"

// Stands in for whatever runs a race: a test sets what it answers.
class FakeRun : public Engine::Component, public Game::RaceRun {
public:
    Game::RaceData description;
    Game::Ptr<Game::Car> player;
    Game::Ptr<Game::Trajectory> centre;
    float trackTime = 0;

    const Game::RaceData& Description() const override { return description; }
    Game::Ptr<Game::Car> Player() const override { return player; }
    const Game::Trajectory* Centre() const override { return centre.Get(); }
    float TrackTime() const override { return trackTime; }
    void Finish(Game::Car& car) override;
    bool IsWon() const override { return true; }

    void OnEnabled() override { Enter(); }
    void OnDisabled() override { Leave(); }
    TYPE_OF(FakeRun, Component)
};
