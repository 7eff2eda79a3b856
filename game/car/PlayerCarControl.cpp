#include "game/car/PlayerCarControl.h"

#include <cmath>

#include "engine/core/Time.h"
#include "engine/physics/Collider.h"
#include "game/car/DriftCarModifier.h"
#include "game/car/FinishCarModifiers.h"
#include "game/car/JammingHitEvent.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/ParrotModifiers.h"
#include "game/car/RaceRun.h"
#include "game/car/RoadTriggers.h"
#include "game/car/StartCarModifiers.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/Layers.h"
#include "game/rules/ConfigurationsExtensions.h"
#include "game/rules/RaceData.h"

namespace Game {

FIELDS(PlayerCarControl)

void PlayerCarControl::OnCreated() {
    auto& bus = EventManager::Instance();
    Listen(bus, SlalomObtainedEvent::SLALOM_OBTAINED, &PlayerCarControl::OnSlalomObtainedHandler);
    Listen(bus, JammingHitEvent::ID, &PlayerCarControl::OnJammingActivatedHandler);
    Listen(bus, RacePhaseChangedEvent::RACE_PHASE_CHANGED, &PlayerCarControl::OnRacePhaseChagedHandler);
    Listen(bus, EventTypeConstants::START_LIGHTS_GO, &PlayerCarControl::OnStartLightsHandler);
    Listen(bus, EventTypeConstants::START_LIGHTS_FALSE_START, &PlayerCarControl::OnStartLightsHandler);
}

void PlayerCarControl::InitModifiers() {
    constexpr float WarmUpSeconds = 6;
    const RaceData& race = RaceRun::Current()->Description();
    carModifiers = {New<NitroCarModifier>(*this, NitroAtStart()),
                    New<StartStandingPlayerCarModifier>(*this),
                    New<StartMovingPlayerCarModifier>(*this),
                    New<FinishPlayerFirstCarModifier>(*this),
                    New<FinishPlayerSecondWinCarModifier>(*this),
                    New<FinishPlayerSecondLoseCarModifier>(*this),
                    New<ParrotPlayerModifier>(*this),
                    New<PostStartStandingPlayerCarModifier>(*this),
                    New<StartDragPlayerCarModifier>(*this, WarmUpSeconds)};
    if (race.Type == RaceType::Drag) return;
    driftCarModifier = New<DriftCarModifier>(*this);
    carModifiers.push_back(driftCarModifier);
}

void PlayerCarControl::ResetParams() {
    RaceCarControl::ResetParams();
    totalNitroLenght = totalNitroSeconds = startedLate = 0;
    totalSuperNitroCount = 0;
}

float PlayerCarControl::SteeringStep(float previous) const {
    constexpr float maxControlForJoystickInput = 22;
    bool isProportional = GlobalData::GameSettings->InputMode >= CarInputMode::AccelSteer_SwipeOneND;  // tilt, joystick
    return isProportional ? carParams->control * maxControlForJoystickInput * std::abs(steeringInput)
                          : previous + carParams->control;
}

// ------------------------------------------------------------------------------------------------------------ events

void PlayerCarControl::OnSlalomObtainedHandler() {
    float percent = ConfigurationsExtensions::GetConstantFloat("slalomNitroBonus");
    GetCarModifier<NitroCarModifier>()->RestorePercents(percent * 0.01f);
}
void PlayerCarControl::OnJammingActivatedHandler() { SetSpeed(JAMMER_HIT_SPEED); }
void PlayerCarControl::OnRacePhaseChagedHandler(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::Go) GetCarModifier<ParrotPlayerModifier>()->Start();
}
void PlayerCarControl::OnStartLightsHandler() {  // a false start drives off, too
    isStarted = true;
    startedLate = RaceRun::Current()->TrackTime();
    GetCarModifier<PostStartStandingPlayerCarModifier>()->Start();
}

void PlayerCarControl::EnterSpecialTrigger(SceneObject& trigger) {
    if (trigger.tag != Tags::TUTORIAL) return;
    auto& tutorial = trigger.Get<TutorialTrigger>();
    bool isRacing = RaceRun::Current()->Phase() <= RacePhase::Go;  // who left rolls on over the next steps
    if (tutorial.IsRunning() && isRacing) EventManager::DispatchEvent(TutorialTriggerEvent(tutorial.id));
    tutorial.SetEnabled(false);
}

void PlayerCarControl::ActivateDrifting() {
    if (DriftActivated) DriftActivated();
    isDrifting = true;
}

Task<> PlayerCarControl::Nitro() {
    auto nitro = GetCarModifier<NitroCarModifier>();
    if (nitro->Enabled() || !nitro->CanStart()) co_return;  // a drag race has a button that starts it, too
    isNitro = true;
    if (NitroActivated) NitroActivated();
    nitro->Start();
    if (nitro->Super()) ++totalSuperNitroCount;
    EventManager::DispatchEvent(EventTypeConstants::NITRO_ACTIVATE_ATTEMPT);
    while (nitro->Enabled()) {
        totalNitroLenght += Time::FixedStep() * speed;
        totalNitroSeconds += Time::FixedStep();
        co_await NextFixedStep();
    }
    isNitro = false;
}

}  // namespace Game
