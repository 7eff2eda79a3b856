#pragma once

#include "engine/draw/ParticleSystem.h"
#include "game/frame/Singleton.h"

namespace Game {

// Bursts of sparks where cars hit obstacles. One for a scene.
class SparksEmitter : public Singleton<SparksEmitter> {
public:
    Ref<ParticleSystem> contactLeft, contactRight;
    void EmitCollisionSparks(EmitParameters params, Vector3 angles, int count);  // angles: of the car, degrees
    TYPE_OF(SparksEmitter, Component)
};

// Sparks along the side of a car that scrapes something: a stream, with bursts in between.
class FxSparks01 : public Component {
public:
    bool playOnStart = false, enableContactPlayLoop = true;
    Ref<ParticleSystem> particleForCollision, particleForLoop, particleForContact;
    float timeChangePositionMin = 1, timeChangePositionMax = 2;  // seconds between bursts
    float xPositionMin = 0, xPositionMax = 2;                    // metres from the middle, where they are
    float contactLoopTimeMin = 3, contactLoopTimeMax = 5;        // seconds between bursts of contact

    void StartContact();
    void StopContact();
    bool IsRunningFx() const { return startFx; }
    void OnStart() override;
    void OnFrame() override;
    TYPE_OF(FxSparks01, Component)

private:
    void Burst();
    float localTime = 0, timeToChange = 0, timeToShowContact = 0;
    bool startFx = false;
};

}  // namespace Game
