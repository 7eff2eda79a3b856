#pragma once

#include "game/car/CarControl.h"

namespace Game {

// Follows a lane: the way in which the player and the rivals drive a race.
class RaceCarControl : public CarControl {
public:
    virtual void CountFinish();  // at the line, or at the end of the lane; only the first time counts
    void ResetParams() override;
    void OnContactEnter(const Contact& contact) override;
    void OnContactExit(const Contact& contact) override;
    TYPE_OF(RaceCarControl, CarControl)

protected:
    void CalculateCarPhysics() override;

    // Where the player's car and a rival's differ.
    virtual float EndOfLane() const = 0;
    virtual float DrivenOffset() const = 0;                // from the lane, where the body heads
    virtual float SteeringStep(float previous) const = 0;  // how fast it goes sideways, while it steers there
    virtual float StandingWheelAngle() const = 0;
    virtual bool IsHeldByWalls() const { return true; }
    virtual void EnterSpecialTrigger(SceneObject& trigger) = 0;
    static float NitroAtStart();  // how full the bar is, 0 to 1

private:
    void SlideAside(float metres);  // to the right
    void FollowLane();
    void ChangeSpeed();
    void ChangeOffset();
    void FollowOffset();
    void TurnVelocity();
    void MoveBody();
    void StayOnRoad();
    float Lateral(float rate) const;  // metres in this step, for so many a second at full speed
};

}  // namespace Game
