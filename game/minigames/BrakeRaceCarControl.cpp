#include "game/minigames/BrakeRaceCarControl.h"

#include <algorithm>

#include "engine/core/Time.h"
#include "engine/physics/RigidBody.h"
#include "game/car/Car.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/RaceRun.h"
#include "game/car/Trajectory.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/minigames/BrakeCarModifiers.h"
#include "game/presentation/CarEvents.h"

namespace Game {

FIELDS(BrakeRaceCarControl)

void BrakeRaceCarControl::OnCreated() {
    startRevs = 0;
    Listen(EventManager::Instance(), EventTypeConstants::START_LIGHTS_GO, &BrakeRaceCarControl::OnStartLightsHandler);
}

void BrakeRaceCarControl::InitModifiers() {
    constexpr float FullBar = 1;
    carModifiers = {New<StartBrakePlayerCarModifier>(*this), New<PostStartStandingBrakePlayerCarModifier>(*this),
                    New<FalseStartBrakeLooseCarModifier>(*this), New<NitroCarModifier>(*this, FullBar)};
}

void BrakeRaceCarControl::OnStartLightsHandler() {
    isCalcPhysics = isStarted = true;
    startSlipTime *= controlCoeff;
    GetCarModifier<PostStartStandingBrakePlayerCarModifier>()->Start();
}

void BrakeRaceCarControl::Finish() {
    SetBreak(true);
    isFinished = true;
    finishElapsedTime = RaceRun::Current()->TrackTime();
}

Quaternion BrakeRaceCarControl::Heading() const { return Trajectory->GetTransformByTime(trajectoryTime).rotation; }

void BrakeRaceCarControl::SetPositionAndRotation(float time) {
    trajectoryTime = time;
    trajectoryRotation = Heading();
    SetPositionAndRotation(Trajectory->GetPointAtTime(time), trajectoryRotation);
}

// ------------------------------------------------------------------------------------------------------------- a step

void BrakeRaceCarControl::OnFixedStep() {
    CarControl::OnFixedStep();
    ShowBrakeLights();
    if (IsRunning() && isInFinishCollider && speed == 0) RaceRun::Current()->Finish(*car.Lock());
}

void BrakeRaceCarControl::AnalizeControl() {
    isBreak = requestedBrake;
    isAccelerates = !requestedBrake && requestedAccelerate && speed <= MaxSpeed() && gearChangeTimeout <= 0;
}

// As hard as they can, or as they must: who brakes far too late still stops before the road ends.
float BrakeRaceCarControl::Deceleration() const {
    constexpr float Least = 0.01f;                                      // metres
    const float end = 1 - 2 / static_cast<float>(Trajectory->Count());  // behind its last point it leads nowhere
    const float left = std::max((end - trajectoryTime) * Trajectory->Distance(), Least);
    return std::max(maxBreaking, speed * speed / (2 * left));
}

void BrakeRaceCarControl::CalculateCarPhysics() {
    constexpr float Coasting = 0.1f, GripReturn = 20, TurnSpeed = 10;
    if (!isCalcPhysics) return;
    const float seconds = Time::FixedStep();
    acceleration = isAccelerates ? MaxAcceleration() : 0;
    breaking = isAccelerates ? 0 : isBreak ? Deceleration() : gearChangeTimeout <= 0 ? Coasting * maxBreaking : 0;
    speed += (acceleration * carParams->grip * gripCoeff - breaking) * seconds;
    speed = Clamp(speed * startSlipCoeff, minSpeed, MaxSpeed());
    if (gearChangeTimeout > 0) gearChangeTimeout -= seconds;
    gripCoeff = MoveTowards(gripCoeff, 1, GripReturn * seconds);

    trajectoryRotation = Heading();
    trajectoryTime = Trajectory->AdvanceTrackTime(trajectoryTime, speed * seconds);
    mainPosition = Trajectory->GetPointAtTime(trajectoryTime);
    mainRotation = LerpRotation(mainRotation, trajectoryRotation, TurnSpeed * seconds);
}

void BrakeRaceCarControl::ShowBrakeLights() {
    constexpr float Braking = 1, Driving = 0.3f;
    if (areBrakeLightsOn == isBreak) return;
    areBrakeLightsOn = isBreak;
    car->Dispatch(MultiplerLightEvent(MultiplerLightEvent::Unchanged, isBreak ? Braking : Driving));
}

// ----------------------------------------------------------------------------------------------------------- contacts

void BrakeRaceCarControl::OnContactEnter(const Contact& contact) {
    const std::string& tag = contact.other.Object().tag;
    if (tag == Tags::FINISH_POINT && !isFinished) {
        isInFinishCollider = false;
        RaceRun::Current()->Finish(*car.Lock());
    } else if (tag == Tags::FINISH)
        isInFinishCollider = true;
    else if (tag == Tags::OBSTACLES)
        Push(contact.other);
}
void BrakeRaceCarControl::OnContactExit(const Contact& contact) {
    if (contact.other.Object().tag == Tags::FINISH) isInFinishCollider = false;
}

void BrakeRaceCarControl::Push(Collider& obstacle) {
    constexpr float Impulse = 10;
    if (std::ranges::any_of(alreadyCollided, [&](auto& old) { return old.Get() == &obstacle; })) return;
    alreadyCollided.emplace_back(obstacle);
    if (auto* body = obstacle.Body()) body->AddImpulse((Object().ForwardAxis() + Up) * Impulse);
}

}  // namespace Game
