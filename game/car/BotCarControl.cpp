#include "game/car/BotCarControl.h"

#include <cmath>

#include "engine/core/Log.h"
#include "engine/physics/Collider.h"
#include "game/car/DriftCarModifier.h"
#include "game/car/FinishCarModifiers.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/RaceRun.h"
#include "game/car/RoadTriggers.h"
#include "game/car/StartCarModifiers.h"
#include "game/car/Trajectory.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/rules/RaceData.h"

namespace Game {

FIELDS(BotCarControl)

void BotCarControl::OnCreated() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED,
           &BotCarControl::OnRacePhaseChagedHandler);
}

void BotCarControl::InitModifiers() {
    driftCarModifier = New<DriftCarModifier>(*this);
    carModifiers = {New<NitroCarModifier>(*this, NitroAtStart()),
                    New<StartMovingBotCarModifier>(*this),
                    New<FinishBotCarModifier>(*this),
                    New<ParrotBotModifier>(*this),
                    New<PostStartStandingBotCarModifier>(*this),
                    driftCarModifier};
}

float BotCarControl::SteeringStep(float previous) const {
    return previous + carParams->control * std::abs(steeringInput);
}

void BotCarControl::ResetParams() {
    RaceCarControl::ResetParams();
    isKnockedOut = false;
}

// Walls don't push a rival off, so its body keeps away from them. Its steering doesn't, or its replay would bring it
// elsewhere. Once it is knocked out, nothing holds it back.
float BotCarControl::DrivenOffset() const {
    if (isKnockedOut) return currentTrajectoryOffset;
    constexpr float Gap = 1.5f, Aside = Gap - BORDER_GAP;  // of its middle, metres
    return Clamp(currentTrajectoryOffset, Aside - offsetLeft, offsetRight - Aside);
}

void BotCarControl::OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event) {
    const RaceStartType start = RaceRun::Current()->Description().StartType;
    if (event.Phase == RacePhase::StartAnimation && start != RaceStartType::Standing)
        GetCarModifier<StartMovingBotCarModifier>()->Start();
    if (event.Phase != RacePhase::Go) return;
    if (start == RaceStartType::Standing)
        Invoke(&BotCarControl::StartRace, startDelay);
    else if (start == RaceStartType::CameraOnTail)
        GetCarModifier<StartMovingBotCarModifier>()->Start();
    else
        GetCarModifier<ParrotBotModifier>()->Start();
}

void BotCarControl::StartRace() {
    isStarted = true;
    GetCarModifier<PostStartStandingBotCarModifier>()->Start();
}

void BotCarControl::OnFixedStep() {
    RaceCarControl::OnFixedStep();
    if (checkpoints.empty() || trajectoryTime < checkpoints.front()) return;
    GenerateCheckpoint();
    checkpoints.erase(checkpoints.begin());
}

void BotCarControl::GenerateCheckpoint() {
    SceneObject& checkpoint = SceneObject::MakeIn(Object().GetScene(), "CheckpointTrigger");
    checkpoint.layer = Layers::TRIGGERS;
    checkpoint.SetPosition(Object().Position());
    checkpoint.SetRotation(RaceRun::Current()->Centre()->GetTransformByTime(trajectoryTime).rotation);
    checkpoint.Add<BoxCollider>().isTrigger = true;
    checkpoint.Add<CheckpointTrigger>().Init();
}

void BotCarControl::EnterSpecialTrigger(SceneObject& trigger) {
    if (trigger.tag != Tags::NICHT || RaceRun::Current()->Description().Type == RaceType::Drag) return;
    auto* help = trigger.Find<BotNichtTrigger>();
    if (!help || help->botId != id) return;
    float strength = help->parametersDifference;
    carParams->Recalculate(strength, strength, strength, strength, help->weightDifferece);
}

void BotCarControl::CountFinish() {
    if (isFinished) return;
    RaceCarControl::CountFinish();
    GetCarModifier<FinishBotCarModifier>()->Start();
    Log::Info("Bot finished:" + std::to_string(id) + " " + ToText(Borrow(finishElapsedTime)));
}

void BotCarControl::Crash() {
    isKnockedOut = true;
    acceleration = 0;
    speed /= 2;
    StartTask(Deactivate());
}
Task<> BotCarControl::Deactivate() {
    co_await Seconds(1);
    Object().SetActive(false);
}

}  // namespace Game
