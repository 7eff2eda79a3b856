#include "game/car/CarAudioController.h"

#include <cmath>

#include "engine/core/Time.h"
#include "game/car/Car.h"
#include "game/car/PlayerCarDamageEvent.h"
#include "game/car/RaceRun.h"
#include "game/data/GlobalData.h"
#include "game/frame/EventManager.h"
#include "game/frame/ResourcesManager.h"
#include "game/rules/RaceData.h"

namespace Game {

FIELDS(CarAudioController, idleTime, idlePitchMin, idlePitchMax, launchTime, launchPitchMin, launchPitchMax,
       tireVolumeMin, tireVolumeMax, pitchMin, pitchMax)

AudioSource& CarAudioController::AddSource(const char* clip, bool loop) {
    auto& source = Object().Add<AudioSource>();
    source.clip = ResourcesManager::Load<AudioClip>("Sounds/{0}", clip);
    source.loop = loop;
    source.spatialBlend = 1;
    return source;
}

void CarAudioController::OnCreated() {
    for (auto [key, clip] : {std::pair{IDLE, "V8A_idle"}, {LAUNCH, "V8A_4k_on"}, {RACE, "V8A_6k_on"}}) {
        AudioSource& source = AddSource(clip, true);
        source.volume = 0;
        source.mute = IsMuted();
        source.Play();
        engineSource[key] = source;
    }
    tire = AddSource("tire_squeal", true);
    gear = AddSource("gear", false);
    crash = AddSource("crash", false);
    nitro = AddSource("nitro_start", false);
}

void CarAudioController::Init(const Ptr<Car>& car, CarControl& control) {
    controlComp = control;
    Listen(*car, EventTypeConstants::GEAR_CHANGE_SOUND, &CarAudioController::PlayGear);
    Listen(*car, PlayerCarDamageEvent::ID, &CarAudioController::PlayBorderCrash);
}

void CarAudioController::OnEnabled() {
    Listen(EventManager::Instance(), RacePhaseChangedEvent::RACE_PHASE_CHANGED, &CarAudioController::OnPhaseChanged);
}

bool CarAudioController::IsMuted() const { return Muted || GlobalData::GameSettings->MuteSounds; }

void CarAudioController::PlaySound(AudioSource& source) {
    source.mute = IsMuted();
    if (!source.IsPlaying()) source.Play();
}
void CarAudioController::PlayInRace(AudioSource& source) {
    if (!tyreRaceSimulation) return;
    if (source.volume == 0) source.volume = 1;
    PlaySound(source);
}

void CarAudioController::SwitchEngineSound(const std::string& key) {
    if (isOver) return;
    if (!engineSoundKey.empty()) engineSource.at(engineSoundKey)->volume = 0;
    engineSoundKey = key;
    engineSource.at(key)->volume = 1;
}
void CarAudioController::SetEnginePitch(float pitch) {
    StopAllTasks();
    engineSource.at(engineSoundKey)->pitch = pitch;
}

// ------------------------------------------------------------------------------------------------------- every frame

void CarAudioController::OnFrame() {
    if (!controlComp) return;
    UpdateEngine();
    UpdateTyres();
    for (auto& source : {tire, gear, crash, nitro}) source->mute = IsMuted();
}

void CarAudioController::UpdateEngine() {
    for (auto& [key, source] : engineSource) source->mute = IsMuted();
    if (IsMuted()) return;
    const bool isRacing = engineSoundKey == RACE;
    if (engineRaceSimulation && !isRacing) SwitchEngineSound(RACE);
    if (engineSoundKey.empty()) return;
    AudioSource& engine = *engineSource.at(engineSoundKey);
    if (engineSteadySimulationRace)
        engine.pitch = controlComp->startRevs == CarControl::RevsByItself
                           ? MoveTowards(engine.pitch, launchPitchMax, Time::Delta() / launchTime)
                           : Lerp(launchPitchMin, launchPitchMax, controlComp->startRevs);
    if (engineRaceSimulation) UpdateRaceEngine(engine, isRacing);
}

void CarAudioController::UpdateRaceEngine(AudioSource& engine, bool glides) {
    constexpr float Glide = 4, RunningDown = 1;  // of the pitch in a second: a hit or nitro's end takes speed at once
    const CarTransmission& transmission = *controlComp->carParams->transmission;
    const Gear& current = controlComp->CurrentGear();
    rpm = Lerp(current.Sound.min, current.Sound.max,
               InverseLerp(current.MinSpeed, current.MaxSpeed, controlComp->Speed()));
    if (controlComp->gearChangeTimeout > 0 && controlComp->currentGearIndex > 0) {  // falls from the last gear's top
        const Gear& last = transmission.gears[static_cast<size_t>(controlComp->currentGearIndex - 1)];
        rpm = Lerp(current.Sound.min, last.Sound.max,
                   controlComp->gearChangeTimeout / controlComp->carParams->gearboxTime);
    }
    const float wanted = Lerp(pitchMin, pitchMax, rpm / transmission.RpmMax());
    const float rate = wanted < engine.pitch && controlComp->gearChangeTimeout <= 0 ? RunningDown : Glide;
    engine.pitch = glides ? MoveTowards(engine.pitch, wanted, rate * Time::Delta()) : wanted;
    engine.volume = 1;
}

void CarAudioController::UpdateTyres() {
    constexpr float SquealAngle = 10;
    constexpr float DyingAway = 0.12f;  // seconds: who steers back passes the middle, where it would stutter
    if (IsMuted() || !tyreRaceSimulation) return;
    float angle = controlComp->WheelAngle(), drift = controlComp->driftingForcedAngle;
    bool isRolling = controlComp->Speed() > 0;
    bool isSquealing = drift != 0 || std::abs(angle) > SquealAngle || (isRolling && controlComp->currentGearIndex == 0);
    if (isSquealing) {
        PlaySound(*tire);
        tire->volume = Lerp(tireVolumeMin, tireVolumeMax, (angle + drift) / controlComp->wheelAngleMax);
    } else if (tire->IsPlaying()) {
        tire->volume -= Time::Delta() / DyingAway;
        if (tire->volume <= 0) tire->Stop();
    }
}

void CarAudioController::OnPhaseChanged(const RacePhaseChangedEvent& event) {
    switch (event.Phase) {
        case RacePhase::StartAnimation:
            isOver = engineSteadySimulationRace = false;  // it may begin anew during the countdown
            StopAllTasks();
            if (RaceRun::Current()->Description().StartType == RaceStartType::Standing)
                StartTask(Idle());
            else
                engineRaceSimulation = true;
            break;
        case RacePhase::Steady:
            StopAllTasks();
            SwitchEngineSound(LAUNCH);
            SetEnginePitch(launchPitchMin);
            engineSteadySimulationRace = true;
            break;
        case RacePhase::Go:
            StopAllTasks();
            engineSteadySimulationRace = false;
            engineRaceSimulation = tyreRaceSimulation = true;
            break;
        case RacePhase::FinishEndedWin:
        case RacePhase::FinishEndedLose:
            engineRaceSimulation = engineSteadySimulationRace = tyreRaceSimulation = false;
            isOver = true;
            for (auto& [key, source] : engineSource) source->volume = 0;
            // It stands, or squeals no longer. Others slide on until AfterFinish.
            if (controlComp->Speed() < 1 || tire->volume < tireVolumeMin) tire->Stop();
            break;
        case RacePhase::AfterFinish: tire->volume = 0; break;
        default: break;
    }
}

Task<> CarAudioController::Idle() {
    SwitchEngineSound(IDLE);
    for (float time = 0; time < idleTime; time += Time::Delta()) {
        engineSource.at(IDLE)->pitch = Lerp(idlePitchMin, idlePitchMax, time / idleTime);
        co_await NextFrame();
    }
    engineSource.at(IDLE)->pitch = idlePitchMax;
}

}  // namespace Game
