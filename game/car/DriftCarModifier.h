#pragma once

#include "game/car/CarControl.h"

namespace Game {

class CarInput;
class NitroActiveEvent;

// A drift: the car turns its body against its way, holds it there while the driver steers to that side, and turns back.
// Nitro, damage and steering to the other side end it sooner.
class DriftCarModifier : public CarModifier {
public:
    explicit DriftCarModifier(CarControl& carControl);

protected:
    void OnStart() override;
    void OnUpdate(float deltaTime) override;
    void OnStop() override;

private:
    enum class DriftState { NONE, INCREASE_ANGLE, REDUCE_ANGLE };

    void OnDriftLeftActivated() { Request(-1, carControl->CanDriftLeft); }
    void OnDriftRightActivated() { Request(1, carControl->CanDriftRight); }
    void OnNitroActivated(const NitroActiveEvent& event);
    void OnCarDamage() { interrupt = true; }
    void Request(float side, bool isZoneOfThatSide);
    void Increase();
    void Reduce(bool reset, bool quick);
    void MoveAngle(float deltaTime, bool isSteering);

    static constexpr float angleReduceTime = 1, angleAdditionTime = 0.8f, idleTimeTotal = 0.1f;  // seconds

    Ref<CarControl> carControl;
    Ref<CarInput> input;
    Weak<Car> car;
    std::vector<Listening> gestures, interruptions;  // always; during a drift
    DriftState driftState = DriftState::NONE;
    float idleTime = 0;                                    // at the full angle, with nobody steering there
    float driftSideSign = 0;                               // asked for; 1 is right
    float interpolationSign = 0;                           // where the angle moves
    float speed = 0, speedDesired = 0, speedAddition = 0;  // degrees and seconds
    bool interrupt = false;
};

}  // namespace Game
