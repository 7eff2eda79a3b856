#pragma once

#include "game/car/CarControl.h"

// For races whose goal is to stay behind the leader.
namespace Game {

class BotCarControl;

struct ParrotPoint {  // of a trail: place on the lane and offset from it
    float time, offset;
};

// Records where a rival drove in the last 50 m.
class ParrotBotModifier : public CarModifier {
public:
    explicit ParrotBotModifier(BotCarControl& carControl);

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;

private:
    Ref<BotCarControl> carControl;
    float timeDist = 0;
};

enum class ParrotMoveMode { brake, normal, acceleration };

// Holds the player 15 to 25 m behind the first rival, by making the car weaker or stronger.
class ParrotPlayerModifier : public CarModifier {
public:
    explicit ParrotPlayerModifier(CarControl& playerCarControl) : playerCarControl(playerCarControl) {}
    ParrotMoveMode Mode() const { return mode; }

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;

private:
    static constexpr float MIN_DISTANCE = 15, MAX_DISTANCE = 25;
    Ref<CarControl> playerCarControl;
    Ref<BotCarControl> botCarControl;
    float minTimeDist = 0, maxTimeDist = 0;
    ParrotMoveMode mode = ParrotMoveMode::normal;
};

}  // namespace Game
