#pragma once

#include "engine/core/SteppedPose.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Component.h"
#include "game/car/SideTypes.h"
#include "game/car/TrafficData.h"
#include "game/car/Trajectory.h"

namespace Game {

class TrafficCarSlalomTrigger;
class TrafficTriggerEvent;

// A car of the traffic: drives along its lane, or against it, until somebody hits it.
class TrafficCarControl : public Component {
public:
    ObstacleType type = ObstacleType::Type1;
    bool isCrashed = false;
    bool isCounted = false;  // by quests: once, however many sides of the player's car touch it

    void Init(const TrafficPoint& point);
    void Reset();                                // waits at its place again
    void Crash(int state, SceneObject& parent);  // flies off with whoever hit it
    void Deactivate();                           // out of the race, until a reset
    void EndSlalom();                            // nobody earns anything by passing it any more
    void PassSlalom();                           // the player is beside it

    void OnCreated() override;
    void OnFixedStep() override;
    void OnFrame() override;
    TYPE_OF(TrafficCarControl, Component)

private:
    void SetStartPos(float time);
    void Place(const SteppedPose& pose);
    void RunTriggerHandler(const TrafficTriggerEvent& event);
    TrafficPoint trafficInfo;
    Ptr<Trajectory> trajectory;
    Ref<SceneObject> parent;
    bool isRunning = false;
    float trajectoryTime = 0;
    SteppedPose stepBegin, main;
};

// A side that can be hit.
class TrafficCollider : public Component {
public:
    SideTypes carSideType = SideTypes::Front;
    void OnFrame() override;
    void OnContactEnter(const Contact& contact) override;
    TYPE_OF(TrafficCollider, Component)
};

// The room beside a car, through which players thread their way.
class TrafficCarSlalomTrigger : public Component {
public:
    SideTypes side = SideTypes::Front;
    bool isActive = false;  // in this race
    void Reset();
    void OnContactEnter(const Contact& contact) override;
    void OnFixedStep() override;
    TYPE_OF(TrafficCarSlalomTrigger, Component)

private:
    bool isEntered = false;
    float besideFor = 0;  // seconds
};

}  // namespace Game
