#include "game/car/CarNodding.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/core/Random.h"
#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/car/PlayerCarControl.h"
#include "game/car/RaceRun.h"
#include "game/frame/Ease.h"
#include "game/frame/EventManager.h"
#include "game/frame/MathUtils.h"
#include "game/rules/RaceData.h"

namespace Game {

FIELDS(CarNodding, axisXDampening, axisZAngleMax, slipAngleWaitMax, slipAngleStartMax)

namespace {

constexpr float Pi = std::numbers::pi_v<float>;

// From side to side, by the bumps below the rear axle.
class BumpRoll {
public:
    float Next(const CarControl& control) {
        constexpr float RearAxle = -2, DegreesPerMetre = 75;
        float share = Clamp01(timer / duration);
        if (share >= 1) {
            share = timer = 0;
            duration = Random::Aside(0.075f, 0.3f);
            from = angle;
            to = DegreesPerMetre * control.RoadBump(RearAxle);
        }
        angle = Lerp(from, to, MathUtils::LerpTimeToCosLerpTime(share));
        timer += Time::FixedStep();
        return angle;
    }

private:
    float angle = 0, from = 0, to = 0, duration = 1, timer = 1;
};

}  // namespace

void CarNodding::Init(const Ptr<Car>& of) {
    car = of;
    controlComp = of->controlComp;
    carBodyTransform = of->FindElement(CarElementType::body)->sceneObject;
    bodyPosition = carBodyTransform->LocalPosition();
}

void CarNodding::OnEnabled() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED, &CarNodding::OnRacePhaseChanged);
}

void CarNodding::OnFrame() {
    if (!carBodyTransform) return;
    carBodyTransform->SetLocalPosition(bodyPosition);
    carBodyTransform->SetLocalRotation(bodyRotation);
}

void CarNodding::OnRacePhaseChanged(const RacePhaseChangedEvent& event) {
    racePhase = event.Phase;
    if (racePhase == RacePhase::StartAnimation) {
        axisXPrevAngle = 0;
        bodyRotation = NoRotation;
    } else if (racePhase == RacePhase::Steady) {
        StopAllTasks();
        isEnabledNooding = true;
        StartTask(Nod());
    } else if (racePhase == RacePhase::Go && !isEnabledNooding)
        StartTask(Nod());
    else if (IsPlayer() && (racePhase == RacePhase::FinishEndedWin || racePhase == RacePhase::FinishEndedLose)) {
        StopAllTasks();
        isEnabledNooding = false;
        StartTask(Sway(racePhase == RacePhase::FinishEndedWin));
    }
}

Task<> CarNodding::Nod() {
    while (!controlComp->carParams || !controlComp->carParams->transmission) co_await NextFixedStep();
    const bool isStanding = RaceRun::Current()->Description().StartType == RaceStartType::Standing;
    float startWobbleTime = controlComp->startWobbleTimeMax;
    BumpRoll bumps;
    while (true) {
        if (isStanding) Pitch(startWobbleTime);
        float roll = axisZAngleMax * controlComp->driftingForcedAngle / controlComp->wheelAngleMax;
        bodyRotation = Euler(axisXPrevAngle, 0, roll + bumps.Next(*controlComp));
        co_await NextFixedStep();
    }
}

bool CarNodding::IsPlayer() const { return dynamic_cast<PlayerCarControl*>(controlComp.Get()); }

float CarNodding::WaitingPitch() const {
    return Lerp(axisXPrevAngle, slipAngleWaitMax, Time::FixedStep() * axisXDampening);
}

void CarNodding::Pitch(float& startWobbleTime) {
    bool isWaiting = racePhase == RacePhase::Steady || (racePhase == RacePhase::Go && !controlComp->isStarted);
    if (isWaiting)
        axisXPrevAngle = WaitingPitch();
    else if (controlComp->isStarted && startWobbleTime > 0) {
        float begin = std::abs(slipAngleWaitMax / (2 * slipAngleStartMax));
        float done = 1 - startWobbleTime / controlComp->startWobbleTimeMax;
        axisXPrevAngle = LaunchPitch(-std::sin(Lerp(begin, 1, done) * Pi) * std::abs(slipAngleStartMax));
        startWobbleTime -= Time::FixedStep();
    }
}

// Leans into the stop, then rocks until it is still.
Task<> CarNodding::Sway(bool isWon) {
    constexpr float PitchTime = 2, Nods = 2;
    const float pitch = isWon ? 1.f : -1.f, roll = isWon ? -0.8f : 2.f, rollTime = isWon ? 1.5f : 1.8f;
    for (float time = 0; time < LeanTime(); time += Time::Delta()) {
        float share = Ease::SineIn(time / LeanTime());
        bodyRotation = Euler(pitch * share, 0, roll * share);
        co_await NextFrame();
    }
    auto rock = [](float angle, float share) { return angle * (1 - share) * std::cos(share * Nods * 2 * Pi); };
    for (float time = 0; time < std::max(PitchTime, rollTime); time += Time::Delta()) {
        bodyRotation = Euler(rock(pitch, Clamp01(time / PitchTime)), 0, rock(roll, Clamp01(time / rollTime)));
        co_await NextFrame();
    }
}

}  // namespace Game
