#include "game/presentation/Sparks.h"

#include "engine/core/Random.h"
#include "engine/core/Time.h"

namespace Game {

FIELDS(SparksEmitter, contactLeft, contactRight)
FIELDS(FxSparks01, playOnStart, enableContactPlayLoop, particleForCollision, particleForLoop, particleForContact,
       timeChangePositionMin, timeChangePositionMax, xPositionMin, xPositionMax, contactLoopTimeMin, contactLoopTimeMax)

void SparksEmitter::EmitCollisionSparks(EmitParameters params, Vector3 angles, int count) {
    params.applyShape = true;
    contactLeft->shapeRotation = angles + Vector3(-20, 65, 0);
    contactLeft->Emit(params, count);
    contactRight->shapeRotation = angles + Vector3(-20, -65, 0);
    contactRight->Emit(params, count);
}

void FxSparks01::OnStart() {
    timeToChange = Random::Aside(timeChangePositionMin, timeChangePositionMax);
    timeToShowContact = Random::Aside(contactLoopTimeMin, contactLoopTimeMax);
    if (playOnStart) StartContact();
}

void FxSparks01::StartContact() {
    particleForLoop->Play();
    particleForContact->Play();
    startFx = true;
    localTime = 0;
}
void FxSparks01::StopContact() {  // a burst of contact ends by itself
    particleForLoop->Stop();
    particleForCollision->Stop();
    startFx = false;
}

void FxSparks01::OnFrame() {
    if (!startFx) return;
    localTime += Time::Delta();
    if (localTime > timeToShowContact && enableContactPlayLoop) {
        particleForContact->Play();
        timeToShowContact = Random::Aside(contactLoopTimeMin, contactLoopTimeMax);
    }
    if (localTime >= timeToChange) Burst();
}

void FxSparks01::Burst() {
    timeToChange = Random::Aside(timeChangePositionMin, timeChangePositionMax);
    particleForCollision->Object().SetLocalPosition({0, Random::Aside(xPositionMin, xPositionMax), 0});
    particleForCollision->Play();
    if (enableContactPlayLoop && timeToShowContact > localTime) timeToShowContact -= localTime;
    localTime = 0;
}

}  // namespace Game
