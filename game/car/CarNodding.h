#pragma once

#include "engine/scene/Component.h"
#include "game/car/RacePhase.h"

namespace Game {

class Car;
class CarControl;

// The body of a racing car on its springs: it rears up at the start, leans in drifts, shivers on bumps, and rocks when
// the player's car stops behind the finish. Only seen; the car drives as if it was stiff.
class CarNodding : public Component {
public:
    float axisXDampening = 6;     // 1/s
    float axisZAngleMax = 4;      // degrees; in a full drift
    float slipAngleWaitMax = -1;  // while it waits for the green light; below 0 its nose is up
    float slipAngleStartMax = -3;

    void Init(const Ptr<Car>& car);
    void OnEnabled() override;
    void OnFrame() override;
    TYPE_OF(CarNodding, Component)

protected:
    virtual float WaitingPitch() const;  // in the next step before the start
    virtual float LaunchPitch(float wanted) const { return wanted; }
    virtual float LeanTime() const { return 2; }  // seconds into the last stop, before it rocks
    virtual bool IsPlayer() const;                // only his car sways at the end
    Ref<CarControl> controlComp;
    float axisXPrevAngle = 0;

private:
    void OnRacePhaseChanged(const RacePhaseChangedEvent& event);
    Task<> Nod();
    void Pitch(float& startWobbleTime);
    Task<> Sway(bool isWon);

    Weak<Car> car;
    Ref<SceneObject> carBodyTransform;
    Vector3 bodyPosition{0};
    Quaternion bodyRotation = NoRotation;
    RacePhase racePhase = RacePhase::Init;
    bool isEnabledNooding = false;
};

}  // namespace Game
