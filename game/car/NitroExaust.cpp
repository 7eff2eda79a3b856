#include "game/car/NitroExaust.h"

#include "engine/core/Random.h"
#include "game/car/Car.h"
#include "game/car/CarParams.h"
#include "game/car/NitroCarModifier.h"
#include "game/car/RacePhase.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/frame/SettingsManager.h"
#include "game/presentation/CarEvents.h"

namespace Game {

FIELDS(NitroExaust, nitroStart, nitro, nitroEnd, gearShift, idleSmoke, startingSmoke, smoke, startingFlame)

void NitroExaust::AddTo(const Ptr<Car>& car) {
    for (auto& element : car->elements)
        if (element->ElementType() == CarElementType::exhaust && element->sceneObject)
            ResourcesManager::InstantiateCachePrefab(*element->sceneObject, "Prefabs/VFX/{0}", "Nitro")
                .Get<NitroExaust>()
                .Init(car);
}

void NitroExaust::OnCreated() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED, &NitroExaust::OnRacePhaseChanged);
    Listen(EventManager::Instance(), SettingsChangedEvent::ID, &NitroExaust::ApplySettings);
    ApplySettings();
}

void NitroExaust::Init(const Ptr<Car>& car) {
    SetIdleSmokeActive(car->carDefaultSettings.idleSmoke);
    Listen(*car, IdleSmokeActiveEvent::ID, &NitroExaust::OnIdleSmoke);
    Listen(*car, NitroActiveEvent::ID, &NitroExaust::OnNitro);
    Listen(*car, GearShiftPlayEvent::ID, &NitroExaust::OnGearShift);
    Listen(*car, SmokePlayEvent::ID, &NitroExaust::PlaySmoke);
}

void NitroExaust::OnIdleSmoke(const IdleSmokeActiveEvent& event) { SetIdleSmokeActive(event.Active); }
void NitroExaust::OnNitro(const NitroActiveEvent& event) { SetNitroActive(event.Active); }
void NitroExaust::OnGearShift(const GearShiftPlayEvent& event) { PlayGearShift(event.MinTime, event.MaxTime); }

void NitroExaust::SetIsEnabled(bool value) {
    if (!value) SetNitroActive(false);
    isEnabled = value;
}

namespace {
void Switch(ParticleSystem& effect, bool on) {
    if (effect.IsPlaying() != on) on ? effect.Play() : effect.Stop();
}
}  // namespace

void NitroExaust::SetIdleSmokeActive(bool value) {
    if (isEnabled) Switch(*idleSmoke, value);
}
void NitroExaust::SetNitroActive(bool value) {
    if (!isEnabled || nitro->IsPlaying() == value) return;
    Switch(*nitro, value);
    (value ? nitroStart : nitroEnd)->Play();
}
void NitroExaust::PlaySmoke() {
    if (isEnabled) Switch(*smoke, true);
}
void NitroExaust::PlayGearShift(float minTime, float maxTime) {
    if (isEnabled && !nitroStart->IsPlaying()) StartTask(GearShift(Random::Aside(minTime, maxTime)));
}
Task<> NitroExaust::GearShift(float seconds) {
    co_await Seconds(seconds);
    gearShift->Play();
}

void NitroExaust::OnRacePhaseChanged(const RacePhaseChangedEvent& event) {
    if (event.Phase == RacePhase::StartAnimation) {
        isEmitStartingSmoke = false;  // the race may begin anew during the countdown
        startingSmoke->Stop();
        SetIdleSmokeActive(true);
    } else if (event.Phase == RacePhase::Steady) {
        isEmitStartingSmoke = true;
        startingSmoke->Play();
        gearShift->Play();
        if (Object().IsActive()) StartTask(StartFlames());
        SetIdleSmokeActive(false);
    } else if (event.Phase == RacePhase::Go || event.Phase == RacePhase::FinishStarted) {
        // Without Go it ends after a false start, or for who left.
        isEmitStartingSmoke = false;
        startingSmoke->Stop();
        SetIdleSmokeActive(false);
    }
}

Task<> NitroExaust::StartFlames() {
    while (isEmitStartingSmoke) {
        co_await Seconds(Random::Aside(1.5f, 2.5f));
        startingFlame->Play();
    }
}

void NitroExaust::ApplySettings() {
    bool isOn = GlobalData::GameSettings->ExhaustEnabled;
    SetIsEnabled(isOn);
    if (!isOn) isEmitStartingSmoke = false;
    Object().SetActive(isOn);
}

}  // namespace Game
